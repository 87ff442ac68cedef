import { formatCOP } from '@/core/formatting/money';
import { type Markup, markup } from '@/core/printing/markup';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { AjustesApp, FormatoImpresion, PrintFontSize } from '@/core/records/settingsRecord';
import {
  clientLines,
  deliveryNote,
  fontPoints,
  labelled,
  logoImage,
  NOTE_STYLES,
  type PrintClient,
  paymentTermName,
  printPage,
  readAlignment,
  sellerText,
  shownPackaging,
  tagNote,
  totalsRows,
} from '@/orders/documents/documentParts';
import { buildPrintLines, type PrintLine } from '@/orders/documents/printLines';

/** The 80 mm receipt of one order, as an HTML page. */
export function buildReceiptHtmlDocument(
  order: Pedido,
  settings: AjustesApp,
  client: PrintClient | undefined,
  paymentTerms: MaestroItem[],
): string {
  return printPage(
    `Recibo Pedido ${order.facturaNum || order.id}`,
    receiptStyles(settings.printSettings.receipt),
    renderReceiptBody(order, settings, client, paymentTerms),
  );
}

export function renderReceiptBody(
  order: Pedido,
  settings: AjustesApp,
  client: PrintClient = {},
  paymentTerms: readonly MaestroItem[],
): Markup {
  const { title, footerText, showSeller, showComments, receipt: shows } = settings.printSettings;
  const lines = buildPrintLines(order);
  const withPrice = shows.showUnitPrice !== false;
  const widths = getReceiptColumnWidths(shows.fontBody, withPrice);
  return markup`
${shows.showLogo && logoImage(settings.logoUrl)}
<h2>${title || 'Recibo de Pedido'}</h2>
<div class="company">
  ${shows.showCompanyName && markup`<div class="company-name">${settings.companyName}</div>`}
  ${shows.showCompanyNit && markup`<div>NIT: ${settings.companyNit}</div>`}
  ${shows.showCompanyAddress && markup`<div>${settings.companyAddress}</div>`}
  ${shows.showCompanyPhone && markup`<div>Celular: ${settings.companyPhone}</div>`}
</div>
<hr>
<div class="facts">
  ${shows.showOrderId && labelled('Factura #:', order.facturaNum || order.id)}
  ${shows.showDateTime && labelled('Fecha:', `${order.fecha ?? ''} ${order.hora ?? ''}`)}
  ${showSeller && labelled('Vendedor:', sellerText(order))}
  ${shows.showClientName && labelled('Negocio:', order.clienteNombre || client.nombre_negocio || 'N/A')}
  ${shows.showClientName && labelled('Cliente:', client.nombre)}
  ${shows.showClientId && labelled('ID Cliente:', order.clienteId)}
  ${clientLines(order, client, shows)}
</div>
<table class="items">
  <colgroup>${Object.values(widths.columns).map((width) => markup`<col style="width: ${width}%">`)}</colgroup>
  <thead><tr>
    <th>Producto</th>${withPrice && markup`<th class="amount price">P.U.</th>`}<th class="quantity">Cant</th><th class="amount">Total</th>
  </tr></thead>
  <tbody>${lines.map((line) => lineRow(line, shows, withPrice))}</tbody>
</table>
<table class="totals"><tbody>${totalsRows(lines, withPrice ? 3 : 2)}</tbody></table>
<footer>
  ${labelled('Forma de Pago:', paymentTermName(order, client, paymentTerms))}
  ${showComments && labelled('Comentarios:', order.comentario)}
  <div>${footerText}</div>
</footer>`;
}

function lineRow(line: PrintLine, shows: FormatoImpresion, withPrice: boolean): Markup {
  const presentation = shows.showPresentation !== false && line.presentacion;
  const packaging = shownPackaging(line, shows.showEmpaque);
  const priceLength = withPrice ? formatCOP(line.precio).length : 0;
  /** Millimetres that the name leaves to a price wider than its column. */
  const room = priceLength > 8 ? 4 : priceLength === 8 ? 1.2 : 0;
  return markup`<tr>
  <td style="padding-right: ${room}mm"><b>${line.nombre}</b>${presentation && ` - ${presentation}`}
    ${deliveryNote(line)}
    ${packaging && markup`<div class="note">(${packaging})</div>`}
    ${shows.showSku !== false && line.sku && markup`<div class="note sku">SKU: ${line.sku}</div>`}
    ${tagNote(line, shows.showTags, (tag) => markup`<i>(${tag})</i>`)}
  </td>
  ${withPrice && markup`<td class="amount price">${figure(line.precio)}</td>`}
  <td class="quantity"><div>${line.unidades}</div></td>
  <td class="amount sum">${figure(line.subtotal)}</td>
</tr>`;
}

/** Millions stand closer together, so that they don't touch the quantity in large type. */
function figure(pesos: number): Markup {
  const text = formatCOP(pesos);
  return markup`<div class="${text.length > 10 && 'long'}">${text}</div>`;
}

export interface ReceiptColumnWidths {
  /** Percent of the table, in column order. */
  columns: { product: number; unitPrice?: number; quantity: number; total: number };
  /** Millimetres by which the quantities stand further right. */
  quantityOffset: number;
}

/** Larger digits need wider columns; the names get what is left. */
function getReceiptColumnWidths(
  fontBody: PrintFontSize | undefined,
  withUnitPrice: boolean,
): ReceiptColumnWidths {
  const quantityOffset = fontBody === 'large' ? 1.5 : 0;
  if (withUnitPrice) {
    const columns =
      fontBody === 'medium'
        ? { product: 40, unitPrice: 22, quantity: 9, total: 29 }
        : fontBody === 'large'
          ? { product: 36, unitPrice: 24, quantity: 8, total: 32 }
          : { product: 44, unitPrice: 18, quantity: 14, total: 24 };
    return { columns, quantityOffset };
  }
  const columns =
    fontBody === 'medium'
      ? { product: 62, quantity: 9, total: 29 }
      : fontBody === 'large'
        ? { product: 60, quantity: 8, total: 32 }
        : { product: 61, quantity: 15, total: 24 };
  return { columns, quantityOffset };
}

export function receiptStyles(shows: FormatoImpresion): string {
  const points = (size: PrintFontSize, small: number) => `${fontPoints(size, small, 3)}pt`;
  const { quantityOffset } = getReceiptColumnWidths(shows.fontBody, true);
  const isLarger = shows.fontBody === 'medium' || shows.fontBody === 'large';
  const text = points(shows.fontBody, 9);
  return `
  @page { size: auto; margin: 0; }
  * { box-sizing: border-box; }
  html, body { height: auto; margin: 0; overflow: visible; }
  body {
    width: 72mm; padding: 1mm 1.2mm; background: #fff; color: #000;
    font-family: Arial, sans-serif; font-size: ${text}; line-height: 1.25;
  }
  .logo { display: block; max-width: 60mm; max-height: 40px; margin: 0 auto 1mm; }
  h2 { margin: 1mm 0; text-align: center; line-height: 1.15; }
  .company { text-align: ${readAlignment(shows.alignHeader)}; font-size: ${points(shows.fontHeader, 8)}; }
  .company div { text-align: center; }
  .company-name { font-size: ${points(shows.fontHeader, 9)}; }
  hr { margin: 1.5mm 0; border: 0; border-top: 1px dashed #000; }
  .facts { overflow-wrap: anywhere; }
  table { width: 100%; border-collapse: collapse; font-size: ${text}; }
  .items { margin-top: 1.5mm; table-layout: fixed; }
  tr { break-inside: avoid; }
  th { padding: 0.6mm 0; border-bottom: 1px solid #000; text-align: left; }
  td { padding: 0.8mm 0; border-bottom: 1px dotted #000; vertical-align: top; }
  .amount { text-align: right; white-space: nowrap; }
  .quantity { position: relative; left: ${quantityOffset}mm; text-align: center; white-space: nowrap; }
  .price { padding-right: ${isLarger ? 1 : 0}mm; }
  /* A figure wider than its column reaches to the left, never off the paper. */
  .items td.amount > div { display: flex; justify-content: flex-end; }
  .items .long { letter-spacing: -0.06em; }
  .items td.quantity > div { display: flex; justify-content: center; }
  td.quantity { font-size: 1.1em; font-weight: bold; }
  /* At the largest size a total would touch its quantity. */
  .sum { font-weight: bold; letter-spacing: ${shows.fontBody === 'large' ? -0.04 : 0}em; }
  .note { font-size: ${points(shows.fontBody, 7)}; }
  .sku { color: #555; overflow-wrap: anywhere; }
  .totals { margin-top: 1mm; }
  .totals td { border: 0; }
  .totals .total td {
    border-top: 1px solid #000; font-size: ${points(shows.fontBody, 14)}; font-weight: bold;
  }
  footer {
    margin-top: 2mm; text-align: ${readAlignment(shows.alignFooter)};
    font-size: ${points(shows.fontFooter, 8)}; overflow-wrap: anywhere;
  }
  ${NOTE_STYLES}`;
}
