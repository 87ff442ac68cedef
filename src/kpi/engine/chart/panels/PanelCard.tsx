/*
 * Frames a ranking panel with its titles, limit selector, pill and optional tools, then shows
 * either the rows or the empty text. The limit is kept in the chart model under the panel's name;
 * the card only shows and changes it, and the calling panel cuts its own rows.
 */
import type { ReactNode } from 'react';
import { ChartSelect } from '@/kpi/engine/chart/ChartSelect';
import { type PanelLimit, useChartModel } from '@/kpi/engine/chart/chartModel';
import type { LimitedPanel } from '@/kpi/engine/chart/useChartControls';
import styles from './panels.module.css';

const LIMITS: readonly PanelLimit[] = [20, 40, 80, 'all'];

interface PanelCardProps {
  /**
   * Key for both reading and setting the limit, so it must name the limit by which the caller cuts
   * its rows; otherwise the selector would steer another panel.
   */
  panel: LimitedPanel;
  title: string;
  subtitle: string;
  limitName: string;
  pill: { text: string; tone: 'green' | 'amber' | 'blue' | 'violet' };
  /** Stay when the panel is empty. */
  tools?: ReactNode;
  /**
   * Replaces the children with the empty text, while the head and its limit selector stay in use.
   */
  isEmpty: boolean;
  emptyText: string;
  children: ReactNode;
}

/** The head that Pareto, mosaic, lollipop and treemap share, above their rows or their empty text. */
export function PanelCard(props: PanelCardProps) {
  const { panel, pill } = props;
  const { panelLimits, setPanelLimit, domainNoun } = useChartModel();
  return (
    <div className={styles.card}>
      <div className={styles.head}>
        <div className={styles.titles}>
          <strong>{props.title}</strong>
          <span>{props.subtitle}</span>
        </div>
        <div className={styles.tools}>
          <ChartSelect
            name={props.limitName}
            value={panelLimits[panel]}
            options={LIMITS.map((limit) => [
              limit,
              limit === 'all' ? 'Todos' : `${limit} ${domainNoun}`,
            ])}
            onChoose={(limit) => setPanelLimit(panel, limit)}
          />
          <span className={styles.pill} data-tone={pill.tone}>
            {pill.text}
          </span>
        </div>
      </div>
      {props.tools}
      {props.isEmpty ? <p className={styles.empty}>{props.emptyText}</p> : props.children}
    </div>
  );
}
