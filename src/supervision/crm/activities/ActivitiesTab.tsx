import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { useMinuteClock } from '@/controls/useMinuteClock';
import { showErrorAlert } from '@/core/messages/alertService';
import type { CrmActividad } from '@/core/records/crmRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { ActivityFormDialog } from '@/supervision/crm/activities/ActivityFormDialog';
import { ActivityRow } from '@/supervision/crm/activities/ActivityRow';
import { type Completion, CompletionDialog } from '@/supervision/crm/activities/CompletionDialog';
import { completeActivity } from '@/supervision/crm/activityService';
import { CardWindow } from '@/supervision/crm/controls/CardWindow';
import { CreateButton } from '@/supervision/crm/controls/CreateButton';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { NothingVisible } from '@/supervision/crm/controls/NothingVisible';
import { useOpened } from '@/supervision/crm/controls/useOpened';
import { isActivityOverdue } from '@/supervision/crm/crmDashboardStats';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { sortEarliestFirst } from '@/supervision/crm/sortEarliestFirst';
import { isActivityPending } from '@/supervision/crm/visitStates';
import styles from './activities.module.css';

/** Only inside `CrmView`. */
export function ActivitiesTab() {
  const { write, activities, loading } = useCrmScreen();
  const now = useMinuteClock();
  const editor = useOpened<CrmActividad | null>();
  const photo = useOpened<string>();
  // The dialog closes before its write ends. One that failed waits with its text behind the one that is open by then.
  const [completions, setCompletions] = useState<Completion[]>([]);
  const [completion] = completions;
  const askFor = (next: Completion) => setCompletions((last) => [...last, next]);
  const closeCompletion = () =>
    setCompletions((last) => last.filter((entry) => entry !== completion));
  const complete = (typed: Completion) => {
    closeCompletion();
    completeActivity(write, typed.activity, typed.resultado).catch((error) => {
      console.error(error);
      askFor(typed);
      showErrorAlert('No fue posible completar la actividad.');
    });
  };
  const listed = sortEarliestFirst(activities, ({ fecha }) => readTimestampMillis(fecha));

  return (
    <div className="layout-section">
      {write.has('crm:actividades_crear') && (
        <CreateButton label="Crear actividad" onClick={() => editor.open(null)} />
      )}
      {listed.length === 0 && <NothingVisible what="actividades" isLoading={loading.activities} />}
      <CardWindow records={listed} height={100} isWanted={isActivityPending}>
        {(activity) => (
          <ActivityRow
            activity={activity}
            isOverdue={isActivityOverdue(activity, now)}
            onEdit={editor.open}
            onComplete={() => askFor({ activity, resultado: '' })}
            onShowPhoto={photo.open}
          />
        )}
      </CardWindow>
      <p className={cards.hint}>
        Programa una llamada, reunión, visita u otra acción relacionada con un cliente.
      </p>
      {editor.shown && <ActivityFormDialog stored={editor.shown.subject} onClose={editor.close} />}
      {completion && (
        <CompletionDialog
          key={completion.activity.id}
          opened={completion}
          onSave={complete}
          onClose={closeCompletion}
        />
      )}
      <Modal open={photo.shown !== null} title="Evidencia" maxWidth="90vw" onClose={photo.close}>
        <img className={styles.photo} src={photo.shown?.subject} alt="Evidencia Ampliada" />
      </Modal>
    </div>
  );
}
