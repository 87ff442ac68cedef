import { type Markup, markup } from '@/core/printing/markup';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { type PrintClient, printPage } from '@/orders/documents/documentParts';
import { letterStyles, renderLetterBody } from '@/orders/documents/letterDocument';
import { receiptStyles, renderReceiptBody } from '@/orders/documents/receiptDocument';

// One HTML page with every order, in list order; each order's client is found in `clients`.

export function buildReceiptBatchHtmlDocument(
  orders: Pedido[],
  settings: AjustesApp,
  clients: Cliente[],
  paymentTerms: MaestroItem[],
): string {
  return printPage(
    'Lote de Recibos',
    `${receiptStyles(settings.printSettings.receipt)}
  body { padding-bottom: 11mm; }
  section { padding-bottom: 6mm; }
  .sum { font-size: 1.1em; }
  ${PAGE_BREAK}`,
    sections(orders, clients, (order, client) =>
      renderReceiptBody(order, settings, client, paymentTerms),
    ),
  );
}

export function buildLetterBatchHtmlDocument(
  orders: Pedido[],
  settings: AjustesApp,
  clients: Cliente[],
  paymentTerms: MaestroItem[],
): string {
  return printPage(
    'Lote de Facturas',
    `${letterStyles(settings.printSettings.letter)}
  ${PAGE_BREAK}`,
    sections(orders, clients, (order, client) =>
      renderLetterBody(order, settings, client, paymentTerms),
    ),
  );
}

const PAGE_BREAK = '.page-break { break-after: page; }';

function sections(
  orders: readonly Pedido[],
  clients: readonly Cliente[],
  render: (order: Pedido, client: PrintClient | undefined) => Markup,
): Markup[] {
  const byCode = new Map<string, Cliente>();
  for (const client of clients) {
    if (!byCode.has(client.codigo)) byCode.set(client.codigo, client);
  }
  return orders.map(
    (order, index) =>
      markup`${index > 0 && markup`<div class="page-break"></div>`}
<section data-print-document="${index + 1}">${render(order, byCode.get(order.clienteId))}</section>`,
  );
}
