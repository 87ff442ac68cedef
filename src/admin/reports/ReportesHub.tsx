import { type ReactNode, Suspense } from 'react';
import {
  REPORT_CARDS,
  REPORT_VIEW_PERMISSIONS,
  type ReportCard,
  type ReportViewId,
} from '@/admin/reports/reportCards';
import { reportScreens } from '@/admin/reports/reportScreens';
import { useFieldReports } from '@/admin/reports/useFieldReports';
import { type ReportNavigation, useReportNavigation } from '@/admin/reports/useReportNavigation';
import { AccessDenied } from '@/controls/AccessDenied';
import { LoadingRows } from '@/controls/LoadingRows';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import { ViewIcon } from '@/controls/ViewIcon';
import { isSuperAdminRole, roleIdHasAnyPermission } from '@/core/permissions/permissionPolicy';
import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios, SavePriceLists } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { Rol } from '@/core/records/rol';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { Oferta } from '@/offers/record/oferta';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import styles from './ReportesHub.module.css';

export interface ReportesHubProps {
  onBack(): void;
  /** The company's tax id. */
  nit: string;
  /** With `items` set to `lineas`. */
  allFacturasCompra: FacturaCompra[];
  onViewFacturaCompra(invoice: FacturaCompra): void;
  onEditFacturaCompra(invoice: FacturaCompra): void;
  onDeleteFacturaCompra(invoiceId: string): void;
  allPedidos: Pedido[];
  catalogo: Producto[];
  adminUsers: AdminUser[];
  roles: Rol[];
  allVisitas: VisitaCliente[];
  currentUser: AdminUser;
  clientes: Cliente[];
  ofertas: Oferta[];
  onNavigate(view: ScreenId): void;
  kpis: SysKpiDefinition[];
  setCatalogo: SetCatalogo;
  listasDePrecios: ListaPrecios[];
  setListasDePrecios: SavePriceLists;
}

const isReport = (view: string): view is ReportViewId => Object.hasOwn(reportScreens, view);

/** The screen "REPORTES": a grid of report cards, and the report that was opened. */
export function ReportesHub(props: ReportesHubProps) {
  const { currentUser, roles, onBack, onNavigate } = props;
  const roleId = currentUser.roleId.trim();
  // A view that the table doesn't know is for full access alone.
  const canOpen = (view: string) =>
    isSuperAdminRole(roleId, roles) ||
    roleIdHasAnyPermission(roleId, REPORT_VIEW_PERMISSIONS[view] ?? [], roles);
  const navigation = useReportNavigation({ canOpen, onBack, onNavigate });
  const { view, reportsBack } = navigation;
  const fieldReports = useFieldReports(view);

  const cards = REPORT_CARDS.filter((card) => canOpen(card.view));
  // The hub without a single report is refused like one of them.
  if (view === 'DASHBOARD' && cards.length > 0) {
    return <ReportGrid cards={cards} navigation={navigation} />;
  }
  if (!canOpen(view)) {
    return (
      <AccessDenied
        compact
        title="Acceso restringido"
        message="No tienes permisos para acceder a este submódulo de Auditoría."
        onBack={reportsBack}
      />
    );
  }
  if (!isReport(view)) {
    return (
      <SectionPlaceholderCard viewName={view.replace('_', ' ')}>
        <p className="muted">(Vista de Reporte no definida)</p>
      </SectionPlaceholderCard>
    );
  }
  const name = REPORT_CARDS.find((card) => card.view === view)?.label ?? view.replaceAll('_', ' ');
  return (
    <SectionErrorBoundary key={view} name={name}>
      <Suspense fallback={<LoadingRows />}>
        {reportScreens[view]({ hub: props, currentUser, navigation, ...fieldReports })}
      </Suspense>
    </SectionErrorBoundary>
  );
}

interface ReportGridProps {
  cards: readonly ReportCard[];
  navigation: ReportNavigation;
}

function ReportGrid({ cards, navigation }: ReportGridProps): ReactNode {
  const { openReportView, openInventoryHealth } = navigation;
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="REPORTES" size={20} />}
        color="#059669"
        title="Auditoría"
        subtitle="Gestión y operación del módulo"
      />
      <div className={styles.grid}>
        {cards.map(({ view, label, desc, icon: Icon, color, bgColor }) => (
          <button
            key={view}
            className={styles.card}
            type="button"
            onClick={() =>
              view === 'SALUD_INVENTARIO' ? openInventoryHealth('MATRIX') : openReportView(view)
            }
          >
            <span className={styles.icon} style={{ '--tint': bgColor }}>
              <Icon size={30} color={color} />
            </span>
            <span>
              <strong>{label}</strong>
              <small>{desc}</small>
            </span>
          </button>
        ))}
      </div>
    </div>
  );
}
