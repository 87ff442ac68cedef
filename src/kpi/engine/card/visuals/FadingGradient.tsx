interface FadingGradientProps {
  id: string;
  /** Opacities of the current colour. */
  from: number;
  to: number;
  /** From the top right corner instead of the top left. */
  isMirrored?: boolean;
}

/** A diagonal paint for a drawing. */
export function FadingGradient({ id, from, to, isMirrored }: FadingGradientProps) {
  return (
    <linearGradient id={id} x1={isMirrored ? 1 : 0} x2={isMirrored ? 0 : 1} y2={1}>
      <stop stopColor="currentColor" stopOpacity={from} />
      <stop offset={1} stopColor="currentColor" stopOpacity={to} />
    </linearGradient>
  );
}
