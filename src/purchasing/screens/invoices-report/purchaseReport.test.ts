/*
 * Checks the report's pure steps without rendering: normalizing an invoice, searching the list and
 * building the timeline with the names it shows.
 */
import { expect, test } from 'vitest';
import { normalizePurchaseInvoice } from '@/core/history/historicalRecords';
import { toReportInvoice } from '@/purchasing/screens/invoices-report/purchaseReportInvoice';
import {
  buildPurchaseTimeline,
  stepUserLine,
} from '@/purchasing/screens/invoices-report/purchaseTimeline';
import { findInvoices } from '@/purchasing/screens/invoices-report/reportFilters';

/**
 * Takes the same two steps as stored data, normalizing and then the report's defaults, so a test
 * names just the fields it needs.
 */
const invoice = (id: string, fields: object) =>
  toReportInvoice(normalizePurchaseInvoice({ id, ...fields }));

test('an older part-paid invoice counts as paid up to its balance', () => {
  // 100 in total less 30 still owed gives 70.
  expect(invoice('a', { estado: 'PARCIAL', total: 100, saldoPendiente: 30 }).montoPagado).toBe(70);
});

test('the search finds defaults, and a range includes its ends', () => {
  const invoices = ['01', '02', '03'].map((day) =>
    invoice(day, { fechaCreacion: `2026-05-${day}` }),
  );
  // The term is trimmed and matches the default "Sin Proveedor". Day 01 falls before the range,
  // and the rest come newest first.
  const found = findInvoices(invoices, ' sin prov', '2026-05-02', '2026-05-03');
  expect(found.map(({ id }) => id)).toEqual(['03', '02']);
});

test('a payment is no edit, and names neither ids nor the system', () => {
  // Months count from 0, so this is 9 May at 10:00 local time. The invoice's update carries the
  // same moment as the payment and therefore yields no edit step.
  const paidAt = new Date(2026, 4, 9, 10);
  const bought = invoice('FC.1', {
    total: 1000,
    fechaCreacion: '2026-05-02',
    updatedAt: paidAt,
    creadoPor: 'sistema_compras',
  });
  const payments = [
    { id: 'b', monto: 600, createdAt: paidAt, creadoPorId: 'u-1234567', creadoPor: 'Ana' },
    { id: 'a', monto: 400, fecha: '2026-05-04', observacion: 'Abono FC.1 y FCx1 FC.12 (fc.1)' },
  ];
  const steps = buildPurchaseTimeline(bought, payments, []);
  expect(
    steps.map((step) => [step.title, new Date(step.at).getDate(), stepUserLine(step, [])]),
  ).toEqual([
    ['Factura creada', 2, ''],
    ['Abono registrado', 4, ''],
    ['Pago registrado', 9, 'Ana'],
  ]);
  // The invoice's number is dropped in either case, brackets included, while FCx1 and FC.12 stay:
  // the dot is literal and the number must match whole.
  expect(steps[1]?.detail).toMatch(/400 • Abono y FCx1 FC\.12$/);
});
