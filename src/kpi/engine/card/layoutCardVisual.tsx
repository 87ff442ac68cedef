import type { ReactElement, ReactNode } from 'react';
import type { CardView } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

/** Drawing, main text and side text in the card's one, two or three columns. */
export function layoutCardVisual(
  { gridCols }: CardView,
  visual: ReactNode,
  main: ReactNode,
  side?: ReactNode,
): ReactElement {
  return (
    <div className={shared.layout} data-columns={gridCols}>
      <div>{visual}</div>
      <div>
        {main}
        {gridCols < 3 && side}
      </div>
      {gridCols === 3 && <div>{side}</div>}
    </div>
  );
}
