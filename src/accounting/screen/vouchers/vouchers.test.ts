import { expect, test } from 'vitest';
import { toAmountNumber } from '@/accounting/screen/shell/accountingTexts';
import {
  emptyManualLine,
  formatAmountInput,
  type ManualLineDraft,
  parseAmountInput,
  planManualVoucher,
} from '@/accounting/screen/vouchers/manualVoucher';
import {
  filterVouchers,
  groupVouchersByOperation,
  listedVouchers,
  pageHolding,
  pageOfGroups,
} from '@/accounting/screen/vouchers/voucherGroups';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { aVoucher } from '@/testing/sampleVouchers';

test.each([
  ['1.234.567,891', '1234567.89', '1.234.567,89'],
  [',5', '0.5', '0,5'],
  ['012,', '12.', '12,'],
  ['-x', '', ''],
])('typing "%s" stores "%s" and shows "%s"', (typed, stored, shown) => {
  expect(parseAmountInput(typed)).toBe(stored);
  expect(formatAmountInput(stored)).toBe(shown);
});

test('only a comma marks the cents of a stored total', () => {
  const totals = ['1.234.567,5', '1234,5', '$ 1.000', '12.5', '1-2', undefined, 0.25];
  expect(totals.map(toAmountNumber)).toEqual([1234567.5, 1234.5, 1000, 125, 0, 0, 0.25]);
});

const { cuentas, periodos } = buildAccountingSetup('co-1', '2026-09-01');
const cash = { accountId: '1105', valorDebito: '1000' };
const bank = { accountId: '1110', valorCredito: '1000' };

function plan(lines: Partial<ManualLineDraft>[]) {
  const rows = lines.map((line, place) => ({ ...emptyManualLine(place + 7), ...line }));
  return planManualVoucher(
    { date: '2026-09-10', description: ' Ajuste ', rows },
    cuentas,
    periodos,
  );
}

test.each([
  ['a cent apart', [{ ...cash, valorDebito: '1000.01' }, bank], 'balanceado'],
  [
    'balanced only by a row without account',
    [cash, { ...bank, valorCredito: '600' }, { valorCredito: '400' }],
    'balanceado',
  ],
  ['one line left', [cash, { valorCredito: '1000' }], 'dos líneas'],
  ['a contact typed but not picked', [{ ...cash, busquedaTercero: 'Sol' }, bank], 'desde la lista'],
  ['no party for a client', [{ ...cash, accountId: '1305' }, bank], 'La cuenta 1305 requiere'],
])('a manual voucher is refused: %s', (_, lines, text) => {
  expect(plan(lines)).toEqual({ refusal: expect.stringContaining(text) });
});

test('sent lines keep their place in the form', () => {
  expect(plan([cash, {}, bank])).toMatchObject({
    voucher: { periodId: '2026-09', lines: [{ id: 'L1', description: 'Ajuste' }, { id: 'L3' }] },
  });
});

test('the label of a delivery looks past the filters, but not at a reversed collection', () => {
  const listed = listedVouchers([
    aVoucher({ id: 'a', sourceType: 'RECAUDO', sourceId: 'p-1' }),
    aVoucher({ id: 'b', sourceType: 'REMISION', sourceId: 'p-1', status: 'BORRADOR' }),
    aVoucher({ id: 'c', sourceType: 'RECAUDO', sourceId: 'p-2', status: 'REVERSADO' }),
    aVoucher({ id: 'd', sourceType: 'REMISION', sourceId: 'p-2', status: 'BORRADOR' }),
  ]);
  const drafts = filterVouchers(listed, {
    search: ' P-',
    statusFilter: 'BORRADOR',
    typeFilter: 'TODOS',
  });
  expect(groupVouchersByOperation(listed, drafts)).toMatchObject([
    { etiquetaRelacion: 'Recaudo contabilizado', comprobantes: [{ id: 'b' }] },
    { etiquetaRelacion: 'Recaudo pendiente' },
  ]);
  expect(groupVouchersByOperation(listed, listed)[0]?.comprobantes).toMatchObject([
    { id: 'b' },
    { id: 'a' },
  ]);
});

test('pages that cut through a day hold every group once, in order', () => {
  const listed = Array.from({ length: 90 }, (_, n) =>
    aVoucher({ id: `v${n}`, sourceId: `s${n}`, date: `2026-09-1${Math.floor(n / 30)}` }),
  );
  const groups = groupVouchersByOperation(listed, listed);
  const shown = [1, 2, 9].flatMap((page) => pageOfGroups(groups, page).rows);
  expect(shown.map(({ sourceId }) => sourceId)).toEqual(
    listed.map(({ sourceId }) => sourceId).reverse(),
  );
  expect(['v50', 'v49', 'gone'].map((id) => pageHolding(groups, id))).toEqual([1, 2, undefined]);
});
