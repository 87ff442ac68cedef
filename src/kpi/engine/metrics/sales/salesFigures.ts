import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { projectToPeriodEnd } from '@/core/calendar/periods';
import { isValidOrderStatus } from '@/kpi/engine/metrics/goalArithmetic';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { ratio } from '@/kpi/engine/metrics/ratios';
import { bonusesWon } from '@/kpi/engine/metrics/sales/bonusesWon';
import { commissionRateFor } from '@/kpi/engine/metrics/sales/commissionRate';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import type { SalesPreparation, SalesRules } from '@/kpi/engine/metrics/sales/salesPreparation';
import { sumSliced } from '@/kpi/engine/metrics/slicedMetric';

const periodSales = (sales: SalesPreparation) => sales.sales();

const assignedQuota = ({ quota }: SalesPreparation) => quota;

const commissionOn = (amount: number, { goal, tiers, defaultRate }: SalesPreparation) =>
  amount * commissionRateFor(amount, goal, tiers, defaultRate);

/** Sales, goals and pay, in pesos. The two "meta" cards get their sales here; the card works out their goal. */
export const SALES_FIGURES: SalesRules<number> = {
  ventas_totales: periodSales,
  meta_mensual: periodSales,
  ven_meta_asignada: assignedQuota,
  meta_asignada: assignedQuota,
  inc_bonos_ganados: bonusesWon,

  *meta_diaria({ scopeOrders }) {
    const today = todayLocalISODate();
    const orders = yield* ordersInPeriod(scopeOrders, today, today, 'fechaPedido');
    return yield* sumSliced(orders, (order) =>
      isValidOrderStatus(order.estado || order.status) ? plainTotal(order) : 0,
    );
  },

  *ven_brecha_meta(sales) {
    return Math.max(0, sales.goal - (yield* sales.sales()));
  },

  *ven_comisiones(sales) {
    return commissionOn(yield* sales.sales(), sales);
  },

  *ven_sueldo_actual(sales) {
    return sales.baseSalary + commissionOn(yield* sales.sales(), sales) + sales.fixedBonus;
  },

  /** At the pace so far, and at least the goal. */
  *ven_sueldo_proyectado(sales) {
    const projected = projectToPeriodEnd(yield* sales.sales(), sales.start, sales.goalEnd);
    const expected = sales.goal > 0 ? Math.max(projected, sales.goal) : projected;
    return sales.baseSalary + commissionOn(expected, sales) + sales.fixedBonus + sales.moneyBonuses;
  },

  *fin_ticket_promedio(sales) {
    return ratio(yield* sales.sales(), (yield* sales.scope()).valid.length);
  },
};
