import type { ReactNode } from 'react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';

export interface Figure {
  label: string;
  value: ReactNode;
  note?: string;
  tone?: 'rising' | 'falling';
}

export interface FigureCardsProps {
  figures: readonly Figure[];
  /** Inside another card, without frames of their own. */
  isBare?: boolean;
}

/** Figures side by side, each between its caption and its note. */
export function FigureCards({ figures, isBare }: FigureCardsProps) {
  return (
    <dl className={isBare ? look.predictions : look.figures}>
      {figures.map(({ label, value, note, tone }) => (
        <div key={label} className={isBare ? undefined : 'card'}>
          <dt>{label}</dt>
          <dd className={tone && look[tone]}>{value}</dd>
          {note ? <dd>{note}</dd> : null}
        </div>
      ))}
    </dl>
  );
}
