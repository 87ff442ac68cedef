import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';

/** The amounts of a table's row. Zeros are grey, so that the eye finds what moved. */
export function AmountCells({ amounts }: { amounts: readonly number[] }) {
  return amounts.map((amount, column) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: columns never move
    <td key={column} className={amount ? 'num' : 'num muted'}>
      {formatAccountingAmount(amount)}
    </td>
  ));
}
