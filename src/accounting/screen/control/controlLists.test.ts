/*
 * Checks the rules behind the control lists with small records: which voucher stands for a source,
 * which day a purchase belongs to, which account an expense is debited to and how an incident is
 * put into words. Most records go through the `readStored…` functions first, so the cases give
 * only the fields that matter to them.
 */
import { expect, test } from 'vitest';
import {
  allowedAccountCodes,
  associateAccounts,
} from '@/accounting/screen/control/controlExpenses';
import {
  expenseDebitText,
  sourceKey,
  vouchersBySource,
} from '@/accounting/screen/control/controlLists';
import {
  buildIncidentDetails,
  extractDocumentNumber,
} from '@/accounting/screen/control/incidentDetails';
import { purchaseDate } from '@/accounting/screen/shell/operationLists';
import {
  readStoredAccount,
  readStoredIncident,
  readStoredVoucher,
} from '@/accounting/services/storedLedger';
import { readStoredExpense } from '@/core/records/storedExpense';
import { anOrder } from '@/testing/sampleRecords';

/**
 * The code doubles as the id, since `associateAccounts` compares category codes with account ids.
 * The second account doesn't allow posting, so a category that points to it must not yield a code.
 */
const accounts = [
  { code: '519530', name: 'Papelería', allowsPosting: true },
  { code: '5120', name: 'Arrendamientos', allowsPosting: false },
].map((one) => readStoredAccount({ ...one, id: one.code, accountClass: 'GASTO', active: true }));

// The vouchers are given newest first, the order that `vouchersBySource` relies on. For "a", v0 is
// taken first, v1 replaces it because v0 is reversed, and v2 can't displace v1. For "b" both are
// reversed, so the first one met, v3, stays.
test('a corrected purchase stands by its new voucher, one that was only reversed by its newest', () => {
  const vouchers = [
    ['a', 'REVERSADO'],
    ['a', 'CONTABILIZADO'],
    ['a', 'REVERSADO'],
    ['b', 'REVERSADO'],
    ['b', 'REVERSADO'],
  ].map(([sourceId, status], place) =>
    readStoredVoucher({ id: `v${place}`, sourceType: 'FACTURA_COMPRA', sourceId, status }),
  );
  const idOf = (id: string) => vouchersBySource(vouchers).get(sourceKey('FACTURA_COMPRA', id))?.id;
  expect([idOf('a'), idOf('b')]).toEqual(['v1', 'v3']);
});

// The first receipt has a time in UTC: 01:30 on July 1 is still the evening before in a zone some
// hours behind, 20:30 on June 30 at UTC−5. A plain date has no time to convert and must keep its
// day.
test.each([
  ['the evening of its receipt', '2026-07-01T01:30:58.507Z', '2026-06-30'],
  ['a receipt without a time', '2026-07-01', '2026-07-01'],
  ['its own day while the receipt is unknown', '', '2026-06-29'],
])('a purchase belongs to %s', (_, fechaRecepcion, day) => {
  expect(purchaseDate({ fechaRecepcion, fechaCreacion: '2026-06-29' })).toBe(day);
});

// "513525" is all digits and is kept although no account here has it. "Papelería" becomes its
// code, and "Otra" matches nothing and drops out. Digit entries come first in the result.
test('a role that names its accounts reads by their codes', () => {
  expect(allowedAccountCodes(['Papelería', '513525', 'Otra'], accounts)).toEqual([
    '513525',
    '519530',
  ]);
});

// The results follow the dates, latest first, with the undated expense last. The category "UTILES"
// matches "útiles" despite case, accent and spaces, and its code is trimmed to 519530. "Arriendo"
// leads to 5120, which takes no postings, so its account stays pending.
test('an expense is debited to its own account, else to the posting account of its category', () => {
  const expenses = [
    { cuentaContable: 'Arriendo' },
    { fecha: '2026-09-01', cuentaContable: ' útiles ' },
    { fecha: '2026-09-03', cuentaContable: 'Útiles', codigoCuentaContable: '519595' },
    { fecha: '2026-09-02', cuentaContable: 'Pago Proveedores', origenGasto: 'Costo Mercancia' },
  ].map(readStoredExpense);
  const categories = [
    { nombre: 'UTILES', codigoContable: '519530 ' },
    { nombre: 'Arriendo', codigoContable: '5120' },
  ];
  expect(associateAccounts(expenses, categories, accounts).map(expenseDebitText)).toEqual([
    'Débito 519595',
    'Débito 2205, sin repetir compra',
    'Débito 519530',
    'Cuenta contable pendiente de asociación',
  ]);
});

// The first number wins and comes out in capitals with a hyphen. Letters inside a longer word, as
// in "CAFE 12", or digits that run on into a letter, as in "FE12A", don't make a number.
test.each([
  ['Pago de fv 123 y FC-9', 'FV-123'],
  ['CAFE 12, FE12A', ''],
])('the number in "%s"', (text, number) => {
  expect(extractDocumentNumber(text)).toBe(number);
});

test.each([
  [
    { sourceType: 'FACTURA_ELECTRONICA', sourceId: 'e2' },
    { numeroDocumento: 'FEQ-2', referencia: 'Remisión REM-13', tercero: 'Ana' },
  ],
  [{ sourceType: 'FACTURA_ELECTRONICA', sourceId: 'p' }, { numeroDocumento: 'FEQ-1' }],
  [{ sourceType: 'PEDIDO', sourceId: 'p' }, { referencia: 'Manifiesto cargando número…' }],
  [
    { sourceType: 'COMPRA', sourceId: 'gone' },
    { numeroDocumento: 'Sin número de factura', tercero: 'Sin tercero identificado' },
  ],
  [
    { sourceType: 'PAGO_PROVEEDOR', sourceId: 'x', journalId: 'v' },
    { numeroDocumento: 'FC-7', referencia: 'Pago FC-7' },
  ],
  [
    { sourceType: 'AJUSTE_STOCK', sourceId: 'x', code: 'NUEVO', message: 'SIN__CUENTA' },
    { tipoDocumento: 'AJUSTE STOCK', referencia: 'x', motivo: 'SIN CUENTA' },
  ],
  [
    { sourceType: 'PAGO_OBLIGACION', sourceId: 'x', description: 'Abono', partyName: 'Banco' },
    { tipoDocumento: 'Pago de una deuda', referencia: 'Abono', tercero: 'Banco' },
  ],
])('the incident %o in words', (incident, words) => {
  // The two electronic invoice lists run in parallel: e2 is second among the ids, so its number is
  // the second one, FEQ-2. An incident that names the order's own id gets the main number, FEQ-1.
  const order = anOrder({
    id: 'p',
    facturaNum: 'REM-13',
    clienteNombre: 'Ana',
    manifiestoId: 'm',
    facturaElectronicaNumeroPrincipal: 'FEQ-1',
    facturasElectronicasIds: ['e1', 'e2'],
    facturasElectronicasNumeros: ['FEQ-1', 'FEQ-2'],
  });
  const incidents = [readStoredIncident({ id: 'i', ...incident })];
  const vouchers = [readStoredVoucher({ id: 'v', description: 'Pago FC-7' })];
  // `toMatchObject` compares only the fields that a case lists. The empty map has no number for
  // manifest "m", hence the "cargando número…" text.
  expect(
    buildIncidentDetails(incidents, vouchers, [order], [], [], new Map()).get('i'),
  ).toMatchObject(words);
});
