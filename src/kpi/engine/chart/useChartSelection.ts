import { useState } from 'react';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

export type RankingList = 'clients' | 'salespeople' | 'products' | 'segments';

export interface ChartSelection {
  /** One of the displayed points, so that its value follows the period. */
  selectedPoint: ChartPoint | null;
  /** The ranking that stands open under the selected point's figures. */
  openList: RankingList | null;
  /** Selecting the selected point again clears the selection. */
  selectPoint(point: ChartPoint): void;
  clearSelection(): void;
  toggleList(list: RankingList): void;
}

/** A point is known by its label; among several of one label, the one that was pressed comes first. */
function findAgain(points: readonly ChartPoint[], pressed: ChartPoint): ChartPoint | null {
  const named = points.filter(({ label }) => label === pressed.label);
  return (
    named.find((point) => point === pressed) ??
    named.find(({ details }) => details === pressed.details) ??
    named[0] ??
    null
  );
}

export function useChartSelection(points: readonly ChartPoint[]): ChartSelection {
  const [pressed, setPressed] = useState<ChartPoint | null>(null);
  const [openList, setOpenList] = useState<RankingList | null>(null);
  const selectedPoint = pressed && findAgain(points, pressed);
  if (pressed && !selectedPoint) setPressed(null);

  return {
    selectedPoint,
    openList,
    selectPoint: (point) => {
      setOpenList(null);
      setPressed((before) => (before?.label === point.label ? null : point));
    },
    clearSelection: () => setPressed(null),
    toggleList: (list) => setOpenList((before) => (before === list ? null : list)),
  };
}
