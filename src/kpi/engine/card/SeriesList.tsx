import { formatCOP } from '@/core/formatting/money';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { readSeriesRow, seriesLines } from '@/kpi/engine/card/seriesValue';

const SHOWN_ROWS = 8;
/** A line of the day's rankings ends with the seller's share of the daily goal. */
const COMPLIANCE = /::PCT::(-?\d+)$/;

/** The beginning of a series that isn't drawn as a chart. */
export function SeriesList({ view: { kpi, val, isMoney } }: CardViewProps) {
  const lines = seriesLines(String(val));
  const rows = lines.slice(0, SHOWN_ROWS).map((line, place) => ({
    place,
    percent: COMPLIANCE.exec(line)?.[1],
    ...readSeriesRow(line, kpi.fieldKey),
  }));
  return (
    <ul className={shared.rows}>
      {rows.map(({ place, label, valueText, amount, percent }) => (
        <li key={place}>
          <span className={shared.name} title={label}>
            {label || '-'}
          </span>
          <b className={shared.accentWord}>
            {isMoney ? formatCOP(amount) : valueText || '-'}
            {percent && <small> ({percent}%)</small>}
          </b>
        </li>
      ))}
      {lines.length > SHOWN_ROWS && <li className="muted">+{lines.length - SHOWN_ROWS} mas</li>}
    </ul>
  );
}
