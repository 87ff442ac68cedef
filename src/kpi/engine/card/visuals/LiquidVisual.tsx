/*
 * Fills the disc of FilledDisc with two waves whose height the stylesheet takes from --level.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { FilledDisc } from '@/kpi/engine/card/visuals/FilledDisc';
import '@/kpi/engine/card/visuals/liquidWaves.css';

export function LiquidVisual({ view }: CardViewProps) {
  // At 0 the waves are left out altogether, so the disc stays empty and only the percentage shows.
  return (
    <FilledDisc view={view}>
      <div className="liquid-container" style={{ '--level': `${view.barPercent}%` }}>
        {view.barPercent > 0 && (
          <>
            <div className="liquid-wave" data-wave="back" />
            <div className="liquid-wave" />
          </>
        )}
      </div>
    </FilledDisc>
  );
}
