import { collection, doc, orderBy, query, Timestamp, writeBatch } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { requireConnection } from '@/core/cloud/requireConnection';
import { createRecordReader } from '@/core/documents/fieldKinds';
import { transact } from '@/core/documents/transactions';
import type { WalletId } from '@/core/records/expenseRecord';
import { changeExpenseWallet } from '@/finance/expenses/record/expenseService';
import { liveQuery } from '@/finance/shared/liveQuery';
import type { TransaccionBilletera, WalletHistoryRow } from '@/finance/wallet/walletRecords';

const movements = () => collection(db, 'transacciones_billetera');

export const liveMovements = liveQuery(
  () => query(movements(), orderBy('fecha', 'desc')),
  createRecordReader<TransaccionBilletera>(
    { tipo: 'text', wallet: 'text', monto: 'number', descripcion: 'text', fecha: 'moment' },
    { descripcion: '' },
  ),
);

/** Both halves are stored, or neither. */
export function transferBetweenWallets(
  from: WalletId,
  to: WalletId,
  monto: number,
  reason: string,
): Promise<void> {
  requireConnection();
  const common = {
    monto,
    descripcion: `Transferencia ${from} → ${to}: ${reason}`,
    fecha: Timestamp.now(),
    transferId: doc(movements()).id,
  };
  return writeBatch(db)
    .set(doc(movements()), { tipo: 'EGRESO', wallet: from, ...common })
    .set(doc(movements()), { tipo: 'INGRESO', wallet: to, ...common })
    .commit();
}

/** Fails without a connection: a write that waited for one would hold its dialog open. */
export async function changeRowWallet(
  { sourceDocType, sourceDocId }: WalletHistoryRow,
  wallet: WalletId,
): Promise<void> {
  if (sourceDocType === 'GASTO_GENERAL') return changeExpenseWallet(sourceDocId, wallet);
  await transact(async (transaction) => {
    transaction.update(doc(movements(), sourceDocId), { wallet });
  });
}
