import { isKpiFlagSet } from '@/kpi/dashboard/definitions/kpiFlags';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';

/** Definitions with the same key would show the same figure twice. */
function figureKey(definition: SysKpiDefinition): string {
  return [
    String(definition.fieldKey ?? '').toLowerCase(),
    String(definition.targetRole || 'ALL').toUpperCase(),
    String(definition.period || 'MONTH').toUpperCase(),
    definition.customStartDate ?? '',
    definition.customEndDate ?? '',
    String(definition.label ?? '')
      .trim()
      .toLowerCase(),
  ].join('|');
}

/** The indicators marked for the home, in order, each figure once. Selecting again changes nothing. */
export function selectInicioKpis(
  definitions: readonly SysKpiDefinition[] | null | undefined,
): SysKpiDefinition[] {
  const byFigure = new Map<string, SysKpiDefinition>();
  const marked = (definitions ?? []).filter(({ showInInicio }) => isKpiFlagSet(showInInicio));
  for (const definition of marked.sort((a, b) => (a.order ?? 0) - (b.order ?? 0))) {
    const key = figureKey(definition);
    if (!byFigure.has(key)) byFigure.set(key, definition);
  }
  return [...byFigure.values()];
}

const isSales = ({ active, fieldKey, context, period }: SysKpiDefinition) =>
  active !== false &&
  String(fieldKey ?? '').toLowerCase() === 'ventas_totales' &&
  String(context || 'GLOBAL').toUpperCase() === 'GLOBAL' &&
  String(period || 'MONTH').toUpperCase() !== 'ALL_TIME';

const isAssignedGoal = ({ fieldKey }: SysKpiDefinition) =>
  ['meta_asignada', 'meta_mensual'].includes(String(fieldKey ?? '').toLowerCase());

/** The month's sales goal in pesos; 0 when no indicator of the home has one. */
export function findMonthGoal(definitions: readonly SysKpiDefinition[]): number {
  const goals = definitions.filter(({ targetValue }) => Number(targetValue) > 0);
  return Number((goals.find(isSales) ?? goals.find(isAssignedGoal))?.targetValue ?? 0);
}
