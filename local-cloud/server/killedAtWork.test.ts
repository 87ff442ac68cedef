/*
 * Plays a day of work against a cloud that keeps its data in a file, and copies that file whenever
 * a trigger is about to run. Each copy stands for a server that ended at that moment. A new cloud
 * opens it, gets the interrupted request and all later ones again, and must reach the same outcome
 * as the undisturbed run. The requests build on each other, so their order matters, and they share
 * `editedFrom`, which is set after the first one.
 */
import { copyFileSync, existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { versionOf } from '../callables/orders/storedOrder';
import type { Fields } from '../contract';
import { callAs } from '../testing/callAs';
import type { Project } from './project';
import { startLocalCloud } from './startLocalCloud';
import { readCallables, readTriggers } from './subsystemFiles';

/**
 * Holds the database of the first run and all its copies, so one removal clears everything.
 */
const folder = mkdtempSync(join(tmpdir(), 'local-cloud-'));
afterAll(() => rmSync(folder, { recursive: true }));

const NIT = '901.234.567-8';
const callables = await readCallables();
const triggers = await readTriggers();
const today = todayBogotaISODate();

/**
 * `follow` lets the test put its own wrapper around the triggers; the clouds opened from copies
 * use the plain ones.
 */
const openCloud = (file: string, follow = triggers) =>
  startLocalCloud({ file, access: 'open', callables, triggers: follow, outside: [] });

/**
 * Calls as the account that `layOutCompany` creates, so that has to run first.
 */
const ask = ({ database: db, accounts }: Project, operation: string, data: object) =>
  callAs(accounts.byEmail('jefe@tienda.co'), callables[operation], data, { db, accounts });
/**
 * `id` comes last, so the document's own id wins over a field of that name.
 */
const all = ({ database }: Project, collection: string) =>
  database.transaction((tx) =>
    tx.find(collection).map(({ id, fields }): Fields & { id: string } => ({ ...fields, id })),
  );

/**
 * The numbers checked at the end start here: a stock of 100 and 1 as the next invoice number.
 */
function layOutCompany(project: Project): void {
  const { uid } = project.accounts.create('jefe@tienda.co', 'secreto');
  project.database.transaction((tx) => {
    tx.set('roles/jefe', { permissions: ['admin:full_access'] });
    tx.set('usuarios/u-jefe', { username: 'Jefe', roleId: 'jefe' });
    tx.set(`auth_users/${uid}`, { userId: 'u-jefe', active: true });
    tx.set('productos/A', { sku: 'A', nombre: 'A', stock_disponible: 100, costo: 500 });
    tx.set('configuracion/ajustesApp', { settings: { companyNit: NIT } });
    tx.set('configuracion/maestroNumeraciones', {
      numeraciones: [{ id: 'n', prefijo: 'FV-', siguienteNum: 1, numFinal: 99, activa: true }],
    });
  });
  // The start is the first of January of the current year, so that `today` never lies before it.
  const { empresa, configuracion } = buildAccountingActivation({
    ...{ nombreEmpresa: 'Sol', nit: NIT, marco: 'GRUPO_3', propietarioId: 'u-jefe' },
    ...{ fechaInicio: `${today.slice(0, 4)}-01-01`, revisionContadorConfirmada: true },
  });
  ask(project, 'activarContabilidadInicial', { empresa, configuracion });
  project.database.transaction((tx) =>
    tx.merge(`empresas/${empresa.id}`, { automatizacionContable: { cuentaPagoEgresos: '1105' } }),
  );
}

const line = (qty: number) => ({
  ...{ sku: 'A', nombre: 'A', precio: 1000, qty, unidades: qty, subtotal: qty * 1000 },
});
/**
 * The day has a single order, so the first one found is the one meant.
 */
const orderOf = (project: Project) => all(project, 'pedidos')[0];

/** The version from which the order is edited. */
let editedFrom = 0;

/** A day's requests in their order. Each is sent again after a restart, as a device does whose answer was lost. */
const requests: ((project: Project) => unknown)[] = [
  (project) =>
    ask(project, 'crearPedidoSeguro', {
      pedido: { clienteId: 'C-1', clienteNombre: 'Tienda', fecha: today, items: [line(5)] },
      opciones: { requestId: 'order' },
    }),
  (project) =>
    ask(project, 'editarPedidoSeguro', {
      pedidoId: orderOf(project)?.id,
      patch: { items: [line(7)], total: 7000 },
      opciones: { expectedUpdatedAtMs: editedFrom },
    }),
  (project) =>
    ask(project, 'guardarGastoGeneralSeguro', {
      gasto: {
        ...{ fecha: today, monto: 45_000, codigoCuentaContable: '519530' },
        ...{ beneficiario: 'Papelería', observacion: 'Resmas' },
      },
    }),
  ({ database }) =>
    database.transaction((tx) => {
      const [order] = tx.find('pedidos');
      // On a repeat the order may already be on its way or delivered. Without this check the step
      // would set it back to "EN RUTA".
      if (order?.fields.estado !== 'FACTURADO') return;
      // The cost of 3500 is that of the edited order: 7 units at 500 each.
      tx.merge(`pedidos/${order.id}`, {
        ...{ estado: 'EN RUTA', manifiestoId: 'm', costoMercanciaSnapshot: 3500 },
        costosUnitariosSnapshot: { A: 500 },
      });
    }),
  (project) =>
    ask(project, 'registrarEntregaSeguro', {
      requestId: 'delivery',
      entrega: {
        pedidoId: orderOf(project)?.id,
        estadoFinal: 'ENTREGADO_TOTAL',
        items: [{ ...line(7), cantidadSolicitada: 7, cantidadEntregada: 7 }],
        recaudo: { monto: 7000, montoEfectivo: 7000 },
      },
    }),
];

/** What must be the same, whether or not the server ended on the way. */
function outcomeOf(project: Project) {
  // The company's id contains the digits of `NIT`. The vouchers are sorted below, so that the
  // order in which they are listed plays no part in the comparison.
  const vouchers = all(project, 'empresas/co-9012345678/comprobantes_contables');
  return {
    stock: all(project, 'productos').map(({ stock_disponible }) => stock_disponible),
    orders: all(project, 'pedidos').map((order) => [
      ...[order.facturaNum, order.estado, order.total, order.num_ediciones],
    ]),
    expenses: all(project, 'gastos_generales').length,
    deliveries: all(project, 'registros_entregas').length,
    vouchers: vouchers.map(({ sourceType, status, totals }) => [sourceType, status, totals]).sort(),
  };
}

test('a server that ends at any moment of mixed work loses nothing and does nothing twice', async () => {
  const file = join(folder, 'day.db');
  /** The file as it was each time that the work after a change began, and the request under way then. */
  const ends: { copy: string; request: number }[] = [];
  // Below zero while the company is laid out: triggers that run then leave no copy, as there is no
  // request to repeat.
  let underWay = -1;
  const remember = () => {
    if (underWay < 0) return;
    const copy = join(folder, `end-${ends.length}.db`);
    // SQLite can hold committed changes in the "-wal" file before they reach the main one, so a
    // copy without it could lack them. The copy keeps the suffix, by which SQLite finds it.
    for (const part of ['', '-wal']) {
      if (existsSync(file + part)) copyFileSync(file + part, copy + part);
    }
    ends.push({ copy, request: underWay });
  };
  const cloud = await openCloud(
    file,
    triggers.map((trigger) => ({
      ...trigger,
      run(...given) {
        // Copies before the trigger works, so the copy lacks what this run is about to do and the
        // restarted cloud has to make up for it.
        remember();
        trigger.run(...given);
      },
    })),
  );
  const project = cloud.project('p');
  layOutCompany(project);
  for (const [place, request] of requests.entries()) {
    underWay = place;
    // Not awaited: the following lines read the outcome at once, so the work must be done when the
    // call returns.
    request(project);
    if (place === 0) {
      // Set only in the first run. The repeated edit names this same version again, as a device
      // would that knows no newer one.
      editedFrom = versionOf(orderOf(project) ?? {});
      // Versions are milliseconds: an edit in that of the creation would have no version of its own.
      await expect.poll(() => Date.now()).toBeGreaterThan(editedFrom);
    }
  }
  const expected = outcomeOf(project);
  // The stock is 100 - 7 = 93: the edit from 5 to 7 units replaces the first quantity and doesn't
  // add to it.
  expect(expected).toMatchObject({
    stock: [93],
    orders: [['FV-1', 'ENTREGADO', 7000, 1]],
    expenses: 1,
    deliveries: 1,
  });
  expect(expected.vouchers).toHaveLength(3);
  await cloud.stop();

  // Guards against a loop over too few copies, which would pass while proving little; the five
  // requests must leave at least five.
  expect(ends.length).toBeGreaterThanOrEqual(requests.length);
  for (const { copy, request } of ends) {
    const again = await openCloud(copy);
    // The interrupted request is included, since its answer never arrived. A copy from request 1
    // gets the edit, the expense, the dispatch and the delivery, but not the creation.
    for (const repeated of requests.slice(request)) repeated(again.project('p'));
    expect(outcomeOf(again.project('p'))).toEqual(expected);
    await again.stop();
  }
});
