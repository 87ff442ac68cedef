import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import {
  previewDispatchPay,
  selectDispatchableOrders,
} from '@/dispatch/control-tower/dispatchableOrders';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import { readTravelPaySettings, readUrbanPaySettings } from '@/dispatch/pay-schemes/paySettings';
import { aClient, anOrder } from '@/testing/sampleRecords';

const order = (id: string, more: Partial<Pedido>) =>
  anOrder({ id, estado: 'FACTURADO', ciudad: ' IBAGUÉ (Centro)', ...more });

const orders = [
  order('urban', { fecha: '2026-06-05T10:00', clienteId: 'C1', clienteNombre: 'Ana' }),
  order('settled', { novedadGestionada: true, facturaNum: 'FV-9' }),
  order('reopened', { novedadGestionada: false }),
  order('rescheduled', { novedadGestionada: false, entregaInfo: { reprogramado: true } }),
  order('on its way', { estado: 'EN RUTA' }),
  order('elsewhere', { ciudad: 'Melgar' }),
  order('no city', { ciudad: undefined }),
];
const findClient = (key?: string) =>
  key === 'C1' ? aClient({ barrio: 'Jordán', nit: '900-1' }) : undefined;

test.each([
  ['NUEVO_DESPACHO', '', '', ['urban', 'settled', 'rescheduled']],
  ['DESPACHO_VIAJERO', '', '', ['elsewhere', 'no city']],
  ['HISTORIAL', '', '', ['urban', 'settled', 'rescheduled', 'elsewhere', 'no city']],
  ['NUEVO_DESPACHO', '2026-06-05', '', ['urban']],
  ['NUEVO_DESPACHO', '', 'fv-9', ['settled']],
  ['NUEVO_DESPACHO', '', 'JORD', ['urban']],
] as const)('in %s, on the day "%s", searched for "%s"', (view, dateFilter, search, expected) => {
  const found = selectDispatchableOrders(orders, { view, dateFilter, search, findClient });
  expect(found.map(({ id }) => id)).toEqual(expected);
});

test('pay follows the value and the clients; the bonus counts in the city alone', () => {
  const rates = { formulaPago: 'RECAUDO_KM', reglas: singlePercentRule(2.5) };
  const input = {
    selectedOrders: [
      order('1', { clienteId: 'C1', total: 120_000 }),
      order('2', { clienteId: 'C1', total: 80_000 }),
      order('3', { clienteId: 'C2', total: 150_500 }),
    ],
    urbanPay: readUrbanPaySettings({
      ...rates,
      reglasKm: singleKmRule(1500),
      bonoDispersion: 5000,
    }),
    travelPay: readTravelPaySettings({ ...rates, reglas: singlePercentRule(3) }),
    applyBonus: true,
  };
  expect(previewDispatchPay({ ...input, view: 'NUEVO_DESPACHO' })).toEqual({
    porcentaje: 2.5,
    tarifaCantidad: 8763,
    puntosEntrega: 2,
    pagoPuntos: 8000,
    bonoDispersionAplicado: 5000,
  });
  const noPoints = { puntosEntrega: 0, pagoPuntos: 0, bonoDispersionAplicado: 0 };
  expect(previewDispatchPay({ ...input, view: 'DESPACHO_VIAJERO' })).toEqual({
    porcentaje: 3,
    tarifaCantidad: 10_515,
    ...noPoints,
  });
  expect(
    previewDispatchPay({ ...input, selectedOrders: [], view: 'NUEVO_DESPACHO' }),
  ).toMatchObject(noPoints);
});
