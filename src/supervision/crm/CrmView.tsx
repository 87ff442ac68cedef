/*
 * Assembles the CRM screen: it gathers the data through `useCrmData`, puts the result into the
 * context and shows the chosen tab under the header. Tab, scope mode, task summary and toolbar
 * slot are held here because the header, the dashboard and the task manager share them. The task
 * manager reports its summary upwards, which feeds the header's count and the dashboard. The
 * header reports the toolbar slot, which goes down to the task manager.
 */
import { type ComponentType, lazy, Suspense, useState } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { isSupervisorRole } from '@/core/users/roleCategories';
import type { Usuario } from '@/core/users/userRecords';
import type { Oferta } from '@/offers/record/oferta';
import { CrmDashboard } from '@/supervision/crm/CrmDashboard';
import { CrmHeader } from '@/supervision/crm/CrmHeader';
import type { ScopeMode } from '@/supervision/crm/crmScope';
import { CrmScreenContext } from '@/supervision/crm/crmScreenContext';
import { QuotesTab } from '@/supervision/crm/QuotesTab';
import { useCrmData } from '@/supervision/crm/useCrmData';
import { type CrmTab, useCrmTab } from '@/supervision/crm/useCrmTab';
import { CrmTaskManager } from '@/supervision/tasks/CrmTaskManager';
import type { CrmTaskSummary } from '@/supervision/tasks/taskSummary';

/** Each of the five hosts lacks some of these. */
export interface CrmViewProps {
  clientes?: Cliente[];
  pedidos?: Pedido[];
  /** A live list; while it is empty the screen loads the offers itself. */
  ofertas?: Oferta[];
  catalogo?: Producto[];
  currentActorId?: string;
  currentActorName?: string;
  /**
   * Decides whether the scope mode takes part at all; see the call of `useCrmData`.
   */
  currentActorRole?: string;
  /** Drawn inside a host, without a page frame of its own. */
  embedded?: boolean;
  /** Shows only records of the scope below, unless the user may see every client. */
  restrictToScope?: boolean;
  /** Client codes. */
  scopeClientIds?: string[];
  scopeUserIds?: string[];
  /** When absent the screen loads the users itself. */
  users?: Usuario[];
}

/**
 * React's `lazy` wants a module with a default export, while the tabs are named exports, so the
 * component is wrapped. Call this at module level only: made during a render, it would give a new
 * component each time, and the tab would lose its state.
 */
const fetched = (load: () => Promise<ComponentType>) =>
  lazy(async () => ({ default: await load() }));

/** The tabs that take all they need from `useCrmScreen`. */
const TAB_VIEWS: Partial<Record<CrmTab, ComponentType>> = {
  PIPELINE: fetched(
    async () => (await import('@/supervision/crm/pipeline/PipelineTab')).PipelineTab,
  ),
  OPORTUNIDADES: fetched(
    async () => (await import('@/supervision/crm/pipeline/OpportunitiesTab')).OpportunitiesTab,
  ),
  ACTIVIDADES: fetched(
    async () => (await import('@/supervision/crm/activities/ActivitiesTab')).ActivitiesTab,
  ),
  PLAN_ACCION: fetched(
    async () => (await import('@/supervision/crm/action-plans/ActionPlansTab')).ActionPlansTab,
  ),
  COTIZACIONES: QuotesTab,
};

export function CrmView(props: CrmViewProps) {
  const [tab, chooseTab] = useCrmTab();
  const [mode, setMode] = useState<ScopeMode>('MINE');
  // Null until the task manager reports, and it stays null for a user without 'tareas:ver', for
  // whom the manager is not mounted. The header then gets 0 alerts.
  const [taskSummary, setTaskSummary] = useState<CrmTaskSummary | null>(null);
  // State and not a ref, because the task manager must be rendered again once the slot appears or
  // goes.
  const [toolbarSlot, setToolbarSlot] = useState<HTMLElement | null>(null);
  // The mode is kept for everybody but handed on only for a supervisor role; others pass null.
  const screen = useCrmData(props, isSupervisorRole(props.currentActorRole) ? mode : null);
  const { has, actor, users, clientes } = screen.write;
  // Undefined for DASHBOARD and TAREAS, which need props of their own and are drawn separately
  // below.
  const TabView = TAB_VIEWS[tab];

  // The boundary's key is the tab, so choosing another one mounts it afresh and clears a caught
  // error. The task manager stands outside it and stays mounted on every tab; that way its summary
  // can reach the dashboard before the tasks tab was ever opened.
  return (
    <CrmScreenContext value={screen}>
      <div className={props.embedded ? 'layout-page' : 'layout-page global-view-container'}>
        <CrmHeader
          tab={tab}
          taskAlerts={taskSummary?.alerts ?? 0}
          onChooseTab={chooseTab}
          onChooseMode={setMode}
          onToolbarSlot={setToolbarSlot}
        />
        <SectionErrorBoundary key={tab} name="CRM">
          {tab === 'DASHBOARD' && (
            <CrmDashboard
              tasksTitle={props.restrictToScope ? 'Mis Tareas' : 'Tareas de la Empresa'}
              tasks={taskSummary}
              onOpenTasks={() => chooseTab('TAREAS')}
            />
          )}
          <Suspense fallback={<LoadingRows />}>{TabView && <TabView />}</Suspense>
        </SectionErrorBoundary>
        {has('tareas:ver') && (
          <CrmTaskManager
            active={tab === 'TAREAS'}
            users={users}
            clients={clientes}
            opportunities={screen.opportunities}
            actor={actor}
            restrictToAssigned={screen.isRestricted}
            canManage={has('tareas:crear')}
            canEdit={has('tareas:editar')}
            canDelete={has('tareas:eliminar')}
            canApprove={has('tareas:aprobar')}
            toolbarSlot={toolbarSlot}
            onSummaryChange={setTaskSummary}
          />
        )}
      </div>
    </CrmScreenContext>
  );
}
