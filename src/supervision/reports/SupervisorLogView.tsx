/*
 * Shows a log built from daily summaries and supervisor audits, with counters above a paged table.
 * Data flows one way: useLog turns the props into entries and menu options, filterLog narrows the
 * entries by supervisor and dates, and usePages takes the rows of one page. The filter is the only
 * state the view itself declares, and the menu, the date picker and the clear button all change
 * it. Counters and table are shown only once the lists are ready.
 */
import { ClipboardCheck } from 'lucide-react';
import { useState } from 'react';
import { DateRangePickerButton } from '@/controls/DateRangePickerButton';
import { EmptyState } from '@/controls/EmptyState';
import { Pager } from '@/controls/Pager';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { usePages } from '@/controls/usePages';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import type { AdminUser } from '@/core/users/adminUsers';
import { Counters } from '@/supervision/supervisor/controls/Counters';
import { ListsPending, type ListsState } from './ListsPending';
import { LogTable } from './log/LogTable';
import { buildLog, userNamesOf } from './log/logEntries';
import { countLog, filterLog, type LogFilter, NO_FILTER, supervisorOptions } from './log/logFilter';
import styles from './log/SupervisorLog.module.css';
import { SupervisorMenu } from './log/SupervisorMenu';

export interface SupervisorLogViewProps {
  allResumenesDiarios: ResumenDiario[];
  allAuditoriasSupervisor: RegistroAuditoria[];
  listsState: ListsState;
  adminUsers: AdminUser[];
}

/**
 * Exactly 50 entries fit on one page and show no pager; the 51st brings it up.
 */
const PAGE_SIZE = 50;

/** A hook of its own, so that no change of a filter builds the entries again. */
function useLog(summaries: ResumenDiario[], audits: RegistroAuditoria[], users: AdminUser[]) {
  'use memo';
  // Both the entries and the menu's options are made with these names.
  const names = userNamesOf(users);
  const entries = buildLog(summaries, audits, names);
  return { entries, options: supervisorOptions(entries, names) };
}

export function SupervisorLogView({
  allResumenesDiarios,
  allAuditoriasSupervisor,
  listsState,
  adminUsers,
}: SupervisorLogViewProps) {
  // Runs before the lists are ready too, since a hook can't be skipped; what it gives then isn't
  // shown as a report.
  const { entries, options } = useLog(allResumenesDiarios, allAuditoriasSupervisor, adminUsers);
  const [filter, setFilter] = useState(NO_FILTER);
  // The counters take this whole result and not the page, so with 120 entries found they count 120
  // while the table gets one page of them.
  const found = filterLog(entries, filter, options);
  const pages = usePages(found, PAGE_SIZE, [filter]);
  // Merges into the latest filter rather than the one of this render. If the picker changes start
  // and end in the same event, the second change keeps the first, and the chosen supervisor stays
  // as well.
  const narrow = (part: Partial<LogFilter>) => setFilter((earlier) => ({ ...earlier, ...part }));
  // One end of the range is enough to mark the date button as active and to offer "Limpiar".
  const hasDays = Boolean(filter.start || filter.end);

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ClipboardCheck aria-hidden="true" />}
        color="#4338ca"
        title="Desarrollo y Gestión"
        subtitle="Bitácora detallada del supervisor."
      />
      <div className={`layout-toolbar ${styles.filters}`}>
        <SupervisorMenu
          options={options}
          chosen={filter.supervisor}
          onChoose={(supervisor) => narrow({ supervisor })}
        />
        <DateRangePickerButton
          buttonLabel="Fechas"
          active={hasDays}
          start={filter.start}
          end={filter.end}
          onChangeStart={(start) => narrow({ start })}
          onChangeEnd={(end) => narrow({ end })}
        />
        {(hasDays || filter.supervisor) && (
          <button
            type="button"
            className={`btn small ${styles.clear}`}
            onClick={() => setFilter(NO_FILTER)}
          >
            Limpiar
          </button>
        )}
      </div>
      {listsState === 'ready' ? (
        <>
          <Counters columns={3} counts={countLog(found)} />
          {found.length === 0 ? (
            <EmptyState
              list={null}
              message="Sin registros"
              hint="No hay actividad de supervisor para los filtros seleccionados"
            />
          ) : (
            <LogTable entries={pages.rows} />
          )}
          {found.length > PAGE_SIZE && <Pager {...pages} />}
        </>
      ) : (
        <ListsPending state={listsState} />
      )}
    </div>
  );
}
