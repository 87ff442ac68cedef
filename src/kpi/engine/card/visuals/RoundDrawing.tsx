import type { ReactNode } from 'react';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';

interface RoundDrawingProps {
  /** Pixels; a narrower column makes it smaller. */
  size: number;
  percent: number;
  /** CSS size of the figure in the centre. */
  figureSize: string;
  /** The figure stands white on the accent colour. */
  isOnFill?: boolean;
  caption?: string;
  children: ReactNode;
}

/** A square drawing with a percentage in its centre. */
export function RoundDrawing({
  size,
  percent,
  figureSize,
  isOnFill,
  caption,
  children,
}: RoundDrawingProps) {
  const text = wholePercentText(percent);
  return (
    <div className={styles.round} style={{ width: size }}>
      {children}
      <p
        className={styles.centre}
        style={{ '--figure-size': figureSize, '--letters': text.length }}
      >
        <b className={isOnFill ? shared.onFill : undefined}>{text}</b>
        {caption && <small className={shared.caption}>{caption}</small>}
      </p>
    </div>
  );
}
