import { LoaderCircle } from 'lucide-react';
import type { CSSProperties } from 'react';

export interface LoadingRowsProps {
  /** 4 when not given. */
  rows?: number;
  label?: string;
}

/** Grey lines where the words of a list will stand, and the word that says so. */
export function LoadingRows({ rows = 4, label = 'Cargando...' }: LoadingRowsProps) {
  return (
    <div className="loading-rows" role="status">
      <span className="loading">
        <LoaderCircle className="spin" aria-hidden="true" />
        {label}
      </span>
      {Array.from({ length: rows }, (_, row) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are alike and never move
        <div key={row} className="bone-row" aria-hidden="true">
          <span className="bone" style={bone(46 + ((row * 17) % 25), row)} />
          <span className="bone" style={bone(28 + ((row * 11) % 16), row + 1)} />
          <span className="bone" style={bone(100, row + 1)} />
        </div>
      ))}
    </div>
  );
}

function bone(percent: number, turn: number): CSSProperties {
  const look = { '--w': `${percent}%`, '--n': turn };
  return look;
}
