/*
 * Lets the current user pick a person, see that person's performance log and write an entry about
 * them. The chosen id drives the read, whose result goes to the tabs; both the toolbar button and
 * the tabs start an entry through the same function. That function puts a draft into state, which
 * opens the dialog. The dialog gets the log's retry as its onSaved, so that a saved entry can show
 * up in the tabs.
 */
import { BookOpen, Plus, UserRound } from 'lucide-react';
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useRead } from '@/controls/useRead';
import type { AdminUser } from '@/core/users/adminUsers';
import styles from './performance/Performance.module.css';
import { PerformanceEntryDialog } from './performance/PerformanceEntryDialog';
import { PerformanceTabs, tellLoadFailure } from './performance/PerformanceTabs';
import { loadPerformanceLog } from './performance/performanceLog';
import { newPerformanceDraft, type PerformanceDraft } from './performanceLogRecord';

export interface ReporteDesempenoProps {
  adminUsers: AdminUser[];
  currentUser: Pick<AdminUser, 'id' | 'username'>;
}

export function ReporteDesempeno({ adminUsers, currentUser }: ReporteDesempenoProps) {
  // Starts as "", the value of the select's first option, which stands for nobody.
  const [userId, setUserId] = useState('');
  // The dialog is mounted just while this isn't null, so closing it means setting null.
  const [draft, setDraft] = useState<PerformanceDraft | null>(null);
  // Checked against the list and not merely for "", so an id that has left adminUsers brings back
  // the prompt to choose.
  const isChosen = adminUsers.some(({ id }) => id === userId);
  // The key is the user's id, or null while nobody in the list is chosen, so the log follows the
  // selection.
  const log = useRead(isChosen ? userId : null, () => loadPerformanceLog(userId), {
    onFailure: tellLoadFailure,
  });
  // The toolbar button passes no fields and takes the draft as newPerformanceDraft makes it; the
  // tabs can pass some to start from.
  const write = (part?: Partial<PerformanceDraft>) => setDraft(newPerformanceDraft(part));

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        hasTabs
        icon={<BookOpen aria-hidden="true" />}
        color="#15803d"
        title="Reporte de Desempeño"
        subtitle="Seguimiento integral"
      >
        <div className={styles.choice}>
          <select
            aria-label="Colaborador"
            value={userId}
            onChange={({ target }) => setUserId(target.value)}
          >
            <option value="">Seleccionar colaborador</option>
            {adminUsers.map(({ id, username, roleId }) => (
              <option key={id} value={id}>{`${username} (${roleId})`}</option>
            ))}
          </select>
          {isChosen && (
            <button type="button" className="btn small primary" onClick={() => write()}>
              <Plus aria-hidden="true" /> Nueva Observación
            </button>
          )}
        </div>
      </ScreenHeader>
      {isChosen ? (
        <PerformanceTabs log={log} onWrite={write} />
      ) : (
        <EmptyState
          list={null}
          icon={<UserRound aria-hidden="true" />}
          message="Selecciona un colaborador"
          hint="Elige un usuario de la lista para ver su reporte de desempeño y bitácora."
        />
      )}
      {draft && (
        <PerformanceEntryDialog
          firstDraft={draft}
          people={{
            userId,
            adminId: currentUser.id,
            adminName: currentUser.username || currentUser.id,
          }}
          onSaved={log.retry}
          onClose={() => setDraft(null)}
        />
      )}
    </div>
  );
}
