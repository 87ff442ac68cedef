/*
 * Turns a benefit's parameters into titled lists of text lines. `listBenefitBlocks` words the
 * parameters it knows, leaves the price or discount to `priceBlock`, and lists the remaining ones
 * under their own names. A parameter without a value yields a block without lines, and those
 * blocks are dropped at the end.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Producto } from '@/core/records/producto';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';

export type BenefitBlock = [title: string, lines: string[]];

const MODE_TEXTS = new Map([
  ['independiente', 'Independiente (cada producto su bonificación)'],
  ['suma', 'Suma (varios productos para 1 bonificación)'],
]);

const pesos = (amount: unknown) => `$${formatDeviceCount(toFiniteNumber(amount))}`;
const spaced = (text: string) => text.replaceAll('_', ' ');

/**
 * Gives either the price or the discount, never both. With a price of 100 and a discount of 10,
 * the mode 'descuento' gives "10%" and any other mode gives the price.
 */
function priceBlock({
  precio_combo,
  descuento_combo,
  descuento_agresivo,
  modo_combo,
}: BeneficioOferta): BenefitBlock {
  // A price left over from the other mode is not what the client pays.
  if (precio_combo && modo_combo !== 'descuento') {
    // A record holds one price per list and gives a line for each; anything else is a single
    // price.
    const prices = isRecord(precio_combo)
      ? Object.entries(precio_combo).map(([list, price]) => `${list}: ${pesos(price)}`)
      : [pesos(precio_combo)];
    return ['Precio del Combo', prices];
  }
  // `descuento_combo` goes first, but a 0 there falls through to `descuento_agresivo`. If both are
  // empty, the block has no lines and is dropped.
  const percent = descuento_combo || descuento_agresivo;
  return ['Descuento Aplicado', percent ? [`${percent}%`] : []];
}

function plainText(value: unknown): string {
  if (typeof value === 'string') return spaced(value);
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** What a benefit holds, in words; empty when no parameter has a value. */
export function listBenefitBlocks(
  benefit: BeneficioOferta,
  catalogo: readonly Producto[],
): BenefitBlock[] {
  // Whatever is not named here lands in `others` and is printed under its own key. The price and
  // discount fields are taken out although `priceBlock` reads them from `benefit`; left in, they
  // would appear twice.
  const {
    modo_aplicacion: mode,
    sku_lider,
    skus_lider = [],
    cada_unidades: step,
    bonificacion_cantidad: free,
    sku_bonificado,
    productos_config: rows = [],
    productos_combo: parts = [],
    precio_combo,
    descuento_combo,
    descuento_agresivo,
    ...others
  } = benefit;
  // Shows name and code, the code alone if the catalogue has no name for it, and 'No definido' for
  // an empty code.
  const product = (sku: string) => {
    const name = catalogo.find((listed) => listed.sku === sku)?.nombre;
    return name ? `${name} (${sku})` : sku || 'No definido';
  };
  // A half-filled bonus is still shown: a step of 12 without a free quantity reads "12 unidades
  // compra → ? unidades gratis". Among the other parameters only null, undefined and '' count as
  // empty, so 0 and false are listed.
  const blocks: BenefitBlock[] = [
    ['Modo de Aplicación', mode ? [MODE_TEXTS.get(mode) ?? String(mode)] : []],
    ['Producto Líder', sku_lider ? [product(sku_lider)] : []],
    [`Productos Líderes (${skus_lider.length})`, skus_lider.map(product)],
    [
      'Mecánica de Bonificación',
      step || free ? [`${step || '?'} unidades compra → ${free || '?'} unidades gratis`] : [],
    ],
    ['Producto Bonificado (Regalo)', sku_bonificado ? [product(sku_bonificado)] : []],
    [
      `Configuración por Producto (${rows.length})`,
      rows.map(
        (row) =>
          `${product(row.sku_lider)} → ${row.cada_unidades} = ${row.bonificacion_cantidad} ${product(row.sku_bonificado)}`,
      ),
    ],
    ['Productos del Combo', parts.map(({ sku, cantidad }) => `${cantidad ?? 1} × ${product(sku)}`)],
    priceBlock(benefit),
    ...Object.entries(others).map(
      ([key, value]): BenefitBlock => [spaced(key), (value ?? '') === '' ? [] : [plainText(value)]],
    ),
  ];
  // This also removes titles that would read "(0)", as their lists are empty.
  return blocks.filter(([, lines]) => lines.length > 0);
}
