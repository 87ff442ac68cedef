import { ChevronDown, ChevronUp } from 'lucide-react';
import { useId } from 'react';
import type { LoadingBlock, LoadingRow } from '@/orders/loading/loadingList';
import type { DailyLoading } from '@/orders/loading/useDailyLoading';
import styles from './CargueDiario.module.css';

/** A block for each category; its products show while it is open. */
export function LoadingBlocks({ loading }: { loading: DailyLoading }) {
  return (
    <div className="layout-stack-md">
      {loading.blocks.map((block) => (
        <CategoryBlock key={block.categoria} block={block} loading={loading} />
      ))}
    </div>
  );
}

function CategoryBlock({ block, loading }: { block: LoadingBlock; loading: DailyLoading }) {
  const isOpen = loading.openCategories.has(block.categoria);
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <section className={`table-frame ${styles.block}`}>
      <h2>
        <button
          className={styles.blockHead}
          type="button"
          aria-expanded={isOpen}
          onClick={() => loading.toggleBlock(block.categoria)}
        >
          <span>{block.categoria}</span>
          <span className={styles.figure}>
            <b>{block.rows.length}</b> Ref
          </span>
          <span className={styles.figure}>
            <b>{block.units}</b> Und
          </span>
          <Arrow aria-hidden="true" />
        </button>
      </h2>
      {isOpen && <LoadingTable rows={block.rows} loading={loading} />}
    </section>
  );
}

export function LoadingTable({ rows, loading }: { rows: LoadingRow[]; loading: DailyLoading }) {
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          <th scope="col">✓</th>
          <th scope="col">SKU</th>
          <th scope="col">Nombre</th>
          <th scope="col">Categoría</th>
          <th scope="col">Presentación</th>
          <th scope="col">Cant</th>
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <ProductRow
            // Without a SKU the name tells them apart.
            key={`${row.sku} ${row.nombre}`}
            row={row}
            isMarked={loading.marks.has(row.mark)}
            onToggle={loading.toggleMark}
          />
        ))}
      </tbody>
    </table>
  );
}

interface ProductRowProps {
  row: LoadingRow;
  isMarked: boolean;
  onToggle(mark: string): void;
}

function ProductRow({ row, isMarked, onToggle }: ProductRowProps) {
  const boxId = useId();
  return (
    <tr className={isMarked ? styles.marked : undefined}>
      <td>
        <input id={boxId} type="checkbox" checked={isMarked} onChange={() => onToggle(row.mark)} />
      </td>
      <td>{row.sku}</td>
      <td>
        <label htmlFor={boxId}>{row.nombre}</label>
      </td>
      <td>{row.categoria}</td>
      <td>{row.presentacion}</td>
      <td>{row.cantidad}</td>
    </tr>
  );
}
