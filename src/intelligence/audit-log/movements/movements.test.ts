/*
 * Checks the movement trail from stored records to what a reader sees. Most tests build records
 * with `moved`, run them through `mergeMovements` by way of `trailOf`, and compare direction,
 * units and running stock. The trail is walked back from a present stock of 100 on 17 June 2025,
 * so many expected numbers follow from that figure and not from the stored counts. The detail
 * texts are tested on their own, and the last test feeds one trail to both the filter and the
 * timeline.
 */
import { expect, test } from 'vitest';
import { normalizePurchaseInvoice } from '@/core/history/historicalRecords';
import { aProduct } from '@/testing/sampleRecords';
import { buildAuditCatalogMaps } from '../auditCatalog';
import { readManualChange } from '../storedAuditRecords';
import { filterMovements } from './movementFilters';
import { movementOriginBadge, signedUnits } from './movementLabels';
import { type MovementMergeInput, mergeMovements } from './movementMerge';
import type { StoredMovement } from './movementRecords';
import { formatMovementDetail } from './movementTexts';
import { getMovementTimelineForRow } from './movementTimelines';

/**
 * Months count from 0, so 5 is June, the month of the default period.
 */
const on = (day: number) => new Date(2025, 5, day, 10);

/** As the order callables write it; a sale unless told otherwise. */
const moved = (day: number, before: number, after: number, fields = {}): StoredMovement => ({
  id: `m-${day}`,
  movementKey: `key-${day}`,
  createdAt: on(day),
  origen: 'VENTA',
  tipo: 'SALIDA_FACTURA',
  tipoCambio: 'STOCK',
  sku: 'SHA-400',
  cantidad: Math.abs(after - before),
  valorAnterior: before,
  valorNuevo: after,
  referencia: 'FV-20',
  detalle: 'Venta · Factura: FV-20',
  ...fields,
});

/**
 * Its own counts, 0 and 40, differ from the running stock on purpose: the expected rows show that
 * only the 40 units are taken from it.
 */
const bought = moved(10, 0, 40, {
  origen: 'COMPRA',
  tipo: 'INGRESO',
  pedidoId: 'FC-77',
  referencia: 'FC-77',
  detalle: 'Ingreso por factura compra FC-77',
});

const invoice = (cantidad: number, fields = {}) =>
  normalizePurchaseInvoice({
    id: 'FC-77',
    fechaCreacion: '2025-06-10',
    lineas: [{ sku: 'sha-400', cantidad }],
    ...fields,
  });

/**
 * The default period reaches past `today`, so the present stock can serve as the starting point. A
 * case replaces whole fields, such as the period, through `given`.
 */
const trailOf = (given: Partial<MovementMergeInput>) =>
  mergeMovements(
    {
      manualChanges: [],
      storedMovements: [],
      invoices: [],
      maps: buildAuditCatalogMaps([aProduct({ sku: 'SHA-400', stock_disponible: 100 })]),
      period: { start: '2025-06-01', end: '2025-06-30' },
      today: '2025-06-17',
      users: [],
      ...given,
    },
    new AbortController().signal,
  );

const edit = { origen: 'EDICION_FACTURA', tipo: 'INGRESO' };
/**
 * A count by hand on the 12th, from 10 to 4; only the kind of change varies.
 */
const change = (tipoCambio: string) =>
  readManualChange({ sku: 'SHA-400', tipoCambio, valorAnterior: 10, valorNuevo: 4, fecha: on(12) });

// Each expected text is "units: before > after", newest first. In the first case the sale of the
// 12th ends at 100 and began at 110, so the purchase of 40 ran from 70 to 110; the invoice, edited
// to 45, adds no second row. In the re-send case the unlisted 3 units are taken off first: 100 - 3
// = 97, and 97 - 40 = 57.
test.each<[string, Partial<MovementMergeInput>, string[]]>([
  [
    'a purchase moves the stock once, also after its invoice was edited',
    { storedMovements: [moved(12, 110, 100), bought, moved(5, 75, 70)], invoices: [invoice(45)] },
    ['-10: 110 > 100', '+40: 70 > 110', '-5: 75 > 70'],
  ],
  [
    'a past period does not start from the present stock',
    {
      storedMovements: [bought, moved(5, 75, 70)],
      period: { start: '2025-06-01', end: '2025-06-11' },
    },
    ['+40: - > -', '-5: 75 > 70'],
  ],
  ['an invoice without movements', { invoices: [invoice(40)] }, ['+40: 60 > 100']],
  ['goods that never came', { invoices: [invoice(40, { mercanciaRecibida: false })] }, []],
  [
    'two equal edits are two movements',
    { storedMovements: [moved(14, 102, 104, edit), moved(13, 100, 102, edit)] },
    ['+2: 102 > 104', '+2: 100 > 102'],
  ],
  [
    'one sale told by two writers is one',
    { storedMovements: [moved(14, 75, 70), moved(13, 75, 70, { origen: 'FACTURA_VENTA' })] },
    ['-5: 75 > 70'],
  ],
  [
    'a re-send is not listed, but moves the stock',
    { storedMovements: [moved(12, 0, 3, { origen: 'REENVIO' }), bought] },
    ['+40: 57 > 97'],
  ],
  [
    'a count by hand is believed, and the switch of validation is no movement',
    { manualChanges: [change('VALIDA_STOCK'), change('STOCK')], storedMovements: [bought] },
    ['-6: 10 > 4', '+40: -30 > 10'],
  ],
])('%s', async (_, given, expected) => {
  // A dash stands for a stock that is not known, as in the period that ended before today.
  expect(
    (await trailOf(given)).map(
      (row) => `${signedUnits(row)}: ${row.stockAntes ?? '-'} > ${row.stockDespues ?? '-'}`,
    ),
  ).toEqual(expected);
});

test.each([
  ['DEVOLUCION', 'INGRESO_FACTURA', 'Devolución'],
  ['CAMBIO_ESTADO_PEDIDO', 'INGRESO', 'Cambio Estado Pedido'],
  ['GESTION_NOVEDAD_ANULACION', 'INGRESO', 'Gestión Automática'],
  ['GESTION_NOVEDAD_PARCIAL', 'SALIDA', 'Gestión Automática'],
  ['ELIMINACION_PEDIDO', 'BORRADO_TOTAL', 'Elim. Pedido'],
])('Goods back through %s as %s are an inflow "%s"', async (origen, tipo, badge) => {
  // The stock rises from 70 to 75 in each case, so the direction has to come from the counts: the
  // types SALIDA and BORRADO_TOTAL would not tell an inflow.
  const trail = await trailOf({ storedMovements: [moved(5, 70, 75, { origen, tipo })] });
  expect(trail.map((row) => [row.direccion, movementOriginBadge(row.origen).text])).toEqual([
    ['INGRESO', badge],
  ]);
});

test.each([
  ['Cambio de estado · Factura: FV-20', 'FV-20', 'Cambio de estado (FV-20)'],
  ['cambio de estado en_ruta->anulado (FV-2)', '', 'Cambio de estado EN RUTA -> ANULADO (FV-2)'],
  ['Ajuste | Estado: facturado', 'FV_2', 'Cambio de estado -> FACTURADO (FV_2)'],
  ['Ajuste | Estado: facturado', '', 'Cambio de estado -> FACTURADO'],
])('"%s" of "%s" reads "%s", also the second time', (detalle, referencia, shown) => {
  const movement = { origen: 'CAMBIO_ESTADO_PEDIDO', tipo: 'INGRESO', referencia };
  expect(formatMovementDetail({ ...movement, detalle })).toBe(shown);
  // Feeds the shown text back in, because a detail that was already shortened must not be
  // shortened further or lose its state.
  expect(formatMovementDetail({ ...movement, detalle: shown })).toBe(shown);
});

test('The counts come before the direction, and a timeline keeps to one', async () => {
  // Ten sales around one purchase on the 10th. The view shows the purchase alone, yet the counts
  // still cover all 11 rows, while the origin options come from the inflows only.
  const sales = [1, 2, 3, 4, 5, 6, 7, 8, 11, 12].map((day) => moved(day, 75, 70));
  const trail = await trailOf({ storedMovements: [...sales, bought] });
  expect(
    filterMovements(trail, { searchTerm: '', view: 'INGRESOS', origin: 'TODOS' }),
  ).toMatchObject({
    rows: [{ delta: 40 }],
    counts: { INGRESOS: 1, SALIDAS: 10, TODOS: 11 },
    originOptions: ['FACTURA COMPRA'],
  });
  // The second newest row is the sale of the 11th. Nine sales lead up to it and the last seven
  // stay, so the 1st and 2nd drop out; the purchase of the 10th is another trace and the sale of
  // the 12th came later.
  const steps = trail.slice(1, 2).flatMap((row) => getMovementTimelineForRow(row, trail));
  expect(steps.map(({ timestamp }) => timestamp)).toEqual([3, 4, 5, 6, 7, 8, 11].map(on));
});
