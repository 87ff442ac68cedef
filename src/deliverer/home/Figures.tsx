import type { ReactNode } from 'react';

export interface FiguresProps {
  /** Values by their captions, in the order given. */
  values: Readonly<Record<string, ReactNode>>;
  /** 'figures' sets them side by side, 'facts' gives each a line. */
  className?: string;
}

export function Figures({ values, className = 'figures' }: FiguresProps) {
  return (
    <dl className={className}>
      {Object.entries(values).map(([caption, value]) => (
        <div key={caption}>
          <dt>{caption}</dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  );
}
