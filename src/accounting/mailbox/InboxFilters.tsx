/*
 * Draws the search field, the date range, the state tabs and the type buttons. It keeps no state:
 * each control shows its value from `filter` and reports just the field that changed, so the new
 * value appears once the parent has merged it and rendered again.
 */
import { CalendarDays } from 'lucide-react';
import type { InboxFilter } from '@/accounting/mailbox/inboxEntries';
import { INBOX_STATES } from '@/accounting/mailbox/inboxRecord';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import styles from './BuzonErp.module.css';

/**
 * Three tabs take their label and colour from INBOX_STATES, which also feeds the pills in the
 * rows, so the two can't drift apart. 'TODAS' is a choice of this filter and no key of that table,
 * hence its own label and colour.
 */
const STATE_TABS: readonly Tab<InboxFilter['state']>[] = [
  { id: 'PENDIENTE', ...INBOX_STATES.PENDIENTE },
  { id: 'REVISADA', ...INBOX_STATES.REVISADA },
  { id: 'DESCARTADA', ...INBOX_STATES.DESCARTADA },
  { id: 'TODAS', label: 'Todas', color: 'var(--primary)' },
];

const TYPES = [
  ['SOPORTE', 'Soporte'],
  ['ELECTRONICA', 'Electrónica'],
] as const;

export interface InboxFiltersProps {
  filter: InboxFilter;
  /**
   * Start and end of the range arrive as separate calls, so the parent has to merge each one into
   * its latest filter; merging into a stale copy could lose the other date.
   */
  onChange(changes: Partial<InboxFilter>): void;
}

export function InboxFilters({ filter, onChange }: InboxFiltersProps) {
  return (
    <div className="layout-stack-md">
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={filter.search}
          onChange={({ target }) => onChange({ search: target.value })}
        />
        <DateRangePickerButton
          start={filter.start}
          end={filter.end}
          onChangeStart={(start) => onChange({ start })}
          onChangeEnd={(end) => onChange({ end })}
          ariaLabel="Filtro por rango de fechas"
          active={Boolean(filter.start || filter.end)}
          buttonContent={
            <span className="with-icon">
              <CalendarDays size={16} aria-hidden="true" />
              Filtro por fecha
            </span>
          }
        />
      </div>
      <div className={styles.tabs}>
        <TabMenu
          label="Estado"
          tabs={STATE_TABS}
          active={filter.state}
          onSelect={(state) => onChange({ state })}
        />
        <div className={styles.types}>
          {TYPES.map(([type, label]) => (
            <button
              key={type}
              className={filter.type === type ? 'btn small secondary' : 'btn small'}
              type="button"
              aria-pressed={filter.type === type}
              onClick={() => onChange({ type: filter.type === type ? 'TODOS' : type })}
            >
              {label}
            </button>
          ))}
        </div>
      </div>
    </div>
  );
}
