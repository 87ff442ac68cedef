import { FilterX } from 'lucide-react';
import { humanizeCode } from '@/accounting/screen/shell/accountingTexts';
import type { VoucherListFilters } from '@/accounting/screen/vouchers/voucherListState';
import { ChoiceField } from '@/controls/ChoiceField';
import styles from './vouchers.module.css';

export interface VoucherFiltersProps {
  filters: VoucherListFilters;
  /** The kinds of voucher that the list holds. */
  types: string[];
  onChange(patch: Partial<VoucherListFilters>): void;
}

const STATUSES = { TODOS: 'Todos', BORRADOR: 'Borradores', CONTABILIZADO: 'Contabilizados' };

const CLEAR = 'Limpiar búsqueda y filtros';

export function VoucherFilters({ filters, types, onChange }: VoucherFiltersProps) {
  const { search, statusFilter, typeFilter } = filters;
  // The chosen kind stays on offer when its last voucher has left the list.
  const offered = ['TODOS', ...types, typeFilter].map((type) => [
    type,
    type === 'TODOS' ? 'Todos los tipos' : humanizeCode(type),
  ]);
  return (
    <div className={`search-bar ${styles.filters}`}>
      <input
        type="search"
        placeholder="Buscar"
        aria-label="Buscar comprobantes"
        value={search}
        onChange={({ target }) => onChange({ search: target.value })}
      />
      <button
        className="btn small"
        type="button"
        title={CLEAR}
        aria-label={CLEAR}
        onClick={() => onChange({ search: '', statusFilter: 'TODOS', typeFilter: 'TODOS' })}
      >
        <FilterX aria-hidden="true" />
      </button>
      <ChoiceField
        isBare
        label="Filtrar por estado"
        choices={STATUSES}
        value={statusFilter}
        onChange={(chosen) => onChange({ statusFilter: chosen })}
      />
      <ChoiceField
        isBare
        label="Filtrar por tipo"
        choices={Object.fromEntries(offered)}
        value={typeFilter}
        onChange={(chosen) => onChange({ typeFilter: chosen })}
      />
    </div>
  );
}
