import { expect, test } from 'vitest';
import {
  defaultChannelRules,
  defaultInactivityLimits,
} from '@/clients/classification/channelRules';
import type { Cliente } from '@/core/records/cliente';
import { classifySellerClients, type StatsByClient } from '@/seller/channels/classifySellerClients';
import { aClient } from '@/testing/sampleRecords';

const rules = { bands: defaultChannelRules, limits: defaultInactivityLimits };
const classify = (clients: Cliente[], stats: StatsByClient) =>
  classifySellerClients(clients, stats, rules, Date.parse('2026-06-10T15:00:00Z'));
const client = (fields: Partial<Cliente>) => aClient({ id: 'doc-1', codigo: 'c-1', ...fields });
const bought = (total: number, lastDate = '2026-06-01') => ({
  'C-1': { total, count: 2, lastDate },
});

test.each<[string, Partial<Cliente>, StatsByClient, Partial<Cliente>]>([
  [
    'by its average, with a blank channel',
    { canal: ' ' },
    bought(599_999),
    { canal: 'ESPECIALIZADO', ticket_promedio: 300_000, ultimo_visita: '2026-06-01' },
  ],
  ['by its own channel', { canal: 'POTENCIAL' }, bought(2, '2020-01-01'), { canal: 'POTENCIAL' }],
  ['by its silence', {}, bought(900_000, '2025-11-01'), { canal: 'RECUPERAR' }],
  [
    'by its record while it has no sales',
    { ticket_promedio: 69_999, last_order_date: '2026-05-02', ultimo_visita: '2026-06-09' },
    {},
    { canal: 'DISTRIBUCIÓN', ultimo_visita: '2026-05-02' },
  ],
  ['without a date', { ultimo_visita: 'N/A' }, {}, { canal: 'INACTIVO', ultimo_visita: 'N/A' }],
])('a client is classified %s', (_, fields, stats, expected) => {
  expect(classify([client(fields)], stats)[0]).toMatchObject(expected);
});

test('a sale renews its own client alone', () => {
  const clients = [client({}), client({ id: 'doc-2', codigo: 'C-2' })];
  const [before, after] = [classify(clients, bought(2)), classify(clients, bought(4))];
  expect(after[0]).not.toBe(before[0]);
  expect(after[1]).toBe(before[1]);
});
