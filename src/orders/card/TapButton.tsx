import { type ReactNode, useRef } from 'react';

export interface TapButtonProps {
  className: string;
  disabled?: boolean;
  onTap(): void;
  children: ReactNode;
}

/** Milliseconds in which the second tap of a double tap doesn't count. */
const PAUSE = 220;

/** A button for one thing at a time: a double tap is one tap, and nothing around it hears of it. */
export function TapButton({ className, disabled, onTap, children }: TapButtonProps) {
  const lastTapRef = useRef(Number.NEGATIVE_INFINITY);
  return (
    <button
      className={className}
      type="button"
      disabled={disabled}
      onClick={(event) => {
        event.stopPropagation();
        const now = performance.now();
        if (now - lastTapRef.current < PAUSE) return;
        lastTapRef.current = now;
        onTap();
      }}
    >
      {children}
    </button>
  );
}
