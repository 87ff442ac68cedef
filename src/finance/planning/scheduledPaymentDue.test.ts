import { expect, test } from 'vitest';
import { computeScheduledPaymentDue } from '@/finance/planning/scheduledPaymentDue';
import { readStoredScheduledPayment } from '@/finance/planning/storedScheduledPayment';

test.each([
  [
    'a closed record owes nothing',
    { estado: 'pagado', montoAbonado: 500000 },
    { totalPendingAmount: 0, appliedAmount: 500000 },
  ],
  [
    'an unpaid instalment is carried over',
    { modeloVersion: 2, saldoPendiente: 40000 },
    { carryoverAmount: 40000, carryoverCount: 1, currentAmount: 0, totalDueAmount: 100000 },
  ],
  [
    'no balance: the amount less what was paid',
    { modeloVersion: 2, montoAbonado: 30000 },
    { totalPendingAmount: 70000 },
  ],
  ['a balance of null is 0', { modeloVersion: 2, saldoPendiente: null }, { totalPendingAmount: 0 }],
  [
    'a monthly series returns to its day, and is paid from its beginning',
    { frecuencia: 'MENSUAL', montoPagado: 150000 },
    { carryoverCount: 2, carryoverAmount: 50000, currentAmount: 100000, nextDueDate: '2024-04-30' },
  ],
  [
    'a fortnight is 15 days',
    { frecuencia: 'QUINCENAL', fechaProgramada: '2024-03-01' },
    { currentCount: 3 },
  ],
  [
    'a series is counted up to 600',
    { frecuencia: 'SEMANAL', fechaProgramada: '1990-01-01' },
    { carryoverCount: 600 },
  ],
  [
    'an unknown frequency counts once',
    { frecuencia: 'ANUAL' },
    { totalDueAmount: 100000, nextDueDate: null },
  ],
  ['a damaged date is never due', { fechaProgramada: { a: 1 } }, { totalDueAmount: 0 }],
])('%s', (_, fields, due) => {
  const payment = readStoredScheduledPayment({
    monto: 100000,
    fechaProgramada: '2024-01-31',
    ...fields,
  });
  expect(computeScheduledPaymentDue(payment, '2024-03-01', '2024-03-31')).toMatchObject(due);
});
