import { expect, test } from 'vitest';
import {
  classifyClientChannels,
  sumClientPurchases,
} from '@/clients/classification/channelClassification';
import {
  defaultChannelRules,
  defaultInactivityLimits,
} from '@/clients/classification/channelRules';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { aClient, anOrder } from '@/testing/sampleRecords';

const NOW = Date.parse('2026-06-10T15:00:00Z');
const client = (fields: Partial<Cliente> = {}) =>
  aClient({ id: 'doc-1', codigo: 'C-001', ...fields });
const order = (fields: Partial<Pedido>) =>
  anOrder({ id: 'p', clienteId: 'C-001', fecha: '2026-06-01', ...fields });
const classify = async (who: Cliente, orders: Pedido[]) => {
  const sums = await sumClientPurchases(orders, new AbortController().signal);
  return classifyClientChannels([who], sums, defaultChannelRules, defaultInactivityLimits, NOW)[0];
};

test.each<[string, Partial<Cliente>, Partial<Pedido>[], Partial<Cliente>]>([
  [
    'by the average of orders that name its code or its document, voided ones left out',
    {},
    [
      { total: 200_000 },
      { total: 399_999, clienteId: ' doc-1 ', fecha: '2026-06-03' },
      { total: 9_000_000, estado: 'anulado', fecha: '2026-06-09' },
    ],
    { canal: 'ESPECIALIZADO', ticket_promedio: 300_000, last_order_date: '2026-06-03' },
  ],
  ['one peso below a band', {}, [{ total: 299_999 }], { canal: 'POTENCIAL' }],
  ['more than six months ago', {}, [{ total: 1, fecha: '2025-12-01' }], { canal: 'RECUPERAR' }],
  ['more than a year ago', {}, [{ total: 1, fecha: '2025-05-01' }], { canal: 'INACTIVO' }],
  [
    'never, with an unreadable last visit',
    { ultimo_visita: 'N/A' },
    [],
    { canal: 'INACTIVO', ultimo_visita: 'N/A', last_order_date: undefined },
  ],
  [
    'chosen by hand',
    { canal: 'POTENCIAL', canal_origen: 'MANUAL' },
    [{ total: 1 }],
    { canal: 'POTENCIAL', ticket_promedio: 1 },
  ],
  ['by hand, but blank', { canal: ' ', canal_origen: 'MANUAL' }, [], { canal: 'INACTIVO' }],
])('a client bought %s', async (_, fields, orders, expected) => {
  expect(await classify(client(fields), orders.map(order))).toMatchObject(expected);
});
