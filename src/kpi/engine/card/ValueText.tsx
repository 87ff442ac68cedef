import shared from '@/kpi/engine/card/KpiCardBody.module.css';

interface ValueTextProps {
  text: string;
  /** A CSS size; that of the card's value when not given. */
  size?: string;
  color?: string;
  className?: string;
}

/** The figure that the eye comes for. */
export function ValueText({ text, size, color, className = '' }: ValueTextProps) {
  // The blank in an amount doesn't break, so an amount is one word.
  const letters = text.split(/[ \n]/).reduce((most, word) => Math.max(most, word.length), 1);
  return (
    <p
      className={`kpi-value-text ${shared.value} ${className}`}
      style={{ color, '--value-size': size, '--letters': letters }}
    >
      {text}
    </p>
  );
}
