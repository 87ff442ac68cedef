/*
 * Exercises the checkout's plain functions without rendering a component: sums to collect, typed
 * unit counts, the split between payment methods, the checks before recording and the finished
 * record. Most cases start from order lines that go through buildDeliveryLines, so the price and
 * unit rules are tested together with the function named in the assertion.
 */
import { expect, test } from 'vitest';
import type { ItemPedido } from '@/core/records/orderRecord';
import {
  deliveryObstacle,
  NO_PAYMENT,
  type Payment,
  toggleMethod,
} from '@/deliverer/checkout/checkoutPayment';
import {
  buildDeliveryLines,
  totalToCollect,
  withDelivered,
} from '@/deliverer/checkout/deliveryLines';
import { buildDeliveryRecord } from '@/deliverer/checkout/deliveryRecord';
import { anOrder, anOrderLine } from '@/testing/sampleRecords';

/**
 * Takes only the fields a case cares about; anOrderLine supplies the rest.
 */
const linesOf = (...items: Partial<ItemPedido>[]) =>
  buildDeliveryLines({ items: items.map(anOrderLine) });

// A discounted line is priced as subtotal over units: 5100 / 3 = 1700, and 1700 * 3 gives 5100
// again, not the list worth of 6000. With the return the sum is 6000 - 4000 = 2000; in the last
// case 2000 - 4000 = -2000 is held at 0.
test.each<[string, Partial<ItemPedido>[], number]>([
  [
    'a discount is collected as invoiced',
    [{ precio: 2000, qty: 3, descuento: 15, subtotal: 5100 }],
    5100,
  ],
  [
    'a price in thirds comes back whole',
    [{ precio: 400, qty: 3, descuento: 17, subtotal: 1000 }],
    1000,
  ],
  ['half a peso goes up', [{ precio: 2350, qty: 7, descuento: 15, subtotal: 13_982.5 }], 13_983],
  ['units of 0 give way to the other field', [{ precio: 100, unidades: 0, qty: 6 }], 600],
  [
    'a return is taken off',
    [
      { precio: 2000, qty: 3 },
      { precio: -4000, qty: 1 },
    ],
    2000,
  ],
  [
    'nothing is paid out',
    [
      { precio: 2000, qty: 1 },
      { precio: -4000, qty: 1 },
    ],
    0,
  ],
])('%s', (_, items, total) => {
  expect(totalToCollect(linesOf(...items))).toBe(total);
});

// Typed units are clamped to 0..10, and text that doesn't parse counts as 0. Reaching the full 10
// resets the cause to 'OK'; a short line keeps the cause it already had.
test.each([
  ['12', 10, 'OK'],
  ['7', 7, 'AVERIA_RUTA'],
  ['-3', 0, 'AVERIA_RUTA'],
  ['x', 0, 'AVERIA_RUTA'],
])('typing "%s" into a damaged line of 10', (typed, cantidadEntregada, causaNovedad) => {
  const lines = linesOf({ qty: 10 }).map((line) =>
    withDelivered({ ...line, causaNovedad: 'AVERIA_RUTA' }, typed),
  );
  expect(lines).toMatchObject([{ cantidadEntregada, causaNovedad }]);
});

test('the second method takes the rest, and a transfer takes its bank with it', () => {
  // Cash already covers 300 of 500, so the transfer starts at 200.
  const both = toggleMethod({ ...NO_PAYMENT, cash: 300 }, 'transfer', 500);
  expect(both).toMatchObject({ cash: 300, transfer: 200 });
  expect(toggleMethod({ ...both, bank: 'NEQUI' }, 'transfer', 500)).toEqual({
    ...NO_PAYMENT,
    cash: 300,
  });
});

// The order total is 500 throughout. The rows also fix the order of the checks: a transfer of 1
// asks for its bank before the wrong sum is mentioned, and a transfer of 0 needs no bank.
test.each<[Partial<Payment>, number, string | null]>([
  [{}, 0, 'Debe calificar el servicio (NPS).'],
  [{ cash: 0 }, 5, 'Seleccione método de pago.'],
  [{ transfer: 1 }, 5, 'Seleccione banco.'],
  [{ cash: 501 }, 5, 'El recaudo debe sumar $500.'],
  [{ cash: 500, transfer: 0 }, 5, null],
])('%o with %i stars: %s', (payment, rating, obstacle) => {
  expect(
    deliveryObstacle(linesOf({ precio: 500, qty: 1 }), { ...NO_PAYMENT, ...payment }, rating),
  ).toBe(obstacle);
});

test('nothing handed over is a refusal without a method', () => {
  // Typing 0 turns the cause from 'OK' into 'NO_SALIO_BODEGA', so the line isn't held back for
  // lacking a reason, and the total of 0 matches a payment of 0.
  const lines = linesOf({ precio: 500, qty: 2 }).map((line) => withDelivered(line, '0'));
  expect(deliveryObstacle(lines, NO_PAYMENT, 1)).toBeNull();
  const who = { stop: anOrder(), userId: 'e-1', delivererName: 'Jorge', now: new Date() };
  const entries = { lines, rating: 1, observaciones: '', cash: 0, transfer: 0, bank: null };
  expect(buildDeliveryRecord({ ...who, ...entries })).toMatchObject({
    estadoFinal: 'RECHAZADO',
    recaudo: { monto: 0, metodo: null, banco: 'N/A' },
  });
});
