/*
 * Turns a plan into the labelled facts of three detail sections: general data, benefit and
 * internal challenge. Each function returns its complete list in display order and leaves the text
 * empty or false where there is nothing to say. `DetailSection` then drops those entries, so no
 * condition is needed around a single fact.
 */
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import { productNameOf } from '@/offers/list/planTermTexts';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit } from '@/offers/record/offerBenefit';

/** A labelled value of a plan's detail. */
export interface DetailFact {
  label: string;
  /** Keeps its line breaks. Without one the fact isn't shown. */
  text: string | false | undefined;
  /** A "figure" is a tile, "wide" and "accent" take the whole row. */
  look?: 'figure' | 'wide' | 'accent';
}

export function generalFacts({
  fecha_inicio,
  fecha_fin,
  combinable,
  descripcion,
}: Oferta): DetailFact[] {
  return [
    { label: 'Fecha Inicio', text: fecha_inicio || '—' },
    { label: 'Fecha Fin', text: fecha_fin || 'Permanente' },
    {
      label: 'Combinabilidad',
      text: (combinable ?? true) ? 'Combinable con otras ofertas' : 'Exclusiva',
      look: 'accent',
    },
    { label: 'Descripción', text: descripcion, look: 'wide' },
  ];
}

function comboPriceText(oferta: Oferta): string | undefined {
  // The price may be one number or an object with a price for each list.
  const { modo_combo, precio_combo } = readOfferBenefit(oferta);
  // A combo that was changed to a discount keeps its former price, which nobody is charged.
  const price = (modo_combo !== 'descuento' && precio_combo) || oferta.condiciones?.precioFijo;
  // Undefined hides the fact, and a price of 0 ends here too.
  if (!price) return undefined;
  if (typeof price !== 'object') return formatCOP(price);
  // One line a list: `{ ibague: 900, tolima: 950 }` gives IBAGUE with 900 above TOLIMA with 950.
  return Object.entries(price)
    .map(([list, pesos]) => `${list.toUpperCase()} ${formatCOP(pesos)}`)
    .join('\n');
}

/**
 * Gives false for 0, which hides the fact, and otherwise the value as stored with its unit: 30
 * with '%' reads '30%'.
 */
const measure = (value: number | undefined, unit: string) =>
  toFiniteNumber(value) !== 0 && `${value}${unit}`;

export function benefitFacts(
  oferta: Oferta,
  catalogo: readonly Producto[] | undefined,
): DetailFact[] {
  const benefit = readOfferBenefit(oferta);
  // A missing sku passes through and hides the fact; one that isn't in the catalogue is shown as
  // the code.
  const product = (sku: string | undefined) => sku && productNameOf(sku, catalogo);
  return [
    { label: 'Cada', text: measure(benefit.cada_unidades, ' unid.'), look: 'figure' },
    {
      label: 'Bonificación',
      text: measure(benefit.bonificacion_cantidad, ' unid.'),
      look: 'figure',
    },
    { label: 'Descuento', text: measure(benefit.descuento_agresivo, '%'), look: 'figure' },
    { label: 'Precio Combo', text: comboPriceText(oferta), look: 'figure' },
    { label: 'Producto Bonificado', text: product(benefit.sku_bonificado), look: 'wide' },
    { label: 'Producto Líder', text: product(benefit.sku_lider) },
    { label: 'Producto Hueso', text: product(benefit.sku_hueso) },
  ];
}

/**
 * The default covers a plan without a challenge, which then yields only empty texts apart from
 * what `formatCOP` writes.
 */
export function challengeFacts({ retoInterno = {} }: Oferta): DetailFact[] {
  const { tipoMeta, periodicidad, valorTotal, recompensa } = retoInterno;
  // Only a goal of type 'Ingresos' is money. Other goals are plain numbers, where 0 still shows as
  // '0' and a missing one is hidden.
  return [
    { label: 'Tipo', text: tipoMeta, look: 'figure' },
    { label: 'Periodicidad', text: periodicidad, look: 'figure' },
    {
      label: 'Meta',
      text: tipoMeta === 'Ingresos' ? formatCOP(valorTotal) : String(valorTotal ?? ''),
      look: 'figure',
    },
    {
      label: 'Recompensa',
      text: recompensa && `${recompensa.descripcion ?? ''} - ${formatCOP(recompensa.valor)}`,
      look: 'accent',
    },
  ];
}
