import type { ReactNode } from 'react';
import { toBarPercent } from '@/kpi/engine/card/cardFigures';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

interface CardBarProps {
  /** Held between 0 and 100. */
  percent: number;
  /** Pixels; 10 when not given. */
  height?: number;
  /** Of `currentColor`, which is the accent colour. */
  gradient?: string;
  isStriped?: boolean;
  className?: string;
  /** Laid over the track. */
  children?: ReactNode;
}

/** A track, filled from the left in the accent colour. */
export function CardBar({
  percent,
  height,
  gradient,
  isStriped,
  className = '',
  children,
}: CardBarProps) {
  return (
    <div className={`${shared.track} ${className}`} style={{ height }}>
      <div
        className={`${shared.fill} ${isStriped ? 'progress-striped' : ''}`}
        style={{
          width: `${toBarPercent(percent)}%`,
          backgroundImage: gradient,
          backgroundColor: gradient && 'transparent',
        }}
      />
      {children}
    </div>
  );
}
