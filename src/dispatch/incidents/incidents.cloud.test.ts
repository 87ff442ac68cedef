/*
 * Runs the incident actions and the reopening check against a test project, then reads back the
 * stored documents. Before each test a person with the right to edit deliveries signs in and the
 * same three failed orders are laid out. Whether a test reuses an order object or reads it anew
 * matters: approvals and finished checks are remembered by object, not by id. Stock serves as the
 * measure of whether goods were returned once, twice or not at all.
 */
import { setLogLevel, waitForPendingWrites } from 'firebase/firestore';
import { beforeEach, expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import type { Pedido } from '@/core/records/orderRecord';
import {
  approveIncident,
  changeIncidentType,
  rescheduleIncident,
  saveIncidentComment,
} from '@/dispatch/incidents/incidentActions';
import { reopenHandledIncidents } from '@/dispatch/incidents/incidentReopening';
import {
  type Content,
  callsOf,
  fail,
  forgetCalls,
  layOut,
  signInWith,
  stored,
  storedIn,
  type TestPerson,
} from '../../../local-cloud/testing/testProject';

// The refusals that the tests provoke need no second report.
setLogLevel('silent');

/**
 * Hours of one fixed day, so a larger number is a later moment.
 */
const hour = (hours: number) => new Date(Date.UTC(2026, 0, 5, hours));

/**
 * The extra fields are spread last and replace the defaults; entregaInfo is replaced whole, not
 * merged.
 */
const failedOrder = (status: string, more: Content = {}): Content => ({
  clienteId: 'C1',
  clienteNombre: 'Ana',
  estado: 'NO ENTREGADO',
  total: 80_000,
  items: [{ sku: 'ARROZ', qty: 10, precio: 8000 }],
  manifiestoId: 'M1',
  entregadorAsignadoId: 'jorge',
  entregaInfo: { status, manifiestoId: 'M1' },
  ...more,
});
/**
 * Ten units are asked for; by default none is handed over, so all ten can go back to stock.
 */
const delivery = (pedidoId: string, at: number, estadoFinal: string, given = 0): Content => ({
  pedidoId,
  estadoFinal,
  createdAt: hour(at),
  items: [{ sku: 'ARROZ', precio: 8000, cantidadSolicitada: 10, cantidadEntregada: given }],
});

/** The order as the live list gives it. */
const listed = async (id: string) => ({ ...(await stored(`pedidos/${id}`)), id }) as Pedido;
const stock = async () => (await stored('productos/ARROZ'))?.stock_disponible;

let office: TestPerson;

// The order "again" has no delivery record, which approving a re-delivery doesn't need. The other
// two have one, as their goods return to stock by it.
beforeEach(async () => {
  office = await signInWith(['entregas:editar']);
  await layOut({
    'productos/ARROZ': { sku: 'ARROZ', stock_disponible: 100 },
    'manifiestos_entrega/M1': { pedidosIds: ['again', 'part', 'refused'] },
    'pedidos/again': failedOrder('NO_ENTREGADO'),
    'pedidos/part': failedOrder('ENTREGADO_PARCIAL', { estado: 'ENTREGADO' }),
    'pedidos/refused': failedOrder('RECHAZADO', { estado: 'RECHAZADO' }),
    'registros_entregas/part': delivery('part', 1, 'ENTREGADO_PARCIAL', 6),
    'registros_entregas/refused': delivery('refused', 1, 'RECHAZADO'),
  });
});

test('each kind of incident is settled its own way, and a second press moves nothing', async () => {
  const again = await listed('again');
  await approveIncident(again);
  expect(await stored('pedidos/again')).toMatchObject({
    estado: 'FACTURADO',
    manifiestoId: null,
    entregadorAsignadoId: null,
    novedadGestionada: true,
    novedadGestionadaAt: expect.any(Date),
    entregaInfo: { status: 'REENVIO', reprogramado: true },
  });
  // A re-delivery returns nothing to stock, so the 100 stay.
  expect(await stock()).toBe(100);

  const part = await listed('part');
  // Both calls get the same object and share one promise. The next line reads the order anew,
  // which gets past that memory, and still the stock must not move again.
  await Promise.all([approveIncident(part), approveIncident(part)]);
  await approveIncident(await listed('part'));
  expect(await stored('pedidos/part')).toMatchObject({ novedadGestionada: true });
  // Of 10 units 6 were handed over, so 4 come back: 100 + 4 = 104, despite three approvals.
  expect(await stock()).toBe(104);

  await approveIncident(await listed('refused'));
  expect(await stored('pedidos/refused')).toMatchObject({
    estado: 'ANULADO',
    entregaInfo: { status: 'RECHAZADO', reprogramado: false },
  });
  // Nothing was handed over, so all 10 return: 104 + 10 = 114.
  expect(await stock()).toBe(114);

  // By the record that the list still shows, the order would be taken off its next run.
  await layOut({ 'pedidos/again': failedOrder('REENVIO', { manifiestoId: 'M2' }) });
  // The object was approved at the start of this test, so the remembered outcome is returned and
  // nothing is written; M2 stays.
  await approveIncident(again);
  expect(await stored('pedidos/again')).toMatchObject({ manifiestoId: 'M2' });
});

test('an incident without a delivery record stays open, also after a failure', async () => {
  await layOut({ 'pedidos/lost': failedOrder('RECHAZADO', { estado: 'RECHAZADO' }) });
  // The same object is used for both tries. It shows that a rejected approval is forgotten;
  // otherwise the second call would return the first failure.
  const lost = await listed('lost');
  await expect(approveIncident(lost)).rejects.toThrow(
    'No existe un registro de entrega para gestionar esta novedad.',
  );
  await layOut({ 'registros_entregas/lost': delivery('lost', 1, 'RECHAZADO') });
  await approveIncident(lost);
  expect(await stored('pedidos/lost')).toMatchObject({ novedadGestionada: true });
});

test('a refusal becomes a re-delivery and back, and stays open', async () => {
  // A refusal counts as an annulment, so its other type is the re-delivery.
  expect(await changeIncidentType(await listed('refused'))).toBe('REENVIO');
  expect(await stored('pedidos/refused')).toMatchObject({
    estado: 'FACTURADO',
    entregaInfo: { status: 'REENVIO' },
  });
  // The order is read anew because the new type follows from the stored state. Going back to an
  // annulment also needs the delivery record laid out for it.
  expect(await changeIncidentType(await listed('refused'))).toBe('ANULADO');
  const refused = await stored('pedidos/refused');
  expect(refused).toMatchObject({ estado: 'ANULADO', entregaInfo: { reprogramado: false } });
  // Changing the type never sets the field, so it may be missing rather than false.
  expect(refused?.novedadGestionada).toBeFalsy();
});

test('a rescheduled order is not rescheduled again', async () => {
  await rescheduleIncident(await listed('again'));
  // The second reading is already invoiced, off its manifest and marked as rescheduled, so the
  // action returns without a call.
  await rescheduleIncident(await listed('again'));
  // Tracking entries may still be on their way; counting before they are acknowledged could miss
  // one.
  await waitForPendingWrites(db);
  const milestones = (await storedIn('registros_rastreo')).filter(
    ({ pedidoId }) => pedidoId === 'again',
  );
  expect(milestones).toHaveLength(1);
});

test('a comment stands on the order and in the client log; an emptied one is gone', async () => {
  const again = await listed('again');
  const user = { id: office.id, username: office.username, roleId: '' };
  await saveIncidentComment(again, ' Cerrado hasta el lunes ', user);
  const entry = { pedidoId: 'again', clienteCodigo: 'C1', comentario: 'Cerrado hasta el lunes' };
  expect(await storedIn('clientes_comentarios')).toMatchObject([entry]);
  // Blanks are trimmed to an empty comment: the order's fields are cleared and no log entry is
  // added, while the earlier entry stays, so the count remains 1.
  await saveIncidentComment(again, '  ', user);
  expect(await stored('pedidos/again')).toMatchObject({
    notas: '',
    comentario: '',
    novedadObservacion: null,
  });
  expect(await storedIn('clientes_comentarios')).toHaveLength(1);
});

test('only a handled incident whose next delivery failed is listed again, and none is read twice', async () => {
  // All are handled at hour 5; only the time of the last change differs.
  const handled = (updatedAt: Date): Content =>
    failedOrder('REENVIO', {
      novedadGestionada: true,
      novedadGestionadaAt: hour(5),
      updatedAt,
    });
  // "quiet" hasn't changed since it was handled, "once" has a single delivery, and the newest one
  // of "good" succeeded. Only "bad" has an earlier delivery and a newest one that failed at hour
  // 8, after hour 5.
  await layOut({
    'pedidos/quiet': handled(hour(5)),
    'pedidos/once': handled(hour(9)),
    'pedidos/good': handled(hour(9)),
    'pedidos/bad': handled(hour(9)),
    'registros_entregas/once': delivery('once', 8, 'NO_ENTREGADO'),
    'registros_entregas/good1': delivery('good', 1, 'NO_ENTREGADO'),
    'registros_entregas/good2': delivery('good', 8, 'ENTREGADO_TOTAL'),
    'registros_entregas/bad1': delivery('bad', 1, 'NO_ENTREGADO'),
    'registros_entregas/bad2': delivery('bad', 8, 'RECHAZADO'),
  });
  const orders = await Promise.all(['quiet', 'once', 'good', 'bad'].map(listed));
  const [quiet, ...others] = orders;

  await forgetCalls();
  await reopenHandledIncidents([quiet as Pedido], () => false);
  // Its change isn't later than its handling, so it is sorted out before any delivery is read.
  expect(await callsOf('read')).toEqual([]);

  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await fail({
    call: 'read',
    path: 'registros_entregas',
    how: 'refuse',
    status: 'PERMISSION_DENIED',
  });
  // Neither the refused read nor the cancelled run may mark the orders as looked at, or the third
  // run would skip them and "bad" would stay handled.
  await reopenHandledIncidents(orders, () => false);
  await reopenHandledIncidents(orders, () => true);
  expect(await stored('pedidos/bad')).toMatchObject({ novedadGestionada: true });

  await reopenHandledIncidents(orders, () => false);
  expect(await stored('pedidos/bad')).toMatchObject({ novedadGestionada: false });
  for (const { id } of others.filter(({ id }) => id !== 'bad')) {
    expect(await stored(`pedidos/${id}`)).toMatchObject({ novedadGestionada: true });
  }
  await forgetCalls();
  // The completed run marked its candidates, and these are the same objects, so none is read
  // again.
  await reopenHandledIncidents(orders, () => false);
  expect(await callsOf('read')).toEqual([]);
});
