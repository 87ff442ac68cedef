import { BookOpen, Briefcase, CalendarCheck, LayoutDashboard, Plus } from 'lucide-react';
import { useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { TabMenu } from '@/controls/TabMenu';
import { alertAndLog } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { firstFilledText } from '@/core/text/trimmedText';
import { ACTIVITIES, type CrmCollection, OPPORTUNITIES } from '@/supervision/crm/crmCollections';
import type { DesempenoLog, PerformanceDraft } from '../performanceLogRecord';
import { CrmRecordCard } from './CrmRecordCard';
import { formatEntryMoment } from './entryLooks';
import styles from './Performance.module.css';
import { PerformanceEntryCard } from './PerformanceEntryCard';
import { PerformanceFigures } from './PerformanceFigures';
import { loadCrmRecords } from './performanceLog';
import { type ListRead, LOAD_FAILED, ReadList } from './ReadList';

export interface PerformanceTabsProps {
  /** All entries about the chosen collaborator. */
  log: ListRead<DesempenoLog>;
  onWrite(draft: Partial<PerformanceDraft>): void;
}

const TABS = [
  { id: 'RESUMEN', label: 'Resumen General', icon: <LayoutDashboard aria-hidden="true" /> },
  { id: 'BITACORA', label: 'Bitácora del Ser', icon: <BookOpen aria-hidden="true" /> },
  { id: 'ACTIVIDADES', label: 'Actividades CRM', icon: <CalendarCheck aria-hidden="true" /> },
  { id: 'OPORTUNIDADES', label: 'Oportunidades', icon: <Briefcase aria-hidden="true" /> },
] as const;

const ACTIVITY_TABS = [
  { id: 'CLIENTE', label: 'Con Clientes (CRM)' },
  { id: 'EMPRESA', label: 'Internas / Empresa' },
] as const;

type TabId = (typeof TABS)[number]['id'];

export const tellLoadFailure = alertAndLog(LOAD_FAILED, 'Error fetching user data:');

/** The CRM's lists are long and the same for everybody: each is read once, when its tab is first opened. */
const useCrmRecords = <T,>(source: CrmCollection<T>, isWanted: boolean) =>
  useRead(isWanted ? source.name : null, () => loadCrmRecords(source), {
    onFailure: tellLoadFailure,
  });

const titleOf = (record: { titulo: string; nombre?: unknown }) =>
  firstFilledText(record.titulo, record.nombre, 'Sin título');

export function PerformanceTabs({ log, onWrite }: PerformanceTabsProps) {
  const [tab, setTab] = useState<TabId>('RESUMEN');
  const [opened, setOpened] = useState<Partial<Record<TabId, boolean>>>({});
  const [activityTab, setActivityTab] = useState<'CLIENTE' | 'EMPRESA'>('CLIENTE');
  const activities = useCrmRecords(ACTIVITIES, opened.ACTIVIDADES === true);
  const opportunities = useCrmRecords(OPPORTUNITIES, opened.OPORTUNIDADES === true);
  const remarks = log.data?.filter(({ type }) => type !== 'ACTIVIDAD_INTERNA');
  const internal = log.data?.filter(({ type }) => type === 'ACTIVIDAD_INTERNA');
  const open = (id: TabId) => {
    setTab(id);
    setOpened({ ...opened, [id]: true });
  };
  const entryCard = (entry: DesempenoLog) => <PerformanceEntryCard entry={entry} />;
  const figures = remarks ? <PerformanceFigures entries={remarks} /> : <LoadingRows />;

  return (
    <div className="layout-section">
      <TabMenu className={styles.tabs} tabs={TABS} active={tab} onSelect={open} />
      {tab === 'RESUMEN' &&
        (log.failure ? <LoadFailure message={LOAD_FAILED} onRetry={log.retry} /> : figures)}
      {tab === 'BITACORA' && (
        <>
          <h2 className="card-title on-ground">Historial de Seguimiento</h2>
          <ReadList
            read={{ ...log, data: remarks }}
            whenEmpty="No hay registros en la bitácora aún."
          >
            {entryCard}
          </ReadList>
        </>
      )}
      {tab === 'ACTIVIDADES' && (
        <TabMenu
          className={styles.tabs}
          label="Actividades"
          tabs={ACTIVITY_TABS}
          active={activityTab}
          onSelect={(id) => setActivityTab(id)}
        />
      )}
      {tab === 'ACTIVIDADES' && activityTab === 'CLIENTE' && (
        <ReadList read={activities} whenEmpty="No se encontraron actividades de CRM recientes.">
          {(activity) => (
            <CrmRecordCard
              title={titleOf(activity)}
              text={activity.descripcion}
              noteLabel="Nota"
              onNote={() =>
                onWrite({
                  type: 'SEGUIMIENTO',
                  relatedActivityId: activity.id,
                  relatedTitle: titleOf(activity),
                })
              }
            >
              {formatEntryMoment(activity.fecha)} • {activity.tipo}
            </CrmRecordCard>
          )}
        </ReadList>
      )}
      {tab === 'ACTIVIDADES' && activityTab === 'EMPRESA' && (
        <>
          <button
            type="button"
            className={`btn small secondary ${styles.add}`}
            onClick={() => onWrite({ type: 'ACTIVIDAD_INTERNA', internalCategory: 'INVENTARIO' })}
          >
            <Plus aria-hidden="true" /> Registrar Actividad
          </button>
          <ReadList
            read={{ ...log, data: internal }}
            whenEmpty="No hay actividades internas registradas."
          >
            {entryCard}
          </ReadList>
        </>
      )}
      {tab === 'OPORTUNIDADES' && (
        <>
          <h2 className="card-title on-ground">Oportunidades en Pipeline</h2>
          <ReadList read={opportunities} whenEmpty="No se encontraron oportunidades recientes.">
            {(deal) => (
              <CrmRecordCard
                title={titleOf(deal)}
                text={`Cliente: ${deal.cliente_nombre}`}
                noteLabel="Agregar Nota"
                onNote={() =>
                  onWrite({
                    type: 'SEGUIMIENTO',
                    relatedOpportunityId: deal.id,
                    relatedTitle: titleOf(deal),
                  })
                }
              >
                Etapa: <b>{deal.etapa}</b> • Valor: ${formatDeviceCount(deal.valor)}
              </CrmRecordCard>
            )}
          </ReadList>
        </>
      )}
    </div>
  );
}
