import { stripAccents } from '@/core/text/foldText';

/** Effect of a state change on the stock: "ADD" gives goods back, "SUBTRACT" takes them. The server applies it. */
export type InventoryTransition = 'ADD' | 'SUBTRACT' | 'NONE';

/** State names as `normalizeOrderState` gives them, whose orders hold goods out of the stock. */
export const STOCK_HOLDING_STATES: ReadonlySet<string> = new Set([
  'FACTURADO',
  'EN RUTA',
  'ENTREGADO',
  'ENVIADO',
  'EN TRANSITO',
]);

/** Normalised state names whose orders hold no goods. Other states, like RECHAZADO, stand in neither set. */
export const NON_STOCK_STATES: ReadonlySet<string> = new Set([
  'ANULADO',
  'PENDIENTE',
  'REVISION',
  'EN ESPERA',
]);

/** Comparison form of a state name: trimmed, upper case, without accents, "_" and runs of blanks as one blank. */
export function normalizeOrderState(state: string | null | undefined): string {
  return stripAccents(String(state ?? ''))
    .toUpperCase()
    .replace(/[\s_]+/g, ' ')
    .trim();
}

const ROAD_STATES: ReadonlySet<string> = new Set(['EN RUTA', 'EN TRANSITO', 'DESPACHADO']);

export const isOnTheRoad = (state: string | undefined): boolean =>
  ROAD_STATES.has(normalizeOrderState(state));

export function getInventoryTransition(
  from: string | undefined,
  to: string | undefined,
): InventoryTransition {
  const before = normalizeOrderState(from);
  const after = normalizeOrderState(to);
  if (STOCK_HOLDING_STATES.has(after) && NON_STOCK_STATES.has(before)) return 'SUBTRACT';
  if (NON_STOCK_STATES.has(after) && STOCK_HOLDING_STATES.has(before)) return 'ADD';
  return 'NONE';
}
