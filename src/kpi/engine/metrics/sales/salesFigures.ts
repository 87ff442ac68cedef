/*
 * Gives the sales, goal and pay figures of the indicators, each as a rule that takes a
 * `SalesPreparation`. Most read its sales, quota or goal directly. The pay figures go through
 * `pay`, which applies one formula either to the preparation itself or to each paid person in
 * turn, and adds up the results.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { projectToPeriodEnd } from '@/core/calendar/periods';
import type { AdminUser } from '@/core/users/adminUsers';
import { isValidOrderStatus } from '@/kpi/engine/metrics/goalArithmetic';
import { ordersInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { ratio } from '@/kpi/engine/metrics/ratios';
import { bonusesWon } from '@/kpi/engine/metrics/sales/bonusesWon';
import { commissionRateFor } from '@/kpi/engine/metrics/sales/commissionRate';
import { plainTotal } from '@/kpi/engine/metrics/sales/orderFigures';
import {
  prepareSales,
  type SalesPreparation,
  type SalesRules,
} from '@/kpi/engine/metrics/sales/salesPreparation';
import { salesByIdAndName, soldBy } from '@/kpi/engine/metrics/sales/salesSums';
import { type Sliced, sumSliced } from '@/kpi/engine/metrics/slicedMetric';

const periodSales = (sales: SalesPreparation) => sales.sales();

/**
 * A missing `activo` counts as active; just an explicit `false` excludes the user.
 */
const isPaid = ({ baseSalary, salesCommissionRate, activo }: AdminUser) =>
  activo !== false && (baseSalary > 0 || salesCommissionRate > 0);

const assignedQuota = ({ quota }: SalesPreparation) => quota;

/**
 * The rate reached applies to the whole amount, not to the part above the tier. With a goal of
 * 10,000,000 and a 5 % tier from 100 %, sales of 12,000,000 give 600,000.
 */
const commissionOn = (amount: number, { goal, tiers, defaultRate }: SalesPreparation) =>
  amount * commissionRateFor(amount, goal, tiers, defaultRate);

/** One person's pay; for the whole company that of all who have a pay rule, each by their own. */
const pay = (payFor: (sold: number, sales: SalesPreparation) => number) =>
  function* (sales: SalesPreparation): Sliced<number> {
    // With a user selected, or nobody with a pay rule, the formula runs once on the given
    // preparation.
    const people = sales.userId ? [] : sales.users.filter(isPaid);
    if (!people.length) return payFor(yield* sales.sales(), sales);
    // Summed once for everybody; each person's share is then looked up by id and name instead of
    // reading the orders again.
    const sold = yield* salesByIdAndName((yield* sales.scope()).valid);
    let sum = 0;
    for (const user of people) {
      // Prepared anew with this person as the user, so that goal, tiers, salary and bonuses are
      // theirs and not the company's.
      const own = yield* prepareSales(sales.key, { ...sales.context, userContext: user });
      sum += payFor(soldBy({ id: user.id, name: user.username }, sold), own);
    }
    return sum;
  };

/** Sales, goals and pay, in pesos. The two "meta" cards get their sales here; the card works out their goal. */
export const SALES_FIGURES: SalesRules<number> = {
  ventas_totales: periodSales,
  meta_mensual: periodSales,
  ven_meta_asignada: assignedQuota,
  meta_asignada: assignedQuota,
  inc_bonos_ganados: bonusesWon,

  // Goes by today and by `fechaPedido`, whatever period is selected.
  *meta_diaria({ scopeOrders }) {
    const today = todayLocalISODate();
    const orders = yield* ordersInPeriod(scopeOrders, today, today, 'fechaPedido');
    return yield* sumSliced(orders, (order) =>
      isValidOrderStatus(order.estado || order.status) ? plainTotal(order) : 0,
    );
  },

  // Stays at 0 once sales pass the goal.
  *ven_brecha_meta(sales) {
    return Math.max(0, sales.goal - (yield* sales.sales()));
  },

  ven_comisiones: pay(commissionOn),

  ven_sueldo_actual: pay(
    (sold, sales) => sales.baseSalary + commissionOn(sold, sales) + sales.fixedBonus,
  ),

  /** At the pace so far, and at least the goal. */
  ven_sueldo_proyectado: pay((sold, sales) => {
    const projected = projectToPeriodEnd(sold, sales.start, sales.goalEnd, todayLocalISODate());
    // With 9,000,000 projected and a goal of 10,000,000, commission is worked out on 10,000,000.
    // Without a goal the projection stands alone.
    const expected = sales.goal > 0 ? Math.max(projected, sales.goal) : projected;
    return sales.baseSalary + commissionOn(expected, sales) + sales.fixedBonus + sales.moneyBonuses;
  }),

  *fin_ticket_promedio(sales) {
    return ratio(yield* sales.sales(), (yield* sales.scope()).valid.length);
  },
};
