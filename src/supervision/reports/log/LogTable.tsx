/*
 * Lists the log entries as a table whose rows open in place to show LogEntryDetail. The only state
 * is the id of the open entry, so opening one row closes the one before. Entries are drawn in the
 * order given; sorting and filtering have to happen before they get here.
 */
import { Fragment, useState } from 'react';
import { ToneBadge } from '@/supervision/supervisor/controls/ToneBadge';
import { formatSupervisorDate } from '@/supervision/supervisor/supervisorDates';
import type { SupervisorLogEntry } from '../supervisorLogEntry';
import { LogEntryDetail } from './LogEntryDetail';
import { RECORD_BADGES } from './logTones';
import styles from './SupervisorLog.module.css';

/**
 * Must match the cells of a row in number and order. The detail row also takes its colSpan from
 * the length, so it keeps spanning the table when a column is added.
 */
const HEADINGS = ['Fecha', 'Supervisor', 'Registro', 'Cobertura', 'Indicador', 'Compromiso'];

export function LogTable({ entries }: { entries: readonly SupervisorLogEntry[] }) {
  // An empty string means that no row is open.
  const [expandedId, setExpandedId] = useState('');
  return (
    <div className="table-frame">
      <table className={`record-table ${styles.table}`}>
        <thead>
          <tr>
            {HEADINGS.map((heading) => (
              <th key={heading}>{heading}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {entries.map((entry) => {
            // The id is kept when its entry leaves the list, so a row that was open shows open
            // again once its entry returns, as long as the table stays mounted.
            const isExpanded = entry.id === expandedId;
            // The key sits on the Fragment because one entry can give two rows. The click handler
            // is on the first of them only, so pressing inside the details doesn't close them.
            return (
              <Fragment key={entry.id}>
                <tr
                  className={styles.row}
                  data-critical={entry.isCritical}
                  data-expanded={isExpanded}
                  onClick={() => setExpandedId(isExpanded ? '' : entry.id)}
                >
                  <td>
                    {/* For the keyboard: its press reaches the row. */}
                    <button
                      type="button"
                      className={`reach ${styles.day}`}
                      aria-expanded={isExpanded}
                    >
                      {formatSupervisorDate(entry.fecha) || '-'}
                    </button>
                  </td>
                  <td>{entry.supervisorNombre}</td>
                  <td className="cell-state">
                    <ToneBadge {...RECORD_BADGES[entry.recordType]} />
                  </td>
                  <td className={entry.coverage === '-' ? 'cell-name muted' : 'cell-name'}>
                    {entry.coverage}
                  </td>
                  <td className="cell-state">
                    <ToneBadge tone={entry.statusStyle}>{entry.statusLabel}</ToneBadge>
                  </td>
                  <td data-label="Compromiso">
                    <ToneBadge tone={entry.trackingStyle}>{entry.trackingLabel}</ToneBadge>
                  </td>
                </tr>
                {isExpanded && (
                  <tr data-expanded>
                    <td colSpan={HEADINGS.length}>
                      <LogEntryDetail entry={entry} />
                    </td>
                  </tr>
                )}
              </Fragment>
            );
          })}
        </tbody>
      </table>
    </div>
  );
}
