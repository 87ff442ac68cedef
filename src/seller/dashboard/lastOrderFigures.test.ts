/*
 * Checks the texts for the cases where a client has no usable latest order, and which order wins
 * on a shared day.
 */
import { expect, test } from 'vitest';
import { formatCOP } from '@/core/formatting/money';
import { aClient, anOrder } from '@/testing/sampleRecords';
import { lastOrderFigures } from './lastOrderFigures';

const client = aClient({ codigo: 'C-1', ultimo_visita: '2026-05-01' });
/**
 * Belongs to the test client unless another id is given.
 */
const order = (fecha: string, total: number, clienteId = 'C-1') =>
  anOrder({ clienteId, fecha, total, estado: 'FACTURADO' });

// Each row holds a title, the orders and the expected amount, state and day. In the last one the
// first order in the list wins.
test.each([
  ['no orders are loaded', [], ['N/A', 'N/A', 'N/A']],
  [
    'only others bought',
    [order('2026-06-01', 9, 'C-2')],
    ['Sin compras', 'Sin pedidos', '2026-05-01'],
  ],
  [
    'the latest order is worth nothing',
    [order('2026-06-01', 9), order('2026-06-02', 0)],
    ['N/A', 'FACTURADO', '2026-06-02'],
  ],
  [
    'two orders share the day',
    [order('2026-06-02', 7), order('2026-06-02', 9)],
    [formatCOP(7), 'FACTURADO', '2026-06-02'],
  ],
])('%s', (_, orders, [amount, state, day]) => {
  expect(lastOrderFigures(client, orders)).toEqual({ amount, state, day });
});
