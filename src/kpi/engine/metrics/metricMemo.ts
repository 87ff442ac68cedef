import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { KpiContext, MetricResult } from '@/kpi/engine/metrics/kpiContext';

const MAX_ENTRIES = 4000;
const MAX_CHARACTERS = 30_000_000;

/** Told apart by identity, so that a key costs the same whatever the lists hold. */
const RECORD_FIELDS = [
  'peds',
  'globalPeds',
  'visits',
  'globalVisits',
  'manifiestos',
  'auditorias',
  'gastos',
  'catalogo',
  'clientes',
  'zonasDistribucion',
  'adminUsers',
  'achievements',
  'remuneracionRules',
  'allComentarios',
  'clientData',
  'cliente',
  'currentClient',
  'userContext',
] as const satisfies (keyof KpiContext)[];

const VALUE_FIELDS = [
  'startDate',
  'endDate',
  'targetValue',
  'workingDays',
  'includeSaturdays',
  'excludedDates',
  'forcedContextId',
  'forcedContextType',
  'forcedContextName',
  'providerName',
  'providerId',
  'clientSegment',
  'clientChannel',
  'clientLocation',
  'kpiPeriod',
  'kpiCustomStartDate',
  'kpiCustomEndDate',
  'challengeUseManualDates',
  'challengeSelectedDates',
] as const satisfies (keyof KpiContext)[];

const identities = new WeakMap<object, number>();
let lastIdentity = 0;

function identityOf(value: unknown): number {
  if (typeof value !== 'object' || value === null) return 0;
  if (!identities.has(value)) identities.set(value, ++lastIdentity);
  return identities.get(value) ?? 0;
}

/** The same for two contexts made of the same lists and values, on the same day. */
export function memoKeyOf(metricKey: string, context: KpiContext): string {
  return JSON.stringify([
    metricKey,
    RECORD_FIELDS.map((field) => identityOf(context[field])),
    VALUE_FIELDS.map((field) => context[field] ?? ''),
    todayLocalISODate(),
  ]);
}

export interface MemoEntry {
  result: MetricResult;
  /** Makes the points of a series open its own sale lines again. */
  registerAgain?(): void;
}

/** Oldest first; reading an entry doesn't move it. */
const memo = new Map<string, MemoEntry>();
let characters = 0;

const lengthOf = ({ result }: MemoEntry) => (typeof result === 'string' ? result.length : 0);

export function recallMetric(memoKey: string): MetricResult | undefined {
  const entry = memo.get(memoKey);
  entry?.registerAgain?.();
  return entry?.result;
}

function forget(memoKey: string): void {
  const entry = memo.get(memoKey);
  if (entry) characters -= lengthOf(entry);
  memo.delete(memoKey);
}

/** The newest entry always stays, however long its text. */
export function rememberMetric(memoKey: string, entry: MemoEntry): void {
  forget(memoKey);
  memo.set(memoKey, entry);
  characters += lengthOf(entry);
  for (const oldest of memo.keys()) {
    if (oldest === memoKey || (memo.size <= MAX_ENTRIES && characters <= MAX_CHARACTERS)) return;
    forget(oldest);
  }
}
