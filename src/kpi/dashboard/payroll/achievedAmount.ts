import { readCalendarDate } from '@/core/calendar/calendarDates';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Incentivo } from '@/core/records/incentivo';
import { wasDeliveredBy } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { userIdsOf } from '@/core/rules/orderSeller';
import type { AdminUser } from '@/core/users/adminUsers';
import {
  APPROVED_SALE_STATES,
  isCollaboratorOrder,
  saleAmount,
} from '@/kpi/dashboard/payroll/collaboratorOrders';
import {
  countSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';
import { rememberByText } from '@/kpi/engine/metrics/statusCode';

export interface FieldRecords {
  orders: readonly Pedido[];
  visits: readonly VisitaCliente[];
  users: readonly AdminUser[];
}

/** What is measured, of whom and when. Without both dates, all days count. */
export type Measure = Pick<Incentivo, 'metricType' | 'assignedUserId' | 'startDate' | 'endDate'>;

const DELIVERED_STATES = new Set(['ENTREGADO', 'FACTURADO', 'COMPLETADO']);
const upperCase = rememberByText((state) => state.toUpperCase());

const ORDER_METRICS = new Map<
  string,
  {
    states: ReadonlySet<string>;
    worth(order: Pedido): number;
    /** Whose an order is besides its seller's. */
    isAlsoOf?(order: Pedido, userId: string): boolean;
  }
>([
  ['SALES_VOLUME', { states: APPROVED_SALE_STATES, worth: saleAmount }],
  ['ORDER_COUNT', { states: APPROVED_SALE_STATES, worth: () => 1 }],
  ['DELIVERIES_COMPLETED', { states: DELIVERED_STATES, worth: () => 1, isAlsoOf: wasDeliveredBy }],
]);

function isWithin(
  { fecha, createdAt }: Pedido | VisitaCliente,
  start: string,
  end: string,
): boolean {
  if (!start || !end) return true;
  const date = fecha || createdAt;
  const day = readCalendarDate(
    typeof date === 'string' && date.includes('T') ? new Date(date) : date,
  );
  return start <= day && day <= end;
}

const orderSums = rememberForList((users: readonly AdminUser[]) => {
  const userIds = userIdsOf(users);
  return rememberSliced(function* (
    orders: readonly Pedido[],
    metricType: string,
    userId: string,
    start: string,
    end: string,
  ) {
    const metric = ORDER_METRICS.get(metricType);
    if (!metric) return 0;
    const user = users.find(({ id }) => id === userId);
    return yield* sumSliced(orders, (order) => {
      const counts =
        metric.states.has(upperCase(order.estado)) &&
        isWithin(order, start, end) &&
        (userId === 'ALL' ||
          isCollaboratorOrder(order, userId, user, userIds) ||
          metric.isAlsoOf?.(order, userId));
      return counts ? metric.worth(order) : 0;
    });
  });
});

const finishedVisits = rememberSliced(
  (visits: readonly VisitaCliente[], userId: string, start: string, end: string) =>
    countSliced(
      visits,
      (visit) =>
        visit.estado === 'Finalizada' &&
        (userId === 'ALL' ||
          visit.usuario === userId ||
          (visit.mercaderistaId || visit.usuarioId) === userId) &&
        isWithin(visit, start, end),
    ),
);

/** Pesos for sales, a count for orders, deliveries and visits; 0 for what isn't measured. Remembered by the lists. */
export function achievedAmount(
  measure: Measure,
  { orders, visits, users }: FieldRecords,
): Sliced<number> {
  const { metricType = '', assignedUserId, startDate, endDate } = measure;
  return metricType === 'VISITS_COUNT'
    ? finishedVisits(visits, assignedUserId, startDate, endDate)
    : orderSums(users)(orders, metricType, assignedUserId, startDate, endDate);
}
