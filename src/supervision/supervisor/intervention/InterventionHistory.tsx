/*
 * Shows saved interventions as cards, one page at a time. The list arrives as a prop: null gives
 * loading rows, an empty list gives a message, and otherwise the current page's rows are drawn.
 * The cards read back the fields that toInterventionFields fills, with fallbacks for records that
 * lack a priority or comments.
 */
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import { Pager } from '@/controls/Pager';
import { usePages } from '@/controls/usePages';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { toneOfColor } from '@/supervision/reports/tones';
import styles from '../controls/supervisorControls.module.css';
import { TitledTexts } from '../controls/TitledTexts';
import { ToneBadge } from '../controls/ToneBadge';
import { dayStateTone } from '../dayStates';
import { interventionTypeLabel } from '../interventionTypes';
import { priorityColor } from '../priorityLevels';
import { formatSupervisorDate } from '../supervisorDates';

const PAGE_SIZE = 20;
/**
 * One shared array, so that usePages gets the same reference on each render while the list is
 * null; a literal [] in the call would be a new array each time.
 */
const NONE: never[] = [];

export function InterventionHistory({ interventions }: { interventions: ResumenDiario[] | null }) {
  // Stands before the returns below because a hook has to run on every render, also while there is
  // no list yet.
  const pages = usePages(interventions ?? NONE, PAGE_SIZE);
  if (!interventions) return <LoadingRows />;
  if (interventions.length === 0)
    return <EmptyState list={null} message="Aún no hay intervenciones guardadas." />;
  // A record without a priority reads MEDIA, and priorityColor falls back to MEDIA's colour as
  // well, so text and tone agree. The pager appears only above PAGE_SIZE: 20 records show none, 21
  // do.
  return (
    <div className="layout-stack-md">
      {pages.rows.map((record) => (
        <article key={record.id} className="card card-content layout-stack-md">
          <div className={styles.headline}>
            <strong>{formatSupervisorDate(record.fecha)}</strong>
            <ToneBadge tone={toneOfColor(priorityColor(record.supervisionPrioridad))}>
              {record.supervisionPrioridad || 'MEDIA'}
            </ToneBadge>
            {record.estadoAnimo && (
              <ToneBadge tone={dayStateTone(record.estadoAnimo)}>{record.estadoAnimo}</ToneBadge>
            )}
          </div>
          <div className={styles.chips}>
            <ToneBadge>{interventionTypeLabel(record.supervisionTipoIntervencion)}</ToneBadge>
            {record.supervisionColaboradorNombre && (
              <ToneBadge>{record.supervisionColaboradorNombre}</ToneBadge>
            )}
            {record.supervisionClienteNombre && (
              <ToneBadge>{record.supervisionClienteNombre}</ToneBadge>
            )}
          </div>
          <TitledTexts texts={[['Hallazgo clave', record.supervisionHallazgoClave]]} />
          <p className={styles.written}>{record.comentarios || 'Sin observaciones registradas.'}</p>
          <TitledTexts
            texts={[
              ['Bloqueos / seguimiento', record.obstaculos],
              ['Acción correctiva', record.supervisionAccionCorrectiva],
              ['Compromiso', record.supervisionCompromisoClave],
              [
                'Seguimiento programado: ',
                formatSupervisorDate(record.supervisionFechaSeguimiento ?? ''),
              ],
              ['Resultado esperado', record.supervisionResultadoEsperado],
              ['Resultado observado', record.supervisionResultadoObservado],
            ]}
          />
        </article>
      ))}
      {pages.total > PAGE_SIZE && (
        <Pager
          {...pages}
          onPage={(page) => {
            // This handler comes after the spread and so replaces the onPage held in pages; it has
            // to call that one itself to turn the page.
            pages.onPage(page);
            window.scrollTo(0, 0);
          }}
        />
      )}
    </div>
  );
}
