import { formatCOP } from '@/core/formatting/money';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { Markup, markup, type Printable } from '@/core/printing/markup';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type {
  FormatoImpresion,
  PrintAlignment,
  PrintFontSize,
} from '@/core/records/settingsRecord';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { isTaggedAsReturn, type PrintLine, sumPrintLines } from '@/orders/documents/printLines';

// What the receipt and the letter invoice have in common.

export type PrintClient = Partial<Cliente>;

/** Points of a text: medium adds 2, large what the format says. */
export function fontPoints(
  size: PrintFontSize | undefined,
  small: number,
  addedWhenLarge: number,
): number {
  if (size === 'medium') return small + 2;
  return size === 'large' ? small + addedWhenLarge : small;
}

export function readAlignment(alignment: PrintAlignment | undefined): PrintAlignment {
  return alignment === 'center' || alignment === 'right' ? alignment : 'left';
}

/** An image of the page; "" when the address is none that a page may load pictures from. */
export function logoImage(address: string | undefined): Markup | '' {
  const own = toTrimmedText(address);
  const source = /^data:image\//i.test(own) ? own : safeExternalHref(own);
  return source
    ? markup`<img class="logo" src="${source}" alt="Logo" crossorigin="anonymous">`
    : '';
}

/** A line with its label in bold; nothing without a value. */
export function labelled(label: string, value: Printable): Markup | '' {
  return value ? markup`<div><b>${label}</b> ${value}</div>` : '';
}

/** Loaded orders say "N/A" where none was stored. */
const isNamed = (name: string | undefined) => Boolean(name) && name !== 'N/A';

export function paymentTermName(
  order: Pedido,
  client: PrintClient,
  terms: readonly MaestroItem[],
): string {
  const nameOf = (id: string | undefined) =>
    id ? terms.find((term) => term.id === id)?.nombre : undefined;
  const names = [
    nameOf(order.forma_de_pago_id),
    order.formaDePagoNombre,
    nameOf(client.forma_de_pago_id),
    // Imported clients may hold no more than its name.
    client.forma_de_pago,
  ];
  return names.find(isNamed) ?? 'N/A';
}

/** Where and how the client is reached. */
export function clientLines(
  order: Pedido,
  client: PrintClient,
  shows: FormatoImpresion,
): Printable {
  const { direccion, barrio, ciudad, horario_recepcion, exige, segmento, celular } = client;
  const isElectronic = foldText(exige) === 'factura electronica';
  return [
    shows.showClientAddress && [labelled('Dir:', direccion), labelled('Barrio:', barrio)],
    labelled('Municipio:', ciudad || order.ciudad),
    labelled('Horario recepción:', horario_recepcion?.trim()),
    // Only clients who ask for an electronic invoice have a line about it.
    labelled('Tipo factura:', isElectronic && 'Factura electronica'),
    shows.showClientAddress && labelled('Segmento:', segmento),
    shows.showClientPhone && labelled('Celular:', celular),
  ];
}

/** Only some orders hold a name in `creadoPor`: loaded ones say "Sistema" without it, a seller's own copy has the id. */
export function sellerText(order: Pedido): string {
  const { creadoPor, creadoPorNombre, vendedorNombre, vendedorCelular } = order;
  const name = vendedorNombre || creadoPorNombre || creadoPor || 'N/A';
  return name + (vendedorCelular ? ` - Cel: ${vendedorCelular}` : '');
}

export function deliveryNote({ entregaTag }: PrintLine): Markup | '' {
  if (!entregaTag) return '';
  const look = entregaTag === 'PARCIAL' ? 'partial' : 'missing';
  return markup`<div class="delivery ${look}">[${entregaTag}]</div>`;
}

/** Tags that say nothing to a client. */
const SILENT_TAGS = ['reponer', 'base'];

/** The line's tag, and of a return whether its goods go back to stock. */
export function tagNote(
  line: PrintLine,
  showTags: boolean,
  write: (tag: string) => Printable,
): Markup | '' {
  const tag = line.tag ?? '';
  const shown = showTags && tag && !SILENT_TAGS.includes(tag.toLowerCase()) && write(tag);
  const badge =
    isTaggedAsReturn(line) &&
    (line.reintegrarInventario === false
      ? markup`<span class="badge kept-out">NO REINTEGRA INVENTARIO</span>`
      : markup`<span class="badge restocked">SÍ REINTEGRA INVENTARIO</span>`);
  return shown || badge ? markup`<div class="note">${shown} ${badge}</div>` : '';
}

/** Packaging to print; "UN" is the plain unit. */
export function shownPackaging({ empaque }: PrintLine, showEmpaque: boolean): string {
  return showEmpaque && empaque && empaque !== 'UN' ? empaque : '';
}

/** The rows below the lines; the label takes all columns but the last. */
export function totalsRows(lines: readonly PrintLine[], labelColumns: number): Markup {
  const { products, discount, returns, total } = sumPrintLines(lines);
  const isDiscounted = discount > 0.01;
  const isReduced = returns < -0.01;
  const row = (label: string, amount: string, look = '') =>
    markup`<tr class="${look}"><td colspan="${labelColumns}">${label}</td><td class="amount">${amount}</td></tr>`;
  return markup`${[
    (isDiscounted || isReduced) && row('SUBTOTAL PRODUCTOS:', formatCOP(products)),
    isDiscounted && row('DESCUENTO:', `-${formatCOP(discount)}`),
    isReduced && row('DESC. DEVOLUCIÓN:', formatCOP(returns)),
    row('TOTAL:', formatCOP(total), 'total'),
  ]}`;
}

/** Styles of the notes on lines, for both formats. */
export const NOTE_STYLES = `
  .delivery { font-weight: bold; }
  .missing { color: #c62828; }
  .partial { color: #b45309; }
  .badge { display: inline-block; padding: 0 3px; border-radius: 2px; font-weight: bold; }
  .restocked { background: #dcfce7; color: #14532d; }
  .kept-out { background: #fee2e2; color: #991b1b; }
  * { print-color-adjust: exact; -webkit-print-color-adjust: exact; }`;

/** A complete page; `styles` are the application's own and hold no text from records. */
export function printPage(title: string, styles: string, content: Printable): string {
  return markup`<!DOCTYPE html>
<html lang="es">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>${new Markup(styles)}</style>
</head>
<body>${content}</body>
</html>`.toString();
}
