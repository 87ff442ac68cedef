/*
 * Sets the day of the month, cut from a YYYY-MM-DD date, beside the cycle's total of working days,
 * else the definition's number, else 30.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

/** "Dia 15/22"; nothing unless the definition asks for it. */
export function SalesDayChip({ view: { kpi, cycleDays, today } }: CardViewProps) {
  if (!kpi.showSalesDays) return null;
  // Number drops the leading zero, so "2025-10-05" shows 5. A stored workingDays of 0 also gives
  // 30.
  return (
    <span className={`${shared.chip} ${shared.accentWord}`}>
      Dia {Number(today.slice(8))}/{cycleDays?.totalWorkingDays ?? (kpi.workingDays || 30)}
    </span>
  );
}
