import { accountOperation } from '../callables/ledger/accountOperation';
import { openBooks } from '../callables/ledger/books';
import { OPERATION_KINDS, OPERATIONS } from '../callables/ledger/operationKinds';
import type { Trigger } from '../contract';

/** Every operation becomes its drafts, whoever wrote it and by whichever way. */
export const triggers: readonly Trigger[] = OPERATION_KINDS.map((kind) => ({
  collections: [OPERATIONS[kind].collection],
  run(tx, id) {
    const books = openBooks(tx);
    if (!books) return;
    accountOperation(books, kind, id, 'change');
    if (kind !== 'COMPRA') return;
    // Payments are booked by what their invoice says.
    const payments = tx.find(OPERATIONS.PAGO_PROVEEDOR.collection, {
      where: [['facturaCompraId', '==', id]],
    });
    for (const payment of payments) accountOperation(books, 'PAGO_PROVEEDOR', payment.id, 'change');
  },
}));
