/*
 * Lists the lines of a voucher as a table of account, detail, debit and credit. The caller decides
 * through `accountText` how an account reads, while its id stays available as the cell's tooltip.
 * The amounts go through AmountCells, so a line with debit 500 and credit 0 shows its credit in
 * grey.
 */
import type { ReactNode } from 'react';
import { AmountCells } from '@/accounting/screen/shell/AmountCells';
import type { LineaComprobante } from '@/accounting/services/accountingRecords';
import styles from './VoucherLines.module.css';

export interface VoucherLinesProps {
  lines: LineaComprobante[];
  /** What the first column says of an account. */
  accountText(accountId: string): ReactNode;
}

export function VoucherLines({ lines, accountText }: VoucherLinesProps) {
  return (
    <table className={styles.lines}>
      <thead>
        <tr>
          <th>Cuenta</th>
          <th>Detalle</th>
          <th className="num">Débito</th>
          <th className="num">Crédito</th>
        </tr>
      </thead>
      <tbody>
        {lines.map(({ id, accountId, description, debit, credit }) => (
          <tr key={id}>
            <td title={accountId}>{accountText(accountId)}</td>
            <td>{description}</td>
            <AmountCells amounts={[debit, credit]} />
          </tr>
        ))}
      </tbody>
    </table>
  );
}
