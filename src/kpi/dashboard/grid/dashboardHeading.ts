/*
 * Works out a dashboard's title, subtitle and icon from the same inputs. Each function is a chain
 * of checks in which the first match wins, so their order decides whenever several inputs apply.
 */
import type { ScreenId } from '@/controls/navigation/screenIds';
import {
  DASHBOARD_VIEWS,
  type KpiDashboardContext,
  type KpiDashboardView,
  type KpiFilterMode,
  type KpiViewScope,
} from '@/kpi/dashboard/grid/dashboardViews';

export interface HeadingInputs {
  context: KpiDashboardContext;
  filterMode?: KpiFilterMode;
  /** "GLOBAL" on a dashboard without the view switch. */
  view: KpiDashboardView;
  viewScope: KpiViewScope;
  /** Of the client or provider. */
  contextName?: string;
  username?: string;
}

function viewTitle(view: KpiDashboardView): string {
  const { title, name } = DASHBOARD_VIEWS[view];
  return title ?? name;
}

export function dashboardTitle(input: HeadingInputs): string {
  const { context, filterMode, contextName } = input;
  // These two filters outrank the context: a client's dashboard filtered to "CHARTS" gets the
  // charts title.
  if (filterMode === 'CHARTS' || filterMode === 'INICIO') return viewTitle(filterMode);
  if (context === 'CLIENT') return 'Cliente KPI';
  if (context === 'PROVIDER')
    return contextName ? `Proveedor · ${contextName}` : viewTitle(context);
  // The personal scope outranks the chosen view here, so "PERSONAL" with view "VENTAS" still takes
  // the title of "vendedor".
  return viewTitle(input.viewScope === 'PERSONAL' ? 'vendedor' : input.view);
}

export function dashboardSubtitle(input: HeadingInputs): string {
  if (input.filterMode === 'CHARTS') return 'Visualización y análisis de métricas';
  if (input.context === 'CLIENT') return `Ficha: ${input.contextName || 'Cliente'}`;
  return input.viewScope === 'PERSONAL' ? `Usuario: ${input.username || 'Yo'}` : 'Toda la compañía';
}

/** The screen whose icon the header takes; null for a client, which has the shop. */
export function dashboardIcon(input: HeadingInputs): ScreenId | 'HOME' | null {
  const { context, filterMode, view, viewScope } = input;
  // The icon asks for the view before the scope, unlike the title: "PERSONAL" with view "VENTAS"
  // gives "VENTAS_LIST", and "PERSONAL" with "GLOBAL" reaches the last line and gives "USUARIOS".
  if (filterMode === 'CHARTS' || view === 'CHARTS') return 'KPI_CHARTS';
  if (context === 'CLIENT' || view === 'CLIENT') return null;
  if (context === 'PROVIDER' || view === 'PROVIDER') return 'GASTOS_GENERALES';
  if (view === 'VENTAS') return 'VENTAS_LIST';
  if (view === 'INICIO') return 'HOME';
  return view === 'vendedor' || viewScope === 'PERSONAL' ? 'USUARIOS' : 'KPI_VIEW';
}
