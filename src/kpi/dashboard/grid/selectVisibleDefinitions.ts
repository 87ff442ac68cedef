/*
 * Picks the definitions that a dashboard shows and sorts them. A definition must pass two checks:
 * its flag for the current view is set, and viewer, device and role allow it. Both work on the
 * same input object, and nothing is kept between calls.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  DASHBOARD_VIEWS,
  type KpiDashboardContext,
  type KpiDashboardView,
  type KpiEditOrder,
  type KpiFilterMode,
  type KpiViewScope,
} from '@/kpi/dashboard/grid/dashboardViews';

export interface VisibleDefinitionInputs {
  kpis: readonly SysKpiDefinition[];
  /** Administrators can arrange this dashboard. */
  editable: boolean;
  context: KpiDashboardContext;
  /** `filterMode`, else the view chosen on the dashboard. */
  effectiveFilter: KpiDashboardView;
  filterMode?: KpiFilterMode;
  scope: KpiViewScope;
  editing: boolean;
  editOrder: KpiEditOrder;
  currentUserId?: string;
  isPhone: boolean;
  acceptProvidedKpis: boolean;
}

const isPersonal = ({ context, scope }: VisibleDefinitionInputs) =>
  context === 'USER' && scope === 'PERSONAL';

function viewOf(input: VisibleDefinitionInputs): KpiDashboardView {
  const { context, filterMode, editable, effectiveFilter } = input;
  // The chosen view counts only for those who can arrange or with a fixed `filterMode`; otherwise
  // the context decides.
  if (editable || filterMode) return effectiveFilter;
  if (context !== 'USER') return context;
  return isPersonal(input) ? 'vendedor' : 'GLOBAL';
}

function isInView(kpi: SysKpiDefinition, input: VisibleDefinitionInputs): boolean {
  if (input.acceptProvidedKpis || isKpiFlagSet(kpi[DASHBOARD_VIEWS[viewOf(input)].flag]))
    return true;
  // Everybody sees their own effectiveness when the company watches it.
  return (
    isPersonal(input) && kpi.fieldKey === 'op_tasa_efectividad' && isKpiFlagSet(kpi.showInDashboard)
  );
}

function isForViewer(kpi: SysKpiDefinition, input: VisibleDefinitionInputs): boolean {
  const { editing, currentUserId = '' } = input;
  const { specificUserIds: users = [], hideOnMobile, hideOnDesktop, targetRole } = kpi;
  // This returns before the device and role checks. Whoever arranges therefore sees an indicator
  // reserved for somebody else even on a device where it is hidden.
  if (!editing && users.length && !users.includes(currentUserId)) return input.editable;
  // No administrator would see these on any device, and so nobody could ever change or delete them.
  if (editing && ((hideOnMobile && hideOnDesktop) || targetRole === 'VENDEDOR')) return true;
  if (!input.acceptProvidedKpis && (input.isPhone ? hideOnMobile : hideOnDesktop)) return false;
  // A user's dashboard leaves out what is for ADMIN, the other contexts what is for VENDEDOR.
  return targetRole !== (input.context === 'USER' ? 'ADMIN' : 'VENDEDOR');
}

/** In the order shown. */
export function selectVisibleDefinitions(input: VisibleDefinitionInputs): SysKpiDefinition[] {
  const inPhoneOrder = input.editing ? input.editOrder === 'mobile' : input.isPhone;
  // A `mobileOrder` of 0 is kept, since `??` passes over null and undefined alone. With order 5
  // and mobileOrder -1 the position is -1 on a phone and 5 at a desk.
  const positionOf = ({ order, mobileOrder }: SysKpiDefinition) =>
    toFiniteNumber(inPhoneOrder ? (mobileOrder ?? order) : order, toFiniteNumber(order));
  // `filter` makes a new array, so sorting leaves the caller's list as it was; equal positions
  // keep their order there.
  return input.kpis
    .filter((kpi) => isInView(kpi, input) && isForViewer(kpi, input))
    .sort((a, b) => positionOf(a) - positionOf(b));
}
