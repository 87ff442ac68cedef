/*
 * Checks which visit reason a client gets and how many days a visit is overdue. The clock stands
 * at a fixed evening and orders are given as ages in days, so the results don't depend on the day
 * of the run. Where colors don't matter, name and priority are joined into one text such as
 * "URGENTE 2".
 */
import { describe, expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import {
  getClientVisitPriority,
  getDaysOverdue,
  type VisitReason,
} from '@/core/rules/visitPriority';
import { aClient, anOrder } from '@/testing/sampleRecords';

/**
 * Local time, late in the day: an order dated 90 days before is about 90.8 days old and has to
 * count as 90.
 */
const NOW = new Date('2026-06-10T20:00:00');

/** Calendar date that many days before today. */
const daysAgo = (days: number) => new Date(Date.UTC(2026, 5, 10 - days)).toISOString().slice(0, 10);

/**
 * Delivered unless a case says otherwise, so that it doesn't count as a visit without an order.
 */
const order = (days: number, fields: Partial<Pedido> = {}) =>
  anOrder({ fecha: daysAgo(days), estado: 'ENTREGADO', ...fields });

const priorityOf = (client: Cliente | null, orders?: Pedido[], reasons?: VisitReason[]) =>
  getClientVisitPriority(client, NOW, orders, reasons);
const summary = (...input: Parameters<typeof priorityOf>) => {
  const { motivo, prioridad } = priorityOf(...input);
  return `${motivo} ${prioridad}`;
};

describe('with the built-in reasons', () => {
  test.each([
    ['never bought', [], 'VERIFICACIÓN 1'],
    ['three orders, the last 100 days ago', [100, 200, 300], 'URGENTE 2'],
    ['two orders', [100, 200], 'RECUPERACIÓN 3'],
    ['the third order is older than a year', [100, 200, 370], 'RECUPERACIÓN 3'],
    ['exactly 90 days, in the evening', [90], 'RECUPERACIÓN 3'],
    ['bought yesterday', [1], 'PROGRAMADA 5'],
    ['bought 60 days ago: no reason holds', [60], 'PROGRAMADA 5'],
  ])('%s', (_, days, expected) => {
    expect(
      summary(
        aClient(),
        days.map((ago) => order(ago)),
      ),
    ).toBe(expected);
  });

  test("other clients' orders don't count, older names of the client do", () => {
    // The first and third orders reach the client by code and by document id. If the order of C-2
    // counted, the last purchase would be 2 days old and the result "PROGRAMADA 5".
    const orders = [
      order(100, { clienteId: '', codigo_cliente: ' C-1 ' }),
      order(2, { clienteId: 'C-2' }),
      order(150, { clienteId: 'doc-1' }),
    ];
    expect(summary(aClient({ id: 'doc-1' }), orders)).toBe('RECUPERACIÓN 3');
  });

  test.each([
    ['a visit of that day and an order', { ultimo_visita: daysAgo(10) }, [order(10)], 5],
    [
      'a visit and a voided order',
      { ultimo_visita: daysAgo(10) },
      [order(20, { estado: 'Anulado' })],
      4,
    ],
    ['no visit on record', { ultimo_visita: 'N/A' }, [order(20, { estado: 'Anulado' })], 5],
  ])('visits without an order: %s', (_, fields, orders, expected) => {
    // Priority 4 needs two visits without an order: the visit of 10 days ago is one, the voided
    // order the other. Without a visit on record the voided order isn't counted either.
    expect(priorityOf(aClient(fields), orders).prioridad).toBe(expected);
  });
});

test("the company's reasons: their own fields win, an empty one counts as 0", () => {
  const reasons = [
    { nombre: 'Llamar', kpiPrioridad: 1 },
    { nombre: 'Preventiva', visitasSinPedidoMin: '', kpiPrioridad: 2, kpiBgColor: '#FFFFFF' },
    { nombre: 'Sin prioridad', diasSinCompraMin: 0 },
  ];
  // "Llamar" ranks first but has no limit, so it can't apply. The text color comes from the
  // built-in rule, as the reason gives none.
  expect(priorityOf(aClient(), [], reasons)).toEqual({
    motivo: 'Preventiva',
    color: 'configurable',
    prioridad: 2,
    backgroundColor: '#FFFFFF',
    textColor: '#1E40AF',
  });
  expect(summary(aClient(), [], reasons.slice(2))).toBe('Sin prioridad 999');
  // Nothing applies and no reason is named PROGRAMADA, so the defaults alone make the result.
  expect(summary(aClient(), [], reasons.slice(0, 1))).toBe('PROGRAMADA 999');
  expect(summary(null)).toBe('N/A 99');
});

// From 1 to 10 June is 9 days: 9 - 7 = 2 and 9 - 15 = -6.
test.each([
  [{ ultimo_visita: '2026-06-01', frecuencia_dias: 7 }, 2],
  [{ ultimo_visita: '2026-06-01', frecuencia_dias: 15 }, -6],
  [{ ultimo_visita: '2026-06-01' }, Number.NaN],
  [{ ultimo_visita: 'N/A', frecuencia_dias: 7 }, Number.NaN],
])('%j is %s days overdue', (fields, expected) => {
  expect(getDaysOverdue(fields, '2026-06-10')).toBe(expected);
});
