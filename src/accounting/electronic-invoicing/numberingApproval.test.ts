/*
 * Checks the choice of numbering and tax and the wording of a summary, without any cloud. Every
 * choice of numbering is made on the same day, 2026-09-17, with "linked" as the current id, so the
 * dates and numbers in the cases lie just inside or just outside the limits.
 */
import { expect, test } from 'vitest';
import type { AlegraNumberTemplate } from '@/accounting/electronic-invoicing/alegraRecords';
import {
  formatNumberingSummary,
  pickActiveNumbering,
  pickIncludedTax,
} from '@/accounting/electronic-invoicing/numberingApproval';

/**
 * Usable on the test's day as it stands, with 120 between 1 and 5000, so a case only overrides
 * what it is about.
 */
const numbering = (id: string, more: Partial<AlegraNumberTemplate> = {}): AlegraNumberTemplate => ({
  id,
  name: id,
  prefix: 'FE',
  resolutionNumber: '18764',
  minInvoiceNumber: 1,
  maxInvoiceNumber: 5000,
  nextInvoiceNumber: 120,
  startDate: '2025-01-01',
  endDate: '2027-01-01',
  isElectronic: true,
  status: 'active',
  autoincrement: true,
  isDefault: false,
  ...more,
});
/**
 * Lets the cases write `{ isDefault }` for short.
 */
const isDefault = true;

test.each([
  ['the default beats the linked one', [numbering('linked'), numbering('b', { isDefault })], 'b'],
  [
    'two defaults leave the linked one',
    [numbering('a', { isDefault }), numbering('linked', { isDefault })],
    'linked',
  ],
  ['two others need a choice', [numbering('a'), numbering('b')], undefined],
  [
    'an expired default gives way',
    [numbering('a', { isDefault, endDate: '2026-09-16' }), numbering('b')],
    'b',
  ],
  [
    'its last day and last number count',
    [numbering('a', { endDate: '2026-09-17', nextInvoiceNumber: 5000 })],
    'a',
  ],
  ['a used-up range', [numbering('linked', { nextInvoiceNumber: 5001 })], undefined],
  ['not yet in force', [numbering('a', { startDate: '2026-09-18' })], undefined],
  ['without limits', [numbering('a', { maxInvoiceNumber: null, endDate: '' })], 'a'],
])('%s', (_, numberings, id) => {
  // The function gives null for no choice; the optional chaining turns that into the undefined the
  // cases expect.
  expect(pickActiveNumbering(numberings, 'linked', '2026-09-17')?.id).toBe(id);
});

test('only a single active VAT of 19 % is proposed', () => {
  // The percentage is text, as "19.00" must count as 19, and a tax without a status counts as
  // active.
  const tax = (id: string, status?: string) => ({ id, name: 'IVA', percentage: '19.00', status });
  expect(pickIncludedTax([tax('a', 'inactive'), tax('b')])?.id).toBe('b');
  expect(pickIncludedTax([tax('a'), tax('b')])).toBeUndefined();
});

test('a summary names what the provider left out', () => {
  expect(formatNumberingSummary(numbering('a'))).toBe(
    'FE · Resolución 18764 · Rango 1–5000 · Siguiente 120 · Vigencia 2025-01-01 a 2027-01-01',
  );
  // The lowest number and the start date stay set, which shows that half a range or half a period
  // is reported as not informed.
  const bare = {
    prefix: '',
    resolutionNumber: '',
    maxInvoiceNumber: null,
    nextInvoiceNumber: null,
    endDate: '',
  };
  expect(formatNumberingSummary(numbering('a', bare))).toBe(
    'Sin prefijo · Sin número de resolución · Rango no informado · Siguiente no informado · Vigencia no informada',
  );
});
