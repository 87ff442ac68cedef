/*
 * Builds the rows of the edited invoices tab by joining orders with their audit entries. Entries
 * that aren't invoice edits are dropped, and the rest are sorted and grouped by order. Each order
 * with edits then becomes one row, whose editor and time come from its latest edit and whose
 * client, state and total come from the order itself. The period filter and the final sort work on
 * that row's time.
 */
import { formatCOP } from '@/core/formatting/money';
import type { Pedido } from '@/core/records/orderRecord';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';
import {
  buildUserNameLookup,
  findAssistantUserName,
} from '@/intelligence/audit-log/actors/auditActors';
import { groupByOrder } from '@/intelligence/audit-log/auditIndexes';
import { type AuditPeriod, inDateRange } from '@/intelligence/audit-log/auditPeriod';
import { createRowSearch, sortByTime } from '@/intelligence/audit-log/auditValues';
import type {
  AuditoriaEdicionFactura,
  FacturaEditada,
} from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import {
  GENERIC_EDITORS,
  isInvoiceEditEntry,
  resolveEditActor,
} from '@/intelligence/audit-log/invoice-edits/invoiceEditRules';

export interface EditedInvoicesInput {
  orders: readonly Pedido[];
  entries: readonly AuditoriaEdicionFactura[];
  period: AuditPeriod;
  users: readonly Usuario[];
}

/** Tells the order's present lines and total, not those at the time of the edit. */
function summaryOf({ items, total }: Pedido, { itemChanges = [] }: AuditoriaEdicionFactura) {
  // Matches part of the tag in any letter case. Items without a tag never count.
  const tagged = (word: string) =>
    items.filter(({ tag }) => tag?.toLowerCase().includes(word)).length;
  const counts = [
    ['Devoluciones', tagged('devolución')],
    ['Cambios', tagged('cambio')],
    ['Movimientos detectados', itemChanges.length],
  ] as const;
  // Counts of zero are left out: three items, one tagged "Cambio", and no changed lines give
  // "Items: 3 | Total: … | Cambios: 1". EditedInvoicesTable splits this text at " | " and ": ", so
  // the separators must change in both places.
  return [
    `Items: ${items.length}`,
    `Total: ${formatCOP(total)}`,
    ...counts.filter(([, count]) => count > 0).map(([label, count]) => `${label}: ${count}`),
  ].join(' | ');
}

function clientNameOf({ clienteNombre, cliente }: Pedido): string {
  // `cliente` can be an object or plain text. The `?.` is needed because typeof null is also
  // "object".
  const olderName = typeof cliente === 'object' ? cliente?.nombre : cliente;
  return firstFilledText(clienteNombre, olderName, 'Sin cliente');
}

/** One row for each order with edits in the period, newest first. */
export function buildEditedInvoices(input: EditedInvoicesInput): FacturaEditada[] {
  const { orders, entries, period, users } = input;
  const names = {
    resolve: buildUserNameLookup(users, GENERIC_EDITORS),
    assistant: findAssistantUserName(users, ''),
  };
  // Sorted before grouping, so that each history runs from oldest to newest and `at(-1)` below
  // finds the latest edit.
  const edits = groupByOrder(
    sortByTime(entries.filter(isInvoiceEditEntry), ({ createdAt }) => createdAt, 'oldest'),
  );
  const isInPeriod = inDateRange(period);
  const rows: FacturaEditada[] = [];
  for (const order of orders) {
    const editHistory = edits.get(toTrimmedText(order.id))?.map((entry) => ({
      ...entry,
      usuarioEditorLabel: resolveEditActor(entry, order, names),
    }));
    const last = editHistory?.at(-1);
    if (!editHistory || !last) continue;
    const timestamp = last.createdAt || order.updatedAt || order.fecha || order.createdAt || null;
    // Tests only the row's own time, normally that of the latest edit. An order edited in January
    // and March is listed for March, not for January, and its row then carries both edits.
    if (!isInPeriod(timestamp)) continue;
    rows.push({
      id: order.id,
      pedidoId: order.id,
      facturaNum: order.facturaNum || order.id,
      clienteNombre: clientNameOf(order),
      usuario: last.usuarioEditorLabel,
      numEdiciones: editHistory.length,
      estado: order.estado || 'N/A',
      resumen: summaryOf(order, last),
      timestamp,
      editHistory,
    });
  }
  return sortByTime(rows, ({ timestamp }) => timestamp, 'newest');
}

export const searchEditedInvoices = createRowSearch<FacturaEditada>([
  'facturaNum',
  'pedidoId',
  'clienteNombre',
  'usuario',
  'estado',
]);
