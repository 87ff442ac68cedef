import { useIsAwaited } from '@/controls/app/awaitedLists';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useRead } from '@/controls/useRead';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { ViewIcon } from '@/controls/ViewIcon';
import { monthAround } from '@/core/calendar/periods';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { formatCount } from '@/core/formatting/numberFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { cycleConfigOn } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { SalesCards } from '@/kpi/dashboard/sales-view/SalesCards';
import { salesBetween, workingDaysFrom } from '@/kpi/dashboard/sales-view/salesFigures';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';
import styles from './SalesKpiView.module.css';

export interface SalesKpiViewProps {
  /** All orders, cancelled ones included. */
  pedidos: readonly Pedido[];
  visitas: readonly VisitaCliente[];
  clientes: readonly Cliente[];
  adminUsers: readonly AdminUser[];
  remuneracionRules: readonly RemuneracionRule[];
  catalogo: readonly Producto[];
  kpis: readonly SysKpiDefinition[];
  achievements: readonly Incentivo[];
}

const WAITING = '...';

function salesOfMonth(orders: readonly Pedido[], day: string, signal: AbortSignal) {
  const { start, end } = monthAround(day);
  return runInSlices(salesBetween(orders, start, end), signal);
}

/** Screen VENTAS_LIST: the month in three figures, and the indicators of sales. */
export function SalesKpiView(props: SalesKpiViewProps) {
  const { pedidos, kpis, remuneracionRules } = props;
  const { has } = usePermissions();
  const day = useWorkingDate();
  const awaitsOrders = useIsAwaited('orders');
  const cycle = cycleConfigOn(day, kpis);
  const scope: CardScope = {
    context: 'GLOBAL',
    viewScope: 'GLOBAL',
    cycle,
    remuneracionRules,
    day,
  };
  const { data: month } = useRead(
    awaitsOrders ? null : day,
    (signal) => salesOfMonth(pedidos, day, signal),
    {
      refreshOn: [pedidos],
    },
  );

  return (
    <div className={`layout-page ${styles.page}`}>
      <ScreenHeader
        icon={<ViewIcon name="VENTAS_LIST" size={20} />}
        color="#16A34A"
        title="Ventas"
        subtitle="Análisis y seguimiento de ventas"
        hasTabs
      >
        <dl className={`figures ${styles.figures}`} aria-busy={!month}>
          <div>
            <dt>
              Ventas de{' '}
              {formatDay(day, { month: 'long' }).replace(/^./, (first) => first.toUpperCase())}
            </dt>
            <dd>{month ? formatCOP(month.total) : WAITING}</dd>
          </div>
          <div>
            <dt>Facturas</dt>
            <dd>{month ? formatCount(month.invoices) : WAITING}</dd>
          </div>
          <div>
            <dt>Días Restantes</dt>
            <dd>{workingDaysFrom(day, cycle)}</dd>
          </div>
        </dl>
      </ScreenHeader>
      {has('ventas:ver_detalle') && <SalesCards host={props} scope={scope} />}
    </div>
  );
}
