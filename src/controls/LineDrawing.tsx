import type { ReactNode } from 'react';

export interface LineDrawingProps {
  /** Pixels. */
  size: number;
  /** That of the words around it when not given. */
  color?: string;
  strokeWidth?: number;
  /** Lines on a field of 24 by 24. */
  children: ReactNode;
}

/** Frame of the icons that the client draws itself; it says nothing to screen readers. */
export function LineDrawing({
  size,
  color = 'currentColor',
  strokeWidth = 2,
  children,
}: LineDrawingProps) {
  return (
    <svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      aria-hidden="true"
    >
      {children}
    </svg>
  );
}
