/*
 * Reads and writes the wallet movements in Firestore. A live query delivers them newest first, a
 * transfer adds two of them at once, and a change of wallet goes to the document that a history
 * row came from. Rows of general expenses are handed to the expense service, which owns those
 * records.
 */
import { collection, doc, orderBy, query, Timestamp } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { transact } from '@/core/documents/transactions';
import { writeAtomically } from '@/core/documents/writeAtomically';
import type { WalletId } from '@/core/records/expenseRecord';
import { changeExpenseWallet } from '@/finance/expenses/record/expenseService';
import { liveQuery } from '@/finance/shared/liveQuery';
import type { TransaccionBilletera, WalletHistoryRow } from '@/finance/wallet/walletRecords';

/**
 * A function, so the collection is looked up when a query or write needs it and not while the
 * module loads.
 */
const movements = () => collection(db, 'transacciones_billetera');

/**
 * Firestore leaves documents without the ordering field out of the result, so a movement must be
 * stored with a `fecha` to appear here.
 */
export const liveMovements = liveQuery(
  () => query(movements(), orderBy('fecha', 'desc')),
  createRecordReader<TransaccionBilletera>(
    { tipo: 'text', wallet: 'text', monto: 'number', descripcion: 'text', fecha: 'moment' },
    { descripcion: '' },
  ),
);

/** Both halves are stored, or neither; sent again under its id, it is still one transfer. */
export async function transferBetweenWallets(
  transferId: string,
  from: WalletId,
  to: WalletId,
  monto: number,
  reason: string,
): Promise<void> {
  // Shared by both halves, so they agree in amount, text and moment; `transferId` ties them
  // together.
  const common = {
    monto,
    descripcion: `Transferencia ${from} → ${to}: ${reason}`,
    fecha: Timestamp.now(),
    transferId,
  };
  // Document ids come from the transfer id: "t1" gives "t1-egreso" and "t1-ingreso", so a repeat
  // meets the same two documents instead of adding more. A caller must keep the id for a retry and
  // take a new one for a new transfer.
  await writeAtomically([
    {
      action: 'create',
      document: doc(movements(), `${transferId}-egreso`),
      fields: { tipo: 'EGRESO', wallet: from, ...common },
    },
    {
      action: 'create',
      document: doc(movements(), `${transferId}-ingreso`),
      fields: { tipo: 'INGRESO', wallet: to, ...common },
    },
  ]);
}

/** Fails without a connection: a write that waited for one would hold its dialog open. */
export async function changeRowWallet(
  { sourceDocType, sourceDocId }: WalletHistoryRow,
  wallet: WalletId,
): Promise<void> {
  // `sourceDocId` is an id within the source's own collection, so the type has to be checked
  // before it is used.
  if (sourceDocType === 'GASTO_GENERAL') return changeExpenseWallet(sourceDocId, wallet);
  // An update changes the wallet alone and fails when the document is gone, where a set would
  // create a partial one.
  await transact(async (transaction) => {
    transaction.update(doc(movements(), sourceDocId), { wallet });
  });
}
