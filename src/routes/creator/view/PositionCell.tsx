import { Pencil, TriangleAlert } from 'lucide-react';
import type { RoutePosition } from '@/routes/creator/data/clientGpsStatus';
import styles from './ClientList.module.css';

interface PositionCellProps {
  source?: RoutePosition['source'];
  /** Receives the pasted link or text. */
  onRepair(text: string): void;
}

export function PositionCell({ source, onRepair }: PositionCellProps) {
  if (source) {
    return (
      <td className={styles.placed}>
        {`OK (${source}) `}
        {source === 'Corregido' ? <Pencil aria-hidden="true" /> : null}
      </td>
    );
  }
  return (
    <td className={styles.broken}>
      <TriangleAlert aria-hidden="true" /> LINK ROTO
      <input
        className="input"
        placeholder="Pegar Link..."
        aria-label="Pegar link del mapa"
        onBlur={({ target }) => {
          onRepair(target.value);
          target.value = '';
        }}
        onKeyDown={({ key, currentTarget }) => {
          if (key === 'Enter') currentTarget.blur();
        }}
      />
    </td>
  );
}
