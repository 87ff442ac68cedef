/*
 * Turns the current view into what is seen on the page. The builder for the view makes props from
 * the context, the registry's `draw` turns them into an element, and the layout shell goes around
 * it. Two cards stand in when that isn't possible: one for a selected client that isn't in the
 * list, which is checked first, and one for a view that is unknown or lacks its data.
 */
import type { ReactNode } from 'react';
import { ContactKindChooser } from '@/admin/dashboard/ContactKindChooser';
import type { DashboardContext } from '@/admin/dashboard/dashboardContext';
import { screenPropsBuilders } from '@/admin/dashboard/screenPropsBuilders';
import { AdminLayoutShell } from '@/admin/layout/AdminLayoutShell';
import { adminMenuItems } from '@/admin/registry/adminMenu';
import { screenHeaderInfo } from '@/admin/registry/screenHeaders';
import { adminScreens, type ScreenProps } from '@/admin/registry/screenRegistry';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { CloseViewButton } from '@/controls/CloseViewButton';
import type { KnownScreenId, ScreenId } from '@/controls/navigation/screenIds';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';

/** These have no header of the dashboard once they show something; the others go by the table of headers. */
const HEADERLESS_SCREENS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'DASHBOARD',
  'CLIENTE_KPI',
  'PROVEEDOR_KPI',
  'CLIENTE_KARDEX',
]);

/** Title of the card for a selected client that isn't in the list. */
const MISSING_CLIENT_TITLES: Readonly<Partial<Record<ScreenId, string>>> = {
  CLIENTE_KPI: 'Error',
  CLIENTE_COMENTARIOS: 'Comentarios',
  CLIENTE_VISITAS_LIST: 'Visitas',
};

/**
 * These are wrapped in the page container's class; the others get a plain div.
 */
const SCREENS_IN_PAGE: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'CLIENTES_CREATE',
  'CLIENTES_EDIT',
  'CLIENTES_VIEW',
  'CLIENTES_VIEW_ONLY',
  'CLIENTE_VISITAS_LIST',
]);

/**
 * Their close button returns to the screen that opened them, where one is remembered.
 */
const CLOSABLE_SCREENS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'CLIENTE_KPI',
  'CLIENTE_FACTURAS',
]);

/**
 * Looks at own keys alone, so a name inherited from Object.prototype doesn't pass for a screen. It
 * also narrows the type, which drawScreen needs to pair the builder with the component.
 */
const isKnown = (screen: ScreenId): screen is KnownScreenId => Object.hasOwn(adminScreens, screen);

/** The screen's component with its props; null while it lacks the client, supplier or invoice that it shows. */
function drawScreen<Id extends KnownScreenId>(id: Id, dashboard: DashboardContext): ReactNode {
  const { draw } = adminScreens[id];
  const props: ScreenProps[Id] | null = screenPropsBuilders[id](dashboard);
  // Null skips the drawing. An empty object, as for DATA_ENTRY, is truthy and is drawn.
  return props && draw(props);
}

/** A client's form keeps what is typed, whatever else changes about that client. */
function instanceKey({ adminView, selectedClientId }: DashboardContext['props']): string {
  // Going from CLIENTES_VIEW to CLIENTES_EDIT with C-001 keeps the key "client C-001"; choosing
  // C-002 changes it and mounts a new form. For other screens the key is the view, so a change of
  // client alone doesn't remount them. The error boundary inside is reset along with the key.
  const isClientForm = ['CLIENTES_EDIT', 'CLIENTES_VIEW', 'CLIENTES_VIEW_ONLY'].includes(adminView);
  return isClientForm ? `client ${selectedClientId}` : adminView;
}

const screenName = (screen: ScreenId) =>
  adminMenuItems.find(({ view }) => view === screen)?.label ?? screenHeaderInfo(screen).title;

/** The current screen with its props, inside the layout shell. */
export function ViewRouter({ dashboard }: { dashboard: DashboardContext }) {
  const { adminView, selectedClientId, selected } = dashboard.props;
  const awaitsClients = useIsAwaited('clients');
  const screen = isKnown(adminView) ? drawScreen(adminView, dashboard) : null;
  // Falsy in three cases: nothing selected, the client found, or a view without a title in the
  // table. CLIENTE_FACTURAS is of the last kind and is drawn even without its client.
  const missingClient = selectedClientId && !selected && MISSING_CLIENT_TITLES[adminView];

  // While the list of clients is still awaited the client may yet turn up, so the card says that
  // it is loading and not that it wasn't found.
  if (missingClient) {
    return (
      <AdminLayoutShell dashboard={dashboard} showUnifiedHeader={false}>
        <SectionPlaceholderCard viewName={missingClient}>
          <p className="muted">{awaitsClients ? 'Cargando...' : 'Cliente no encontrado.'}</p>
        </SectionPlaceholderCard>
      </AdminLayoutShell>
    );
  }
  // Replacing by a string changes the first underscore alone: CLIENTE_SEGUIMIENTO_PROFUNDO becomes
  // "CLIENTE SEGUIMIENTO_PROFUNDO".
  if (!screen) {
    return (
      <AdminLayoutShell dashboard={dashboard}>
        <SectionPlaceholderCard viewName={adminView.replace('_', ' ')} />
      </AdminLayoutShell>
    );
  }
  return (
    <AdminLayoutShell
      dashboard={dashboard}
      showUnifiedHeader={HEADERLESS_SCREENS.has(adminView) ? false : undefined}
      hideDesktopRail={adminView === 'DASHBOARD'}
    >
      <div
        key={instanceKey(dashboard.props)}
        className={SCREENS_IN_PAGE.has(adminView) ? 'global-view-container' : undefined}
      >
        <SectionErrorBoundary name={screenName(adminView)}>{screen}</SectionErrorBoundary>
      </div>
      {CLOSABLE_SCREENS.has(adminView) && (
        <CloseViewButton onClose={dashboard.navigation.closeToReturnView} />
      )}
      {adminView === 'CLIENTES_LIST' && (
        <ContactKindChooser
          open={dashboard.newContact.isAsking}
          onClose={dashboard.newContact.cancel}
          onChoose={dashboard.newContact.choose}
        />
      )}
    </AdminLayoutShell>
  );
}
