import type { ReactNode } from 'react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import styles from './HistorialProductos.module.css';

export interface WideTableProps {
  /** Headings of the columns of words, and after them of those of figures. */
  words: readonly string[];
  figures: readonly string[];
  children: ReactNode;
}

/** On a phone it scrolls sideways in its own box. */
export function WideTable({ words, figures, children }: WideTableProps) {
  return (
    <div className="inv-table-wrap no-edge-back">
      <table className={`inv-table ${styles.table}`}>
        <thead>
          <tr>
            {[...words, ...figures].map((heading, column) => (
              <th key={heading} className={column < words.length ? undefined : 'num'} scope="col">
                {heading}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>{children}</tbody>
      </table>
    </div>
  );
}

/** A figure above what it counts. */
export function FigureCell({ value, note }: { value: ReactNode; note: string }) {
  return (
    <td className="num">
      <b>{value}</b>
      <small>{note}</small>
    </td>
  );
}

const MEDALS = [look.gold, look.cyan, look.pink];

/** `place` from 0; the first three stand out. */
export function Rank({ place }: { place: number }) {
  return <span className={`${look.rank} ${MEDALS[place] ?? ''}`}>{place + 1}</span>;
}
