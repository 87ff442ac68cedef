/*
 * Checks the figures behind the reports on one small set of books: position, trial balance,
 * ledger, default period, cash group and client balances. Most tests read the shared vouchers and
 * the three periods set up below, so changing an amount or a date there shifts the expected
 * numbers of several tests.
 */
import { expect, test } from 'vitest';
import { groupBalances } from '@/accounting/screen/auxiliaries/auxiliaryGroups';
import {
  buildThirdPartyIndex,
  computePartyBalances,
} from '@/accounting/screen/auxiliaries/thirdPartyIndex';
import { sumClassBalance } from '@/accounting/screen/statements/accountBalances';
import { findShownPeriod } from '@/accounting/screen/statements/defaultPeriod';
import { buildGeneralLedger } from '@/accounting/screen/statements/generalLedger';
import { computePosition } from '@/accounting/screen/statements/periodResult';
import { buildTrialBalance } from '@/accounting/screen/statements/trialBalance';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { aClient, anOrder } from '@/testing/sampleRecords';
import { aVoucher } from '@/testing/sampleVouchers';

/**
 * Three months from August 2026, oldest first. Account ids equal their codes here, so the vouchers
 * can name accounts by code.
 */
const { cuentas, periodos } = buildAccountingSetup('co-1', '2026-08-01', 3);
const [august, september, october] = periodos;

/**
 * Each entry is debit account, credit account, amount. The list runs newest first, and CC-4 stands
 * before CC-3 on the same day, so the code under test has to do its own sorting. The draft of 999
 * must never show up in a figure, and the 50 booked in August is taken back in September.
 */
const vouchers = [
  aVoucher({ date: '2026-10-01' }, ['1110', '4135', 7]),
  aVoucher({ date: '2026-09-30', number: 'CC-4' }, ['519535', '1110', 0.1]),
  aVoucher({ date: '2026-09-30', number: 'CC-3' }, ['519535', '1110', 0.2]),
  aVoucher({ date: '2026-09-12', status: 'BORRADOR' }, ['1110', '4135', 999]),
  aVoucher({ date: '2026-09-02', sourceType: 'REVERSO' }, ['4135', '1120', 50]),
  aVoucher({ date: '2026-09-01' }, ['519535', '1592', 30]),
  aVoucher({ date: '2026-08-31', status: 'REVERSADO' }, ['1120', '4135', 50]),
  aVoucher({ date: '2026-08-03' }, ['1110', '3105', 1000], ['1110', '4135', 200]),
];

// In each case assets equal equity plus result. For September, assets are 1200 - 0.3 - 30 =
// 1169.7; the result is -50 - 30.3 = -80.3; equity is the 1000 of capital plus the 250 earned in
// August.
test.each([
  ['the first month', august, { assets: 1250, equity: 1000, earlierResults: 0, result: 250 }],
  [
    'a loss after a profit',
    september,
    { assets: 1169.7, equity: 1250, earlierResults: 250, result: -80.3 },
  ],
  [
    'both carried on',
    october,
    { assets: 1176.7, equity: 1169.7, earlierResults: 169.7, result: 7 },
  ],
  ['no period', undefined, { assets: 1176.7, equity: 1000, earlierResults: 0, result: 176.7 }],
])('the position balances: %s', (_, period, expected) => {
  const { rows, ...figures } = computePosition(vouchers, cuentas, period);
  expect({ ...figures, assets: sumClassBalance(rows, 'ACTIVO') }).toEqual(expected);
});

// Account 1120 got 50 in August and lost it in September, so it has neither a balance nor a
// movement in October. Account 1110 goes from 1199.7 to 1199.7 + 7 - 5 = 1201.7.
test('the trial balance drops an account that came to nothing, and keeps one that the chart lacks', () => {
  const stray = aVoucher({ date: '2026-10-31' }, ['99', '1110', 5]);
  const rows = buildTrialBalance([stray, ...vouchers], cuentas, october);
  // 99 comes before 1110, which sorting the codes as plain text would not give.
  expect(rows.map(({ codigo }) => codigo)).toEqual([
    '99',
    '1110',
    '1592',
    '3105',
    '4135',
    '519535',
  ]);
  expect(rows.slice(0, 2)).toMatchObject([
    { nombre: 'Cuenta no encontrada' },
    { saldoAnterior: { debito: 1199.7 }, debito: 7, credito: 5, saldoFinal: { debito: 1201.7 } },
  ]);
});

// 1200 less 0.2 for CC-3 is 1199.8, less 0.1 for CC-4 is 1199.7. The array must match in length
// too, so the September draft can't slip in.
test('the ledger runs on from the earlier balance, by date and number', () => {
  expect(buildGeneralLedger(vouchers, '1110', september)).toMatchObject({
    opening: 1200,
    movements: [
      { numero: 'CC-3', saldo: 1199.8 },
      { numero: 'CC-4', saldo: 1199.7 },
    ],
  });
});

// The cases in turn: an existing choice beats today's period, an unknown one falls back to
// today's, and a day outside every period gives the first of the list, which is the newest once
// reversed.
test.each([
  ['2026-08', '2026-09-30', '2026-08'],
  ['gone', '2026-09-30', '2026-09'],
  ['', '2027-01-01', '2026-10'],
])('with the choice "%s" on %s the period is %s', (chosen, today, shown) => {
  expect(findShownPeriod(chosen, periodos.toReversed(), today)?.id).toBe(shown);
});

// By the end of August 1120 holds 50, which must stay out of the 1000 + 200 on 1110.
test('savings are no part of cash and banks', () => {
  expect(groupBalances('CAJA_BANCOS', vouchers, cuentas, august).total).toBe(1200);
});

test('one client is one row, however the lines name him', () => {
  const sale = (party: string, amount: number, fields = {}) =>
    aVoucher(fields, ['1305', '4135', amount, party]);
  // C-1 is reached through its order, a prefixed id, its own id, its name in other spelling and
  // its nit: 1 + 2 + 4 + 8 + 32 = 47. The 16 falls after the end date, the two lines without a
  // party add up to 40, and the settled 5 comes to nothing and gives no row.
  const sales = [
    sale('nombre:Tienda Sol', 1, { sourceId: 'p-1' }),
    sale('CONTACTO-c-1', 2),
    sale('C-1', 4),
    sale('nombre:tienda  SÓL', 8),
    sale('C-1', 16, { date: '2026-10-01' }),
    sale('900.1', 32),
    sale('800-2', 64),
    sale('', 20),
    sale('', 20),
    sale('settled', 5),
    aVoucher({}, ['1105', '1305', 5, 'settled']),
  ];
  const orders = [anOrder({ id: 'p-1', clienteId: 'C-1', clienteNombre: 'Tienda Sol' })];
  const contacts = [
    aClient({ id: 'C-1', nit: '900.1', nombre_negocio: 'Tienda Sol S.A.S.' }),
    aClient({ id: 'CONTACTO-800-2', nit: '800-2', nombre_negocio: 'Banco Andino' }),
  ];
  const index = buildThirdPartyIndex(contacts, orders, [], [], sales);
  const clients = cuentas.filter(({ id }) => id === '1305');
  expect(
    computePartyBalances(index, sales, clients, { hasta: '2026-09-30', sign: 1 }),
  ).toMatchObject([
    { nombre: 'Banco Andino', identificacion: '800-2', saldo: 64 },
    { nombre: 'Tienda Sol', identificacion: 'C-1', saldo: 47 },
    { nombre: 'Nombre no disponible', identificacion: 'Sin identificación', saldo: 40 },
  ]);
});
