import { useEffect, useState } from 'react';
import { formatExpensePesos } from '@/finance/expenses/list/expenseTexts';

const MILLISECONDS = 700;

/** Counts up from 0 whenever the amount changes; read aloud, it is always the amount. */
export function CountedPesos({ amount, className }: { amount: number; className?: string }) {
  const [shown, setShown] = useState(0);
  useEffect(() => {
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const start = performance.now();
    let frame = requestAnimationFrame(function count() {
      const gone = isStill ? 1 : Math.min(1, (performance.now() - start) / MILLISECONDS);
      setShown(amount * (1 - (1 - gone) ** 3));
      if (gone < 1) frame = requestAnimationFrame(count);
    });
    return () => cancelAnimationFrame(frame);
  }, [amount]);
  return (
    <strong className={className} role="img" aria-label={formatExpensePesos(amount)}>
      {formatExpensePesos(shown)}
    </strong>
  );
}
