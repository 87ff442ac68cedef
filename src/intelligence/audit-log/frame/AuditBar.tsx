/*
 * Draws the bar above the audit tables: tab buttons, movement directions, search, period and
 * export. Nearly all state lives in the AuditLog object that comes in as `log`; the buttons read
 * the current choice from it and call its setters. The bar itself holds only the busy state of the
 * export, and SearchBox the text being typed. That text reaches the log after a short pause, while
 * a tab, direction or period applies at once.
 */
import { ArrowLeftRight, ClipboardCheck, FilePen, FileSpreadsheet, Pencil } from 'lucide-react';
import { useEffect, useState } from 'react';
import { pickerButtonClass } from '@/controls/pickerClasses';
import { useAction } from '@/controls/useAction';
import { useSettledText } from '@/controls/useSettledText';
import { formatCount } from '@/core/formatting/numberFormats';
import type { AuditTabId } from '@/intelligence/audit-log/auditTabs';
import { PeriodButton } from '@/intelligence/audit-log/frame/PeriodButton';
import type { AuditLog } from '@/intelligence/audit-log/useAuditLog';
import styles from './AuditBar.module.css';

/**
 * The buttons appear in this order. Each id is compared with log.tab and passed to log.openTab.
 */
const TABS: readonly { id: AuditTabId; label: string; Icon: typeof Pencil }[] = [
  { id: 'CAMBIOS_MANUALES', label: 'Manuales', Icon: Pencil },
  { id: 'EDICIONES_FACTURAS', label: 'Ediciones', Icon: FilePen },
  { id: 'GESTIONES_ESTADOS', label: 'Gestiones', Icon: ClipboardCheck },
  { id: 'MOVIMIENTOS_INVENTARIO', label: 'Movimientos', Icon: ArrowLeftRight },
];

/**
 * `as const` keeps each view a literal type, which lets it index log.movements.counts and go to
 * log.setMovementView without a cast.
 */
const DIRECTIONS = [
  { view: 'INGRESOS', sign: '↑', label: 'Ingresos', color: 'var(--success)' },
  { view: 'SALIDAS', sign: '↓', label: 'Salidas', color: 'var(--danger)' },
  { view: 'TODOS', sign: '≡', label: 'Total', color: 'var(--primary)' },
] as const;

/** Milliseconds after the last letter. */
const SEARCH_PAUSE = 90;

/** The tabs, and the search, period and export that they share. */
export function AuditBar({ log }: { log: AuditLog }) {
  const exporting = useAction();
  // The direction buttons show "…" instead of a figure until the history is ready, the movements
  // are known and no merge is running. Without all three, a passing count could be taken for the
  // final one.
  const isCounted = log.isHistoryReady && log.loads.movements.isKnown && !log.isMerging;
  return (
    <nav className={styles.bar} aria-label="Secciones de auditoría">
      <div className={`seg-nav ${styles.tabs}`}>
        {TABS.map(({ id, label, Icon }) => (
          <button
            key={id}
            className={`seg-nav-btn ${id === log.tab ? 'active' : ''}`}
            type="button"
            title={`Abrir ${label}`}
            aria-current={id === log.tab ? 'true' : undefined}
            onClick={() => log.openTab(id)}
          >
            <Icon aria-hidden="true" />
            {label}
          </button>
        ))}
      </div>
      {log.tab === 'MOVIMIENTOS_INVENTARIO' && (
        <fieldset className={`seg-nav ${styles.directions}`} aria-label="Dirección de movimientos">
          {DIRECTIONS.map(({ view, sign, label, color }) => (
            <button
              key={view}
              className={`seg-nav-btn ${view === log.movementView ? 'active' : ''}`}
              style={{ '--seg-accent': color }}
              type="button"
              aria-pressed={view === log.movementView}
              onClick={() => log.setMovementView(view)}
            >
              <span aria-hidden="true">{sign}</span>
              <b>{isCounted ? formatCount(log.movements.counts[view]) : '…'}</b> {label}
            </button>
          ))}
        </fieldset>
      )}
      <div className={styles.tools}>
        <SearchBox onSearch={log.setSearchTerm} />
        <PeriodButton period={log.period} onChange={log.setPeriod} />
        <button
          className={pickerButtonClass()}
          type="button"
          title="Descargar Excel"
          disabled={exporting.isBusy}
          onClick={() => exporting.run(log.exportTab)}
        >
          <FileSpreadsheet aria-hidden="true" />
          Excel
        </button>
      </div>
    </nav>
  );
}

/** Keeps the typed text to itself, so that a key draws nothing else. */
function SearchBox({ onSearch }: { onSearch(text: string): void }) {
  const [typed, setTyped] = useState('');
  // The input shows `typed` at once, while `settled` follows only after the pause. Three letters
  // typed 40 ms apart therefore reach the search as one text, not three.
  const settled = useSettledText(typed, SEARCH_PAUSE);
  // Also runs once on mounting. `onSearch` should keep its identity between renders, since a new
  // function would make the effect pass on the same text again.
  useEffect(() => onSearch(settled), [onSearch, settled]);
  return (
    <div className={styles.search}>
      <input
        placeholder="Buscar"
        aria-label="Buscar"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
      />
    </div>
  );
}
