/*
 * Narrows the trail by search text, group of origins and direction, and works out the counts and
 * origin choices shown with it. Search and origin are applied first, the counts are taken from
 * that result, and the direction comes last. The choices of origin start from the whole trail
 * instead, so a search does not take any away.
 */
import { readOnce } from '@/core/functions/readOnce';
import { stripAccents } from '@/core/text/foldText';
import { createRowSearch } from '@/intelligence/audit-log/auditValues';
import type {
  MovementView,
  MovimientoInventario,
} from '@/intelligence/audit-log/movements/movementRecords';
import { spacedWords } from '@/intelligence/audit-log/movements/movementTexts';

export const ALL_ORIGINS = 'TODOS';

const PURCHASES = ['COMPRA', 'EDICION COMPRA', 'ANULACION COMPRA', 'COMPRA REV'];
const SALES = ['VENTA', 'FACTURA VENTA', 'FACTURA PEDIDOS'];

/** Group under which an origin is filtered. */
const movementOriginGroup = readOnce((origen: string) => {
  // The lists above hold words with spaces and without accents, so the origin is brought to that
  // form first. "VENTA" and "FACTURA PEDIDOS" both give "VENTAS"; an origin in neither list is a
  // group of its own.
  const words = spacedWords(stripAccents(origen));
  if (PURCHASES.includes(words)) return 'FACTURA COMPRA';
  return SALES.includes(words) ? 'VENTAS' : words;
});

export interface MovementFilter {
  searchTerm: string;
  view: MovementView;
  /** A group of origins, or `ALL_ORIGINS`. */
  origin: string;
}

export interface FilteredMovements {
  rows: MovimientoInventario[];
  /** Counted before the direction is chosen. */
  counts: Record<MovementView, number>;
  /** The groups that the period has in this direction, and the chosen one. */
  originOptions: string[];
}

const inView = (rows: MovimientoInventario[], view: MovementView) =>
  view === 'TODOS'
    ? rows
    : rows.filter(({ direccion }) => direccion === (view === 'INGRESOS' ? 'INGRESO' : 'SALIDA'));

function originOptions(trail: MovimientoInventario[], { view, origin }: MovementFilter): string[] {
  const groups = new Set(inView(trail, view).map(({ origen }) => movementOriginGroup(origen)));
  if (view === 'INGRESOS') groups.delete('VENTAS');
  const sorted = [...groups].filter(Boolean).sort((a, b) => a.localeCompare(b, 'es'));
  // The chosen group stays on offer even when this direction has none of it; otherwise its tab
  // would vanish while it still filters the rows.
  return origin === ALL_ORIGINS || groups.has(origin) ? sorted : [origin, ...sorted];
}

const searchMovements = createRowSearch<MovimientoInventario>([
  'origen',
  'tipo',
  'sku',
  'producto',
  'presentacion',
  'direccion',
  'usuario',
  'detalle',
  'referencia',
]);

export function filterMovements(
  trail: MovimientoInventario[],
  filter: MovementFilter,
): FilteredMovements {
  const { searchTerm, view, origin } = filter;
  const found = searchMovements(trail, searchTerm).filter(
    ({ origen }) => origin === ALL_ORIGINS || movementOriginGroup(origen) === origin,
  );
  // Whatever is not an inflow counts as an outflow: 10 found with 4 inflows give 6.
  const inflows = inView(found, 'INGRESOS').length;
  return {
    rows: inView(found, view),
    counts: { INGRESOS: inflows, SALIDAS: found.length - inflows, TODOS: found.length },
    originOptions: originOptions(trail, filter),
  };
}
