/*
 * Runs the obligation and budget services against a local cloud project and checks what ends up
 * stored. Helpers schedule obligations under a payee name and read the open instalments back by
 * that name, in order of date, so tests can share the collections. Most tests go through the
 * services from start to end; some lay out records directly, to begin from a state such as an
 * older record or a colleague's payment.
 */
import { deleteDoc, doc, updateDoc } from 'firebase/firestore';
import { beforeEach, expect, test } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { newRequestId } from '@/core/documents/requestIds';
import type { PagoProgramado } from '@/core/records/scheduledPaymentRecord';
import { saveBudgetChanges } from '@/finance/planning/budgetService';
import {
  draftOfPayment,
  newScheduledPaymentForm,
  type ObligationDraft,
  toObligationPayload,
} from '@/finance/planning/obligationForm';
import {
  cancelObligation,
  changeObligation,
  payInstalment,
  scheduleObligation,
} from '@/finance/planning/obligationService';
import { proposePayment, withShares } from '@/finance/planning/paymentRules';
import { readStoredScheduledPayment } from '@/finance/planning/storedScheduledPayment';
import { layOut, signInWith, stored, storedIn } from '../../../local-cloud/testing/testProject';

/**
 * A month's interest on this debt is 1,000,000 × 1.75 % = 17,500, a figure that several tests
 * below rely on.
 */
const DEBT = {
  tipoObligacion: 'DEUDA',
  codigoCuentaContable: '2380',
  capitalInicial: 1_000_000,
  tasaInteresMensual: 1.75,
} as const;

const payloadOf = (draft: ObligationDraft) => toObligationPayload(draft, 'co-1', 'Cuenta');

/** Each test has a payee of its own. */
const schedule = (
  beneficiario: string,
  fields: Partial<ObligationDraft>,
  requestId = newRequestId(),
) =>
  scheduleObligation(
    payloadOf({
      ...newScheduledPaymentForm('512010'),
      beneficiario,
      beneficiarioContactoId: 'P-1',
      fechaProgramada: '2024-01-31',
      frecuencia: 'MENSUAL',
      monto: 100_000,
      ...fields,
    }),
    requestId,
  );

const of = async (collection: string, payee: string) =>
  (await storedIn(collection)).filter(({ beneficiario }) => beneficiario === payee);

/**
 * Paid and cancelled instalments drop out. Dates written YYYY-MM-DD sort correctly as text, so
 * place 0 is the earliest open one, and the places shift as instalments close.
 */
const openOf = async (payee: string) =>
  (await of('pagos_programados', payee))
    .map(readStoredScheduledPayment)
    .filter(({ estado }) => estado === 'PENDIENTE' || estado === 'PARCIAL')
    .sort((one, other) => one.fechaProgramada.localeCompare(other.fechaProgramada));

/**
 * Throws with the payee's name, so a missing instalment is not mistaken for a fault in the payment
 * that follows.
 */
async function nextOf(payee: string): Promise<PagoProgramado> {
  const [next] = await openOf(payee);
  if (!next) throw new Error(`Nothing is open for ${payee}.`);
  return next;
}

/**
 * A record without a pending balance of its own is proposed at its full amount.
 */
const proposalFor = (payment: PagoProgramado) =>
  proposePayment(payment, payment.saldoPendiente ?? payment.monto, '2024-02-01');

beforeEach(async () => {
  await signInWith([
    'gastos:crear',
    'gastos:editar',
    'gastos:eliminar',
    'gastos:gestionar_presupuesto',
  ]);
});

test('A bill is scheduled once, paid in parts, and keeps what was paid when it is changed', async () => {
  // Both calls carry the id 'once': the second gives the same answer and adds nothing, as the 12
  // dates below confirm.
  for (const _ of [1, 2]) expect(await schedule('Rent', {}, 'once')).toBe('12 cuotas programadas.');
  const dates = (await openOf('Rent')).map(({ fechaProgramada }) => fechaProgramada);
  expect(dates).toHaveLength(12);
  // 31 January becomes 29 February in a leap year, yet March is back on the 31st: each date counts
  // from the first one, not from the shortened one before it.
  expect(dates.slice(1, 3)).toEqual(['2024-02-29', '2024-03-31']);

  const part = { ...proposalFor(await nextOf('Rent')), monto: 60_000 };
  // The repeated id 'part' gets the first answer again, and the 60,000 is booked once.
  for (const _ of [1, 2]) expect(await payInstalment(part, 'part')).toEqual({ estado: 'PARCIAL' });
  // Under a new id this is a second payment of 60,000, more than the 40,000 still pending.
  await expect(payInstalment(part, 'again')).rejects.toThrow('SALDO_CAMBIO');
  // A colleague registers the same transfer, whose dialog was open before.
  const colleagues = { ...part, monto: 20_000 };
  // 20,000 would fit into the remaining 40,000. What gives it away is the last argument: this
  // dialog saw 0 applied while 60,000 is stored.
  await expect(payInstalment(colleagues, 'colleague', 0)).rejects.toThrow('SALDO_CAMBIO');
  // One expense in total: neither the repeat nor the two refused payments left another.
  expect(await of('gastos_generales', 'Rent')).toMatchObject([
    { monto: 60_000, codigoCuentaContable: '512010' },
  ]);

  const first = await nextOf('Rent');
  const change = (monto: number) =>
    changeObligation(first, payloadOf({ ...draftOfPayment(first), monto }), newRequestId());
  // An instalment cannot fall below the 60,000 already paid on it. At 120,000 the first has 60,000
  // left, and the eleven after it take the new amount in full.
  await expect(change(50_000)).rejects.toThrow('menor que lo ya abonado');
  await change(120_000);
  expect((await openOf('Rent')).map(({ saldoPendiente }) => saldoPendiente)).toEqual([
    60_000,
    ...Array(11).fill(120_000),
  ]);

  const record = doc(db, 'pagos_programados', first.id);
  // Even with all the permissions granted above, a client can neither write a balance nor delete a
  // record directly; both have to go through the services.
  await expect(updateDoc(record, { saldoPendiente: 0 })).rejects.toThrow();
  await expect(deleteDoc(record)).rejects.toThrow();
});

test.each([
  ['CUOTA_FIJA', { monto: 300_000 }],
  ['CAPITAL_E_INTERES', { capitalProgramado: 300_000 }],
  ['SOLO_CAPITAL', { capitalProgramado: 300_000 }],
] as const)('Paying what is proposed repays a debt in %s exactly', async (modalidadPago, terms) => {
  await schedule(modalidadPago, { ...DEBT, modalidadPago, ...terms });
  // Starts with a partial payment, 100,000 of capital and no interest, so that the proposals which
  // follow must allow for an instalment already begun.
  const part = withShares(proposalFor(await nextOf(modalidadPago)), 100_000, 0);
  await payInstalment(part, newRequestId());
  let repaid = part.capitalPagado;
  // Ends when nothing is open. Each proposal has to close its instalment, otherwise the check on
  // PAGADO fails.
  while ((await openOf(modalidadPago)).length > 0) {
    const paid = proposalFor(await nextOf(modalidadPago));
    expect((await payInstalment(paid, newRequestId())).estado).toBe('PAGADO');
    repaid += paid.capitalPagado;
  }
  expect(repaid).toBeCloseTo(1_000_000, 1);
  // At 300,000 of capital each, three instalments leave 100,000 for a fourth. CUOTA_FIJA repays
  // less capital at first, since interest comes out of the 300,000, and also ends with the fourth.
  // The partial payment adds no record.
  expect(await of('pagos_programados', modalidadPago)).toHaveLength(4);
});

test.each<
  [beyond: string, capital: number, paid: [place: number, capital: number][], left: number[]]
>([
  [
    'its end',
    200_000,
    [
      [0, 40_000],
      [0, 40_000],
      [2, 20_000],
      [0, 90_000],
    ],
    [10_000],
  ],
  [
    'what it asks of an instalment',
    250_000,
    [
      [5, 32_773],
      [1, 62_738],
    ],
    [40_000, 40_000, 40_000, 34_489],
  ],
])(
  'What was paid out of turn repays the debt, also beyond the plan: %s',
  async (payee, capital, paid, left) => {
    // Without interest the amounts are pure capital, so pending balances and capital owed can be
    // compared directly.
    const terms = { modalidadPago: 'SOLO_CAPITAL', tasaInteresMensual: 0 } as const;
    // 200,000 makes five instalments of 40,000. Two are paid, the last gets 20,000 early, and
    // 90,000 on the third exceeds what it asks; 10,000 remains. 250,000 makes six of 40,000 and
    // one of 10,000; after 32,773 and 62,738 the capital owed is 154,489, the sum of the four
    // balances expected.
    await schedule(payee, {
      ...DEBT,
      ...terms,
      capitalInicial: capital,
      capitalProgramado: 40_000,
    });
    let owed = capital;
    const pay = async (place: number, amount: number) => {
      // `place` counts among the instalments open at that moment, so the same place means a later
      // one once an earlier one has closed.
      const payment = (await openOf(payee))[place];
      if (!payment) throw new Error('There is no such instalment.');
      await payInstalment(withShares(proposalFor(payment), amount, 0), newRequestId());
      owed -= amount;
    };
    for (const [place, amount] of paid) await pay(place, amount);
    expect((await openOf(payee)).map(({ saldoPendiente }) => saldoPendiente)).toEqual(left);
    // The next instalment must carry the capital owed on the whole debt, including what was repaid
    // through other instalments.
    expect(await nextOf(payee)).toMatchObject({ saldoCapital: owed });
    // Place 0 each time, because the instalment just paid has left the list.
    for (const amount of left) await pay(0, amount);
    expect(await openOf(payee)).toEqual([]);
    expect(owed).toBe(0);
  },
);

test('The last instalment closes with its capital, though its plan held a whole month of interest', async () => {
  // A weekly instalment whose amount holds a whole month of interest: 1,000,000 + 17,500.
  await layOut({
    'pagos_programados/planned': {
      ...{ ...DEBT, modalidadPago: 'CAPITAL_E_INTERES', frecuencia: 'SEMANAL', modeloVersion: 2 },
      ...{ beneficiario: 'Planned', fechaProgramada: '2024-01-31', estado: 'PENDIENTE' },
      ...{ capitalProgramado: 1_000_000, saldoCapital: 1_000_000, monto: 1_017_500 },
    },
  });
  const paid = proposalFor(await nextOf('Planned'));
  // Seven days of the monthly rate: 1,000,000 × 1.75 × 7 / 3000 = 4,083.33. The instalment closes
  // although 13,416.67 of its planned amount is never paid.
  expect(paid.interesPagado).toBeCloseTo(4083.33);
  expect((await payInstalment(paid, newRequestId())).estado).toBe('PAGADO');
  expect(await openOf('Planned')).toEqual([]);
});

test('Interest that is still due when the capital is repaid is proposed, and closes only as a whole', async () => {
  await schedule('Repaid', { ...DEBT, modalidadPago: 'SOLO_INTERES' });
  const [, second] = await openOf('Repaid');
  if (!second) throw new Error('There is no second instalment.');
  // Repays the entire capital through the second instalment, together with its interest, while the
  // first stays open with 17,500 of interest.
  await payInstalment(withShares(proposalFor(second), 1_000_000, 17_500), newRequestId());

  const overdue = proposalFor(await nextOf('Repaid'));
  // With no capital owed there is nothing to work interest out from, so the pending amount itself
  // is proposed as interest.
  expect(overdue).toMatchObject({ capitalPagado: 0, interesPagado: 17_500 });
  // 7,500 of the 17,500 leaves 10,000, which the next proposal has to ask for exactly.
  const part = await payInstalment(withShares(overdue, 0, 7_500), newRequestId());
  expect(part.estado).toBe('PARCIAL');
  const rest = proposalFor(await nextOf('Repaid'));
  expect(rest.interesPagado).toBe(10_000);
  expect((await payInstalment(rest, newRequestId())).estado).toBe('PAGADO');
  expect(await openOf('Repaid')).toEqual([]);
});

// In turn: an instalment of 17,500 is used up by the first month's interest and repays nothing;
// 2,000 of capital each would take 500 instalments for 1,000,000; a liability account is given to
// an obligation not marked as a debt; and 30 February does not exist.
test.each([
  [{ ...DEBT, modalidadPago: 'CUOTA_FIJA', monto: 17_500 }, 'no alcanza a cubrir el interés'],
  [{ ...DEBT, modalidadPago: 'SOLO_CAPITAL', capitalProgramado: 2_000 }, 'más de 360 cuotas'],
  [{ codigoCuentaContable: '2380' }, 'cuenta contable válida'],
  [{ fechaProgramada: '2024-02-30' }, 'La fecha no es válida.'],
] as const)('%o is refused', async (fields, reason) => {
  await expect(schedule('Refused', fields)).rejects.toThrow(reason);
});

test('A saving books no expense, and an older record with money on it is never deleted', async () => {
  await schedule('Fund', { billetera: 'AHORROS', frecuencia: 'UNICA' });
  await payInstalment(proposalFor(await nextOf('Fund')), newRequestId());
  // Money put into AHORROS is paid like any other instalment but leaves no record among the
  // expenses.
  expect(await of('gastos_generales', 'Fund')).toEqual([]);

  const old = { fechaProgramada: '2024-01-05', monto: 1000, estado: 'PENDIENTE' };
  await layOut({
    'pagos_programados/untouched': old,
    'pagos_programados/begun': { ...old, montoPagado: 400 },
  });
  // As a screen knew them before the payment.
  for (const id of ['untouched', 'begun'])
    await cancelObligation(readStoredScheduledPayment({ ...old, id }));
  // Both were cancelled from a copy without payments, so the stored record decides: the one with
  // no money on it is deleted, the one with 400 paid is kept as CANCELADO.
  expect(await stored('pagos_programados/untouched')).toBeUndefined();
  expect(await stored('pagos_programados/begun')).toMatchObject({
    estado: 'CANCELADO',
    montoPagado: 400,
  });
});

test('An edit of a first-version record keeps the payment that a colleague made meanwhile', async () => {
  const old = { modeloVersion: 1, fechaProgramada: '2024-01-05', monto: 1000, estado: 'PENDIENTE' };
  // Stored as paid in full, while the copy edited below still says PENDIENTE.
  await layOut({ 'pagos_programados/first': { ...old, estado: 'PAGADO', montoAbonado: 1000 } });
  const edited = readStoredScheduledPayment({ ...old, id: 'first' });
  const draft = { ...newScheduledPaymentForm('512010'), beneficiario: 'Old', monto: 1000 };
  expect(await changeObligation(edited, payloadOf(draft), newRequestId())).toBe(
    'Pago actualizado correctamente.',
  );
  // The new payee is saved, but the state and the amount paid come from the stored record, not
  // from the outdated copy.
  expect(await stored('pagos_programados/first')).toMatchObject({
    modeloVersion: 1,
    beneficiario: 'Old',
    estado: 'PAGADO',
    montoAbonado: 1000,
  });
});

test('Saving budgets leaves other accounts and months as they are stored', async () => {
  const path = 'configuracion/presupuestos_mensuales';
  await layOut({ [path]: { '2026-08': { 5305: 1 }, '2026-09': { 5305: 2, 5395: 3, Varios: 4 } } });
  // 0 removes account 5395. 'Varios' goes as well, because the month is rewritten with numeric
  // account codes alone, whereas August is left as it was.
  await saveBudgetChanges('2026-09', { 5395: 0, 519530: 5 });
  const budgets = await stored(path);
  expect([budgets?.['2026-08'], budgets?.['2026-09']]).toEqual([
    { 5305: 1 },
    { 5305: 2, 519530: 5 },
  ]);
});
