/*
 * Lays out the company at chosen moments and checks that its records agree across collections, and
 * that a later start adds to them without undoing what people did. One open cloud without
 * callables serves the tests, each of which takes a project under its own name, so no records mix.
 * `company` gives them `start`, to be called before reading, and `all`, which reads a collection
 * afresh, so a list taken before a second start keeps the old state.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { isCalledOffState } from '@/core/records/orderReadings';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { millisOf } from '../callables/orders/fieldReaders';
import type { Fields } from '../contract';
import { type LocalCloud, startLocalCloud } from '../server/startLocalCloud';
import { layOutDemoCompany } from './demoCompany';
import { advanceNumbering, nextNumber, ORDER_NUMBERINGS } from './numbering';

let cloud: LocalCloud;
beforeAll(async () => {
  cloud = await startLocalCloud({ access: 'open', callables: {} });
});
afterAll(() => cloud.stop());

function company(name: string) {
  const { database: db, accounts } = cloud.project(name);
  const all = (collection: string) =>
    db.transaction((tx) =>
      tx.find(collection).map(({ id, fields }) => ({ id, ...fields }) as Fields),
    );
  return {
    db,
    all,
    start: (now: string) => layOutDemoCompany({ db, accounts, now: new Date(now) }),
  };
}

/**
 * Gives the second and later occurrences, so an empty result means no duplicates. Two missing
 * values would count as a repeat too.
 */
const repeated = (values: unknown[]) =>
  values.filter((value, place) => values.indexOf(value) !== place);

test('Its records agree with each other', () => {
  const { all, start } = company('relaciones');
  start('2026-06-10T15:00:00Z');
  const orders = all('pedidos');
  const ids = (collection: string, field = 'id') =>
    new Set(all(collection).map((entry) => entry[field]));

  expect(repeated(orders.map(({ facturaNum }) => facturaNum))).toEqual([]);
  const clients = ids('clientes', 'codigo');
  expect(orders.filter(({ clienteId }) => !clients.has(clienteId as string))).toEqual([]);
  const manifests = ids('manifiestos_entrega');
  // An order without a manifest passes, such as one freed after a failed delivery, but an id that
  // is set has to exist.
  expect(
    orders.filter(({ manifiestoId }) => manifiestoId && !manifests.has(manifiestoId as string)),
  ).toEqual([]);

  // The newest purchase of a product agrees with its cost.
  const purchases = all('facturas_compra').sort((a, b) =>
    String(b.fechaCreacion).localeCompare(String(a.fechaCreacion)),
  );
  expect(repeated(purchases.map(({ numeroFactura }) => numeroFactura))).toEqual([]);
  const rice = all('productos').find(({ sku }) => sku === 'ABA-001');
  // The list runs newest first, so this is the latest purchase line of the product.
  const line = purchases
    .flatMap(({ lineas }) => lineas as Fields[])
    .find(({ sku }) => sku === 'ABA-001') as Record<string, number>;
  const { precioUnitario = 0, ivaPorcentaje = 0, descuentoPorcentaje = 0 } = line;
  // Tax is added, then the discount taken: 1,000 with 19% and 5% gives 1,130.50.
  const cost = precioUnitario * (1 + ivaPorcentaje / 100) * (1 - descuentoPorcentaje / 100);
  expect(cost).toBeCloseTo(rice?.costo as number, 1);
});

test('Zones list the shops that stand in them, and day records tell what was sold or that a route has begun', () => {
  const { all, start } = company('rutas');
  start('2026-06-10T15:00:00Z');
  const zones = all('zonas_distribucion');
  const free = all('clientes').filter(({ vendedor_id, lat }) => vendedor_id === '' && lat);
  // Keeps the loop below from passing with hardly anything to check.
  expect(free.length).toBeGreaterThan(20);
  for (const { id, lat, lng } of free) {
    const around = zones.filter(({ coordenadas }) =>
      isPointInPolygon({ lat: Number(lat), lng: Number(lng) }, coordenadas as (Fields & LatLng)[]),
    );
    const listing = zones.filter((zone) => (zone.clientes_incluidos as unknown[]).includes(id));
    // Both lists are filtered from `zones`, so they share its order and can be compared as they
    // are. The check works both ways: no zone may miss a shop inside it or list one outside.
    expect(listing, String(id)).toEqual(around);
  }

  const orders = all('pedidos').filter(({ estado }) => !isCalledOffState(estado));
  const records = all('kpi_ruta_diaria');
  const past = records.filter(({ fecha }) => String(fecha) < '2026-06-10');
  expect(past.filter(({ totalVendido }) => totalVendido).length).toBeGreaterThan(3);
  // Each past record needs a total here, 0 for a day without sales; a missing one would fail.
  for (const { uid, fecha, totalVendido } of past) {
    const sold = orders.filter((order) => order.fecha === fecha && order.vendedorId === uid);
    expect(totalVendido).toBeCloseTo(sold.reduce((sum, { total }) => sum + Number(total), 0));
  }
  const sellersOf = (fecha: string) =>
    all('rutas_optimizadas')
      .filter((route) => route.fecha === fecha && route.activa)
      .map(({ vendedor_id }) => vendedor_id)
      .sort();
  // A record without `totalVendido` only says that the route has begun.
  const begun = () =>
    all('kpi_ruta_diaria').filter(({ totalVendido }) => totalVendido === undefined);
  expect(
    begun()
      .map(({ uid }) => uid)
      .sort(),
  ).toEqual(sellersOf('2026-06-10'));
  start('2026-06-11T15:00:00Z');
  // The second start gives the records of the 10th no total, so those of both days are found.
  expect(begun()).toHaveLength(sellersOf('2026-06-10').length + sellersOf('2026-06-11').length);
});

test('The stock trail adds up to the present stock, and the first of a month has something in it', () => {
  const { all, start } = company('rastro');
  start('2026-07-01T15:00:00Z');
  const when = ({ createdAt }: Fields) => millisOf(createdAt);
  const counts = all('historial_cambios_inventario').filter((one) => one.tipoCambio === 'STOCK');
  const trail = [...all('inventoryLogs'), ...counts].sort((a, b) => when(a) - when(b));
  for (const { sku, stock_disponible } of all('productos')) {
    const own = trail.filter((movement) => movement.sku === sku);
    // Purchases before the first other movement are left out, and a product with nothing but
    // purchases is skipped.
    const first = own.findIndex(({ origen }) => origen !== 'COMPRA');
    if (first < 0) continue;
    const moved = own
      .slice(first)
      .reduce((sum, one) => sum + Number(one.valorNuevo) - Number(one.valorAnterior), 0);
    // Takes the old value of that first movement and adds the changes: from 50, a move to 40 and
    // one from 40 to 60 end at 60.
    expect(Number(own[first]?.valorAnterior) + moved, String(sku)).toBe(stock_disponible);
  }

  // 05:00 UTC is midnight in Colombia.
  const ofToday = (record: Fields) => when(record) >= Date.parse('2026-07-01T05:00:00Z');
  const kinds = all('auditoria_ediciones_factura')
    .filter(ofToday)
    .map((one) => one.eventoTipo);
  expect(kinds).toEqual(expect.arrayContaining(['EDICION_FACTURA', 'GESTION_NOVEDAD']));
  expect(counts.filter(ofToday)).toHaveLength(1);

  // One product is sold below zero on purpose, and a refused order may have held a shelf's last units.
  const belowZero = trail.filter(({ valorAnterior }) => Number(valorAnterior) < 0);
  expect(belowZero.filter(({ sku }) => sku !== 'MAS-007').length).toBeLessThan(4);
});

test('A company that is started again on the first of a month has a settlement of that day', () => {
  const { all, start } = company('fin-de-mes');
  // Only the second start falls on the first of July, after the earlier one has laid out the days
  // before.
  start('2026-06-30T15:00:00Z');
  start('2026-07-01T15:00:00Z');
  const kinds = all('auditoria_ediciones_factura')
    .filter(({ createdAt }) => millisOf(createdAt) >= Date.parse('2026-07-01T05:00:00Z'))
    .map(({ eventoTipo }) => eventoTipo);
  expect(kinds).toContain('GESTION_NOVEDAD');
});

test('Nothing of today lies after the start', () => {
  const { all, start } = company('madrugada');
  // 11:30 UTC is 06:30 in Colombia. The times are compared as text, which works while hours have
  // two digits.
  start('2026-06-10T11:30:00Z');
  const times = all('pedidos')
    .filter(({ fecha }) => fecha === '2026-06-10')
    .map(({ hora }) => String(hora));
  expect(times.length).toBeGreaterThan(3);
  expect(times.filter((time) => time >= '06:30')).toEqual([]);
});

test('A later start adds the missing days and leaves what people did', () => {
  const { db, all, start } = company('despues');
  start('2026-06-10T15:00:00Z');
  const before = all('pedidos').length;
  const summary = 'resumenes_diarios/carlos-ruiz_2026-06-10';
  // Three changes made between the starts: a summary written, a client removed and the numbering
  // moved on to 2000.
  db.transaction((tx) => {
    tx.set(summary, { comentarios: 'De Carlos', fecha: '2026-06-10' });
    tx.delete('clientes/C-1002');
    advanceNumbering(tx, ORDER_NUMBERINGS, 2000);
  });

  start('2026-06-10T20:00:00Z');
  // Same day, five hours later: no order may be added.
  expect(all('pedidos')).toHaveLength(before);
  start('2026-06-12T15:00:00Z');
  const added = all('pedidos').filter(({ fecha }) => String(fecha) > '2026-06-10');
  // Holds only if the number of orders up to the 10th is still the same.
  expect(all('pedidos')).toHaveLength(before + added.length);
  expect(added.filter(({ fecha }) => fecha === '2026-06-12').length).toBeGreaterThan(3);
  expect(added.map(({ facturaNum }) => facturaNum)).toContain('REM-2000');
  expect(all('inventoryLogs').map(({ facturaNum }) => facturaNum)).toContain('REM-2000');
  db.transaction((tx) => {
    // The count has moved on by exactly one number per added order, starting from 2000.
    expect(nextNumber(tx.get(ORDER_NUMBERINGS))).toBe(2000 + added.length);
    expect(tx.get(summary)?.comentarios).toBe('De Carlos');
    expect(tx.get('clientes/C-1002')).toBeNull();
  });
});
