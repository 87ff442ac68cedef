import { FilterX } from 'lucide-react';
import { ALL_SELLERS } from '@/orders/loading/loadingList';
import type { DailyLoading } from '@/orders/loading/useDailyLoading';
import styles from './CargueDiario.module.css';

/** The seller and the municipalities by which the list is narrowed, each with the way back. */
export function ActiveFilters({ loading }: { loading: DailyLoading }) {
  const { seller, municipalities } = loading.filters;
  const hasSeller = seller !== ALL_SELLERS;
  if (!hasSeller && !municipalities.length) return null;
  return (
    <div className={styles.active}>
      <b>Filtros activos:</b>
      {hasSeller && <Tag text={seller} onRemove={() => loading.change({ seller: ALL_SELLERS })} />}
      {municipalities.length > 0 && (
        <Tag
          text={`${municipalities.length} Munic.`}
          onRemove={() => loading.change({ municipalities: [] })}
        />
      )}
      <button
        className="icon-btn"
        type="button"
        title="Limpiar todos los filtros"
        onClick={loading.clearChoice}
      >
        <FilterX aria-hidden="true" />
      </button>
    </div>
  );
}

function Tag({ text, onRemove }: { text: string; onRemove(): void }) {
  return (
    <span className={`badge tag-oferta ${styles.tag}`}>
      {text}
      <button className="reach" type="button" aria-label={`Quitar ${text}`} onClick={onRemove}>
        ✕
      </button>
    </span>
  );
}
