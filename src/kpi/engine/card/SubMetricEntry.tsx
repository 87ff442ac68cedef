/*
 * Renders one secondary metric in a form that its content decides. If rankingRows finds lines in
 * the value, they become an ordered list with bars; if it finds none, the label stands beside the
 * text from subMetricText.
 */
import { CardBar } from '@/kpi/engine/card/CardBar';
import type { SubMetric } from '@/kpi/engine/card/cardTypes';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import styles from '@/kpi/engine/card/SubMetricsBlock.module.css';
import { rankingRows, subMetricText } from '@/kpi/engine/card/subMetricContent';

/**
 * Spreading walks the text by code points, so an emoji at the start isn't cut in half as it would
 * be with name[0]. A missing or empty name gives a dash.
 */
const initialOf = (name: string | undefined) => [...String(name ?? '')][0] ?? '-';

/** A ranking with a bar for each line, or one label with its value. */
export function SubMetricEntry({ metric }: { metric: SubMetric }) {
  // The place becomes the React key, since two rows may carry the same name.
  const rows = rankingRows(metric).map((row, place) => ({ ...row, place }));
  const initial = `${styles.initial} ${shared.accentWord}`;
  if (rows.length === 0) {
    return (
      <p className={styles.fact}>
        <span>
          <i className={initial} aria-hidden="true">
            {initialOf(metric.label)}
          </i>
          {metric.label}
        </span>
        <b>{subMetricText(metric)}</b>
      </p>
    );
  }
  // The bar is drawn from share and the bracketed number is percentage, and the two can differ: a
  // leader may have a full bar beside 83%. A percentage of 0 isn't written.
  return (
    <div className={styles.ranking}>
      <p className={shared.caption}>{metric.label}</p>
      <ol>
        {rows.map(({ place, name, amountText, percentage, share, color }) => (
          <li key={place} style={{ '--accent-color': color ?? undefined }}>
            <i className={initial} aria-hidden="true">
              {initialOf(name).toUpperCase()}
            </i>
            <span className={shared.name} title={name}>
              {name}
            </span>
            <b className={shared.accentWord}>
              {amountText} {percentage > 0 && <small>({percentage}%)</small>}
            </b>
            <CardBar percent={share} height={6} className={styles.share} />
          </li>
        ))}
      </ol>
    </div>
  );
}
