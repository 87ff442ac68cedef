/*
 * Measures the merchandisers' work: visits, audit scores, documented visits, visits that led to a
 * sale and coverage of the route. The rules start from the shared visit lists, and the two that
 * concern clients turn those visits into a set of client codes and look the clients up in it.
 * Which visits go in differs: the audit score takes merchandiser visits whether made or not, while
 * the route takes made visits of every kind.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { isAdminRole } from '@/core/users/roleCategories';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { countVisitsWithSale } from '@/kpi/engine/metrics/operations/interactions';
import {
  type MetricRule,
  type MetricTable,
  sizeOf,
} from '@/kpi/engine/metrics/operations/metricTable';
import type { OperationsWorkingSets } from '@/kpi/engine/metrics/operations/workingSets';
import { percentShare, ratio } from '@/kpi/engine/metrics/ratios';
import { isMerchandiserVisit } from '@/kpi/engine/metrics/recordReaders';
import {
  countSliced,
  filterSliced,
  forEachSliced,
  rememberSliced,
  type Sliced,
  sumSliced,
} from '@/kpi/engine/metrics/slicedMetric';

/**
 * Codes are compared exactly as written, so "c-1 " does not stand for "C-1". Visits without a code
 * are skipped.
 */
const visitedCodes = rememberSliced(function* (
  visits: readonly VisitaCliente[],
): Sliced<ReadonlySet<string>> {
  const codes = new Set<string>();
  yield* forEachSliced(visits, ({ clienteCodigo }) => clienteCodigo && codes.add(clienteCodigo));
  return codes;
});

/** Over the clients on the merchandisers' list, visited yet or not, that have been audited; each once. */
function* averageAuditScore(sets: OperationsWorkingSets): Sliced<number> {
  // Taken from the period's visits and not from the made ones, so that a visit still planned
  // brings its client in.
  const visits = yield* filterSliced(yield* sets.periodVisits(), isMerchandiserVisit);
  const visited = yield* visitedCodes(visits);
  // Filtering the clients rather than the visits is what counts each client once. A score of 0 is
  // a real score and lowers the average; only a missing one is left out.
  const audited = yield* filterSliced(
    sets.clients,
    ({ codigo, last_audit_score }) => visited.has(codigo) && last_audit_score != null,
  );
  const scores = yield* sumSliced(audited, (client) => toFiniteNumber(client.last_audit_score));
  return ratio(scores, audited.length);
}

/** A field user's own clients; all of them for the office. */
function* clientsToVisit(
  clients: readonly Cliente[],
  user: KpiContext['userContext'],
): Sliced<readonly Cliente[]> {
  // A missing user is treated like the office and gets the whole list.
  if (!user || isAdminRole(user.roleId)) return clients;
  // The seller may be recorded by id or by username, the route only by id. Empty fields are ruled
  // out first, so they can't match an empty id.
  return yield* filterSliced(
    clients,
    ({ vendedor, ruta }) =>
      (vendedor && (vendedor === user.id || vendedor === user.username)) ||
      (ruta && ruta === user.id),
  );
}

/** With a photo, a report of more than a few words, or one that speaks of a photo. */
function isDocumented({ imageUrl, comentarioRegistro }: VisitaCliente): boolean {
  const report = String(comentarioRegistro ?? '');
  return Boolean(imageUrl) || report.length > 10 || /foto/i.test(report);
}

const visitCount: MetricRule = (sets) => sizeOf(sets.merchandiserVisits());

export const MERCHANDISING_METRICS: MetricTable = {
  op_visita_mercaderista: visitCount,
  mer_total_visitas: visitCount,
  mer_tienda_perfecta: averageAuditScore,
  mer_disponibilidad_anaquel: averageAuditScore,
  *mer_efectividad_visita(sets) {
    const visits = yield* sets.merchandiserVisits();
    return percentShare(yield* countVisitsWithSale(visits, sets), visits.length);
  },
  *mer_fotos_tomadas(sets) {
    return yield* countSliced(yield* sets.merchandiserVisits(), isDocumented);
  },
  *mer_cumplimiento_ruta(sets, { userContext }) {
    const clients = yield* clientsToVisit(sets.clients, userContext);
    // Not limited to merchandisers: a seller's no-sale visit covers the client as well.
    const visited = yield* visitedCodes(yield* sets.madeVisits());
    return percentShare(
      yield* countSliced(clients, ({ codigo }) => visited.has(codigo)),
      clients.length,
    );
  },
};
