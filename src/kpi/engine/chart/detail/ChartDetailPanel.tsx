import { X } from 'lucide-react';
import { useRef } from 'react';
import { chartContrastText } from '@/kpi/engine/chart/chartColors';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import { ChartDetailCard } from '@/kpi/engine/chart/detail/ChartDetailCard';
import { domainDetail } from '@/kpi/engine/chart/detail/domainDetails';
import { PointHistory } from '@/kpi/engine/chart/detail/PointHistory';
import { gatherPointFacts } from '@/kpi/engine/chart/detail/pointFacts';
import { RankingSection } from '@/kpi/engine/chart/detail/RankingSection';
import { ScoreSections } from '@/kpi/engine/chart/detail/ScoreSections';
import { useSaleLines } from '@/kpi/engine/chart/detail/useSaleLines';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import styles from './ChartDetailPanel.module.css';

function usePointFacts(point: ChartPoint) {
  const { chartDomain, baseColor, applied, figures, props } = useChartModel();
  const { detail, detailLoading } = useSaleLines(point.details?.[0]);
  const facts = gatherPointFacts(point, detail, {
    domain: chartDomain,
    kpiField: props.kpiField,
    isOfClient: props.viewContext === 'CLIENT',
    baseColor,
    isMoneyChart: figures.isMoneyChart,
    period: applied.period,
  });
  return { facts, detailLoading };
}

/** Figures, lists and history of the selected point. */
export function ChartDetailPanel({ point }: { point: ChartPoint }) {
  const { baseColor, openList, toggleList, clearSelection } = useChartModel();
  const { facts, detailLoading } = usePointFacts(point);
  const { caption, headline, cards } = domainDetail(facts);
  const summaryRef = useRef<HTMLParagraphElement>(null);
  return (
    <section
      className={styles.panel}
      style={toneStyle(baseColor)}
      aria-label={`Detalle de ${point.label}`}
      onAnimationEnd={({ target, currentTarget }) => {
        // Under a tall drawing the panel would open out of sight.
        if (target === currentTarget) summaryRef.current?.scrollIntoView({ block: 'nearest' });
      }}
    >
      <header className={styles.header} style={{ color: chartContrastText(baseColor) }}>
        <div>
          <span>{facts.isOfClient ? 'Detalle (Cliente)' : 'Detalle'}</span>
          <h3 className="cut" title={point.label}>
            {point.label}
          </h3>
        </div>
        <button type="button" aria-label="Cerrar detalle" onClick={clearSelection}>
          <X aria-hidden="true" />
        </button>
      </header>
      <div className={styles.content}>
        {detailLoading ? (
          <p className={styles.loading} role="status">
            Cargando detalle completo...
          </p>
        ) : null}
        <p ref={summaryRef} className={styles.summary}>
          <span>{caption}</span>
          <strong>{headline}</strong>
        </p>
        <ul className={styles.cards}>
          {cards.map(({ icon, label, value, color, list }) => (
            <ChartDetailCard
              key={label}
              iconType={icon}
              label={label}
              value={value}
              color={color}
              isExpanded={list === openList}
              onInfoClick={list && facts.lists[list].length ? () => toggleList(list) : undefined}
            />
          ))}
        </ul>
        {facts.domain === 'pdv' ? <ScoreSections facts={facts} /> : null}
        <PointHistory point={point} />
        {openList && facts.lists[openList].length ? (
          <RankingSection
            key={openList}
            list={openList}
            facts={facts}
            onHide={() => toggleList(openList)}
          />
        ) : null}
      </div>
    </section>
  );
}
