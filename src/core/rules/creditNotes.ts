import type { Pedido } from '@/core/records/orderRecord';

const MOST_NAMED = 5;

/** What is left to do once these orders are voided or deleted; "" when no electronic invoice of theirs is issued. */
export function describeCreditNotes(
  orders: readonly Pick<Pedido, 'facturaElectronicaNumeroPrincipal'>[],
): string {
  const issued = orders.flatMap((order) => order.facturaElectronicaNumeroPrincipal || []);
  if (!issued.length) return '';
  if (issued.length === 1)
    return `La factura electrónica ${issued[0]} ya está emitida: necesita una nota crédito.`;
  const others = issued.length - MOST_NAMED;
  const named = issued.slice(0, MOST_NAMED).join(', ') + (others > 0 ? ` y ${others} más` : '');
  return `Estas facturas electrónicas ya están emitidas, y cada una necesita una nota crédito: ${named}.`;
}

/** A question whose "yes" voids or deletes these orders. */
export const withCreditNotes = (
  question: string,
  orders: Parameters<typeof describeCreditNotes>[0],
): string => [question, describeCreditNotes(orders)].filter(Boolean).join('\n\n');
