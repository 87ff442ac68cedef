import { useEffect, useRef } from 'react';

interface PageCheckboxProps {
  label: string;
  isWhole: boolean;
  /** Some rows are ticked, but not all. */
  isPartial: boolean;
  onTick(isTicked: boolean): void;
}

/** Ticks all rows of a page or none. */
export function PageCheckbox({ label, isWhole, isPartial, onTick }: PageCheckboxProps) {
  const ref = useRef<HTMLInputElement>(null);
  useEffect(() => {
    if (ref.current) ref.current.indeterminate = isPartial;
  }, [isPartial]);
  return (
    <input
      ref={ref}
      type="checkbox"
      title={label}
      aria-label={label}
      checked={isWhole}
      onChange={({ target }) => onTick(target.checked)}
    />
  );
}
