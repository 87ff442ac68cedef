/*
 * Shows an amount that glides to its new value. The target is the element's real text, while the
 * passing values go into the `data-shown` attribute, written straight to the DOM so that the
 * frames cause no renders.
 */
import { useLayoutEffect, useRef } from 'react';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { prefersReducedMotion } from '@/core/viewport/reducedMotion';
import styles from './statements.module.css';

export interface AnimatedAmountProps {
  /** Pesos. */
  valor: number;
  /** 480 when not given. */
  duracionMs?: number;
}

/** Moves from the amount last shown to the new one; read aloud or copied, it is always the new one. */
export function AnimatedAmount({ valor, duracionMs = 480 }: AnimatedAmountProps) {
  // NaN and infinite amounts count as 0.
  const target = Number.isFinite(valor) ? valor : 0;
  const labelRef = useRef<HTMLSpanElement>(null);
  const shown = useRef(0);

  useLayoutEffect(() => {
    const from = shown.current;
    const show = (progress: number) => {
      // Fast at first and slow at the end: from 0 to 1000, half the time gives 1 - 0.5 ** 3 =
      // 0.875, so 875. The last step takes the target itself, free of rounding.
      shown.current = progress < 1 ? from + (target - from) * (1 - (1 - progress) ** 3) : target;
      const label = labelRef.current;
      if (progress < 1) label?.setAttribute('data-shown', formatAccountingAmount(shown.current));
      else label?.removeAttribute('data-shown');
    };
    const isStill = duracionMs <= 0 || Math.abs(target - from) < 0.005 || prefersReducedMotion();
    // Runs before the browser paints, so the new amount doesn't flash up ahead of the movement.
    show(isStill ? 1 : 0);
    if (isStill) return;

    let frame = 0;
    const step = (start: number, now: number) => {
      const progress = (now - start) / duracionMs;
      show(progress);
      if (progress < 1) frame = requestAnimationFrame((next) => step(start, next));
    };
    frame = requestAnimationFrame((start) => step(start, start));
    // A new target midway stops this run; the next one starts from the value reached, which
    // `shown` keeps.
    return () => cancelAnimationFrame(frame);
  }, [target, duracionMs]);

  return (
    <span ref={labelRef} className={styles.amount}>
      <span>{formatAccountingAmount(target)}</span>
    </span>
  );
}
