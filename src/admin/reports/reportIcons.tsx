import { ShoppingBag } from 'lucide-react';
import { LineDrawing } from '@/controls/LineDrawing';

export interface ReportIconProps {
  /** Pixels; 24 when not given. */
  size?: number;
  color?: string;
}

/** A shield with the lines of a log. */
export function AuditLogIcon({ size = 24, color = 'currentColor' }: ReportIconProps) {
  return (
    <LineDrawing size={size} color={color}>
      <path d="M12 2.8 4.5 5.6v5.8c0 4.6 3.1 8 7.5 9.8 4.4-1.8 7.5-5.2 7.5-9.8V5.6zM9.2 9h5.6M9.2 12h5.6M9.2 15h3.4" />
    </LineDrawing>
  );
}

/** A bag with a small cross over it. */
export function NoSaleCardIcon({ size = 24, color = 'currentColor' }: ReportIconProps) {
  const cross = Math.max(8, Math.round(0.42 * size));
  const bar = { x: -cross / 2, y: -1, width: cross, height: 2, fill: color };
  return (
    <svg width={size} height={size} viewBox={`0 0 ${size} ${size}`} aria-hidden="true">
      <ShoppingBag size={size} color={color} />
      <g transform={`translate(${size / 2} ${Math.round(0.66 * size)})`}>
        <rect {...bar} transform="rotate(45)" />
        <rect {...bar} transform="rotate(-45)" />
      </g>
    </svg>
  );
}
