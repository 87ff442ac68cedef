/*
 * Draws one account as a running ledger: an opening row, then a row for each movement with the
 * balance after it. buildGeneralLedger supplies both, and the cells tell the two kinds of row
 * apart by whether the row has a linea.
 */
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { LedgerTable } from '@/accounting/screen/shell/LedgerTable';
import { splitDebitCredit } from '@/accounting/screen/statements/accountBalances';
import { buildGeneralLedger } from '@/accounting/screen/statements/generalLedger';
import type { ReportProps } from '@/accounting/screen/statements/reportProps';
import styles from './statements.module.css';

export function GeneralLedgerReport({
  comprobantes,
  period,
  accountId,
}: ReportProps & { accountId: string }) {
  // Each movement's saldo already runs on from opening, so the rows have to be shown in the order
  // they arrive.
  const { opening, movements } = buildGeneralLedger(comprobantes, accountId, period);
  return (
    <LedgerTable
      label="Libro mayor"
      texts={['Fecha', 'Comprobante / detalle']}
      amounts={['Débito', 'Crédito', 'Saldo débito', 'Saldo crédito']}
      rows={[{ fecha: period?.startDate ?? '', saldo: opening }, ...movements]}
      cellsOf={(row) => {
        // A signed balance fills one of the last two columns: 1200 becomes 1200 and 0, -30 becomes
        // 0 and 30. The opening row puts dashes under the movement columns, so both kinds of row
        // have six cells.
        const { debito, credito } = splitDebitCredit(row.saldo);
        return (
          <>
            <td className={shared.code}>{row.fecha}</td>
            {'linea' in row ? (
              <>
                <td className={styles.detail}>{`${row.numero} · ${row.linea.description}`}</td>
                <AmountCells amounts={[row.linea.debit, row.linea.credit]} />
              </>
            ) : (
              <>
                <td className={styles.detail}>
                  <strong>Saldo anterior</strong>
                </td>
                <td className="num muted">—</td>
                <td className="num muted">—</td>
              </>
            )}
            <AmountCells amounts={[debito, credito]} />
          </>
        );
      }}
    />
  );
}
