import { formatDecimal } from '@/core/formatting/numberFormats';
import { firstFilledText } from '@/core/text/trimmedText';
import { formatScoreOf100 } from '@/kpi/engine/chart/chartValueTexts';
import type { PointFacts } from '@/kpi/engine/chart/detail/pointFacts';
import {
  SCORES_BY_CRITERION,
  SCORES_BY_DAY,
  trendColor,
  trendText,
} from '@/kpi/engine/chart/scoreDetails';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import styles from './ChartDetailPanel.module.css';

/** A day lists its criteria, a criterion its days. */
function scoreList({ kpiField, scores }: PointFacts) {
  if (kpiField === SCORES_BY_DAY) {
    const rows = scores.pdvAspects.map((item, place) => ({
      item,
      place,
      name: firstFilledText(item.fullLabel, item.label),
      note: `Peso ${formatDecimal(item.peso)} • ${formatDecimal(item.auditorias)} auditorias • ${item.estado || 'ESTABLE'}`,
    }));
    return { title: 'Puntos evaluados en PDV', rows };
  }
  const milestones = kpiField === SCORES_BY_CRITERION ? scores.pdvMilestones : [];
  const rows = milestones.map((item, place) => ({
    item,
    place,
    name: firstFilledText(item.label, item.fecha, item.date) || `Hito ${place + 1}`,
    note: `${formatDecimal(item.auditorias)} auditorias en este hito`,
  }));
  return { title: 'Evolucion del criterio', rows };
}

/** The strongest rise and fall of an audit score, and what it is made of. */
export function ScoreSections({ facts }: { facts: PointFacts }) {
  const { topRise, topDrop } = facts.scores;
  const changes = [
    { caption: 'Mayor avance', word: 'CRECE', item: topRise },
    { caption: 'Mayor caida', word: 'CAE', item: topDrop },
  ];
  const { title, rows } = scoreList(facts);
  return (
    <>
      {topRise || topDrop ? (
        <div className={styles.changes}>
          {changes.map(({ caption, word, item }) => (
            <p key={word} className={styles.change} style={toneStyle(trendColor(word))}>
              <span>{caption}</span>
              <b>{firstFilledText(item?.fullLabel, item?.label) || 'Sin dato'}</b>
              {item ? trendText(word, item.delta) : null}
            </p>
          ))}
        </div>
      ) : null}
      {rows.length ? (
        <div className={styles.section}>
          <h4>{title}</h4>
          <ul className={styles.ranking}>
            {rows.map(({ item, place, name, note }) => (
              <li key={place} className={styles.row}>
                <div className={styles.words}>
                  <b>{name}</b>
                  {note}
                </div>
                <div className={styles.score}>
                  <strong>{formatScoreOf100(item.puntaje)}</strong>
                  <span style={toneStyle(trendColor(item.tendencia))}>
                    {trendText(item.tendencia, item.delta)}
                  </span>
                </div>
              </li>
            ))}
          </ul>
        </div>
      ) : null}
    </>
  );
}
