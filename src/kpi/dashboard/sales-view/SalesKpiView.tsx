import type { Cliente } from '@/clients/record/cliente';
import { getPeriodRange } from '@/core/calendar/periods';
import { formatDay } from '@/core/formatting/dateFormats';
import { formatCOP } from '@/core/formatting/money';
import { formatCount } from '@/core/formatting/numberFormats';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { AdminUser } from '@/core/users/adminUsers';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { cycleConfigOn } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { Incentivo } from '@/kpi/dashboard/payroll/incentivo';
import type { RemuneracionRule } from '@/kpi/dashboard/payroll/remuneracionRule';
import { SalesCards } from '@/kpi/dashboard/sales-view/SalesCards';
import { salesBetween, workingDaysFrom } from '@/kpi/dashboard/sales-view/salesFigures';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';
import type { Pedido } from '@/orders/record/orderRecord';
import type { Producto } from '@/products/record/producto';
import type { VisitaCliente } from '@/routes/services/visitRecords';
import { ScreenHeader } from '@/shell/controls/ScreenHeader';
import { useRead } from '@/shell/controls/useRead';
import { ViewIcon } from '@/shell/controls/ViewIcon';
import { useWorkingDate } from '@/shell/data/useWorkingDate';
import styles from './SalesKpiView.module.css';

export interface SalesKpiViewProps {
  /** All orders, cancelled ones included. */
  pedidos: readonly Pedido[];
  visitas: readonly VisitaCliente[];
  /** False while older orders and visits are still loading. */
  historicalDataReady: boolean;
  clientes: readonly Cliente[];
  adminUsers: readonly AdminUser[];
  remuneracionRules: readonly RemuneracionRule[];
  catalogo: readonly Producto[];
  kpis: readonly SysKpiDefinition[];
  achievements: readonly Incentivo[];
}

const WAITING = '...';

function salesOfThisMonth(orders: readonly Pedido[], signal: AbortSignal) {
  const { start, end } = getPeriodRange('MONTH');
  return runInSlices(salesBetween(orders, start, end), signal);
}

/** Screen VENTAS_LIST: the month in three figures, and the indicators of sales. */
export function SalesKpiView(props: SalesKpiViewProps) {
  const { pedidos, kpis, remuneracionRules, historicalDataReady } = props;
  const { has } = usePermissions();
  const day = useWorkingDate();
  const cycle = cycleConfigOn(day, kpis);
  const scope: CardScope = {
    context: 'GLOBAL',
    viewScope: 'GLOBAL',
    cycle,
    remuneracionRules,
    day,
  };
  const { data: month } = useRead(
    historicalDataReady ? day : null,
    (signal) => salesOfThisMonth(pedidos, signal),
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
