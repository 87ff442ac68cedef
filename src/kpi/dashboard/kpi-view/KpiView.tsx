/*
 * Draws the KPI screen: a header with the tab buttons and, below it, the content of one tab.
 * `useTabSwitch` keeps the highlighted tab apart from the shown one, so the old content stays
 * until the next has loaded. The content is a function that is called on each render with this
 * screen's props and `select`, which lets a tab open another.
 */
import { Banknote, ChartNoAxesColumn, LayoutGrid, RefreshCw, Zap } from 'lucide-react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  type DrawTab,
  drawGlobalTab,
  KPI_TABS,
  type KpiTabId,
} from '@/kpi/dashboard/kpi-view/kpiTabs';
import { useTabSwitch } from '@/kpi/dashboard/kpi-view/useTabSwitch';

export interface KpiViewProps {
  allPedidos: Pedido[];
  allVisitas: VisitaCliente[];
  kpis: SysKpiDefinition[];
  /**
   * Leaves this screen for another; moving between the tabs goes through `select` instead.
   */
  onNavigate(screen: ScreenId): void;
  clientes: Cliente[];
  adminUsers: AdminUser[];
  catalogo: Producto[];
  allFacturasCompra: FacturaCompra[];
}

/** The clients' kardex has none: it is reached from that of the products. */
const BUTTONS: readonly Tab<KpiTabId>[] = [
  { id: 'GLOBAL', label: 'KPI Global', icon: <ChartNoAxesColumn aria-hidden="true" /> },
  { id: 'PRODUCT_KARDEX', label: 'KARDEX', icon: <RefreshCw aria-hidden="true" /> },
  { id: 'ALERTA', label: 'ALERTA', icon: <Zap aria-hidden="true" /> },
  { id: 'MATRIZ', label: 'Matriz', icon: <LayoutGrid aria-hidden="true" /> },
  { id: 'ESTRATEGIA', label: 'Estrategia', icon: <Banknote aria-hidden="true" /> },
];

/** Screen KPI_VIEW: the dashboard, kardex, stock alerts, matrix and strategy as tabs. */
export function KpiView(props: KpiViewProps) {
  // The first tab comes with its content, so nothing has to load before the first render. While
  // CLIENT_KARDEX is selected, no button matches.
  const { shown, selected, select } = useTabSwitch<KpiTabId, DrawTab>(
    { id: 'GLOBAL', content: drawGlobalTab },
    KPI_TABS,
  );
  // The key below makes React mount the content afresh when the shown tab changes. ALERTA and
  // MATRIZ draw the same component, which would otherwise keep its state from one to the other.
  return (
    <div className="layout-page">
      <ScreenHeader
        icon={<ViewIcon name="KPI_VIEW" size={20} />}
        color="#4F46E5"
        title="KPI"
        subtitle="Indicadores y desempeño comercial"
        hasTabs
      >
        <TabMenu tabs={BUTTONS} active={selected} onSelect={select} />
      </ScreenHeader>
      <div key={shown.id} className="fade-in-up">
        {shown.content({ ...props, select })}
      </div>
    </div>
  );
}
