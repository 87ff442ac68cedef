/*
 * Builds the one list of movements that a wallet history shows, from entries made by hand and from
 * outflows of the business. Both kinds are turned into the same row shape, which keeps the type
 * and id of the source document so that a later change can find it. Manifest numbers are looked up
 * once and passed to the outflow rows, then all rows are sorted together.
 */
import { readShownDate } from '@/core/formatting/dateFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { stripPurchaseInvoiceTokens } from '@/finance/expenses/list/expenseTexts';
import { paysSuppliers } from '@/finance/profitability/profitSums';
import type { WalletOutflow } from '@/finance/wallet/walletBalances';
import {
  readWalletId,
  type TransaccionBilletera,
  type WalletHistoryRow,
} from '@/finance/wallet/walletRecords';

/**
 * The spread comes first, so the cleaned description replaces the stored one.
 */
const movementRow = (movement: TransaccionBilletera): WalletHistoryRow => ({
  ...movement,
  descripcion: stripPurchaseInvoiceTokens(movement.descripcion),
  source: 'MANUAL',
  sourceDocType: 'TRANSACCION_BILLETERA',
  sourceDocId: movement.id,
});

/**
 * An outflow without a known wallet falls to costs when it pays a supplier, else to profit. Its
 * date falls back to the creation time, then to an empty text. The "gasto-" prefix keeps its row
 * id apart from that of a movement with the same document id.
 */
function outflowRow(
  outflow: WalletOutflow,
  manifestNumber: string | null | undefined,
): WalletHistoryRow {
  const note = toTrimmedText(outflow.observacion) || 'Sin detalle';
  // Puts the manifest's number in place of the first short code after "#": with number 57, "Flete
  // #a1b2c3" becomes "Flete #57". The replacement is a function so that a "$" in the number is not
  // read as a pattern.
  const detail = manifestNumber ? note.replace(/#[a-z\d]{4,8}/i, () => `#${manifestNumber}`) : note;
  return {
    id: `gasto-${outflow.id}`,
    tipo: 'EGRESO',
    wallet: readWalletId(outflow.wallet) ?? (paysSuppliers(outflow) ? 'COSTOS' : 'UTILIDAD'),
    monto: toFiniteNumber(outflow.monto),
    descripcion: stripPurchaseInvoiceTokens(`${outflow.cuentaContable ?? ''}: ${detail}`),
    fecha: readShownDate(outflow.fecha) ?? readShownDate(outflow.createdAt) ?? '',
    source: 'AUTO',
    sourceDocType: outflow.origenBilletera,
    sourceDocId: outflow.id,
  };
}

/** Newest first; rows without a date last. */
export function buildWalletHistory(
  movements: readonly TransaccionBilletera[],
  outflows: readonly WalletOutflow[],
  manifests: readonly ManifiestoEntrega[],
): WalletHistoryRow[] {
  // Built once, so that each outflow finds its manifest without a search through the list.
  const numbers = new Map(manifests.map(({ id, numeroManifiesto }) => [id, numeroManifiesto]));
  const rows = [
    ...movements.map(movementRow),
    ...outflows.map((outflow) => outflowRow(outflow, numbers.get(outflow.manifiestoId ?? ''))),
  ];
  return sortNewestFirst(rows, ({ fecha }) => readTimestampMillis(fecha));
}
