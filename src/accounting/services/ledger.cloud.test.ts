/*
 * Drives the bookkeeping of one company end to end: activation and chart, manual vouchers, drafts
 * that follow expenses, period closing, reconciliation of older documents, and permissions.
 * Documents are written through callables, direct client writes or a bulk layout; the resulting
 * vouchers and incidents are then read back and compared as signed amounts per account. The tests
 * share the clock, the signed-in user, the payment account, the period states and the documents,
 * so they must run in the order written. A test that fails or is skipped can therefore break later
 * ones.
 */
import { deleteDoc, doc, updateDoc } from 'firebase/firestore';
import { beforeAll, expect, test, vi } from 'vitest';
import {
  activateAccounting,
  changePeriodStatus,
  createManualJournalEntry,
  createSubaccount,
  ensureLiabilityAccounts,
  getDraftChartOfAccounts,
  linkExistingExpenses,
  postJournalEntry,
  reprocessAccountingOperation,
  reverseJournalEntry,
  saveDraftChartOfAccounts,
  setAutomaticPaymentAccount,
  updateAccountColor,
  updateAccountName,
} from '@/accounting/services/accountingOperations';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import {
  countOpenAccountingIncidents,
  listAccountingIncidents,
  listAccountingPeriods,
  listAccounts,
} from '@/accounting/services/accountingReads';
import {
  previewManifestIncomeReconciliation,
  syncAccountingSources,
} from '@/accounting/services/accountingReconciliation';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { listJournalEntries, subscribeJournalEntries } from '@/accounting/services/journalReads';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { db } from '@/core/cloud/cloudClient';
import { callFunction } from '@/core/documents/callables';
import {
  callsOf,
  layOut,
  removeDocuments,
  signInWith,
  startTimeAt,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

// One company's year: each test goes on from the books that the one before left.

const NIT = '901.234.567-8';
/**
 * The id of the company is its NIT reduced to digits behind a prefix: 901.234.567-8 gives
 * co-9012345678. Change both constants together.
 */
const CO = 'co-9012345678';

/**
 * The start date decides which periods exist: August 2025 to July 2026 come with the activation.
 * The owner given here is deliberately not the signed-in user, so that a test can tell which of
 * the two is stored.
 */
const activationOf = (nit: string) =>
  buildAccountingActivation({
    nombreEmpresa: 'Distribuciones Sol',
    nit,
    marco: 'GRUPO_3',
    fechaInicio: '2025-08-15',
    propietarioId: 'somebody else',
    revisionContadorConfirmada: true,
  });

/**
 * The third party is optional in the tuple because only some accounts ask for one; 1305, for
 * instance, refuses a line without it.
 */
type Line = [accountId: string, debit: number, credit: number, thirdPartyId?: string];

const enter = (requestId: string, date: string, ...lines: Line[]) =>
  enterAs('Ajuste', requestId, date, ...lines);

/**
 * The period sent is always 2026-01, whatever the date. An entry of 2026-08-03 still lands in
 * 2026-08, so these tests also show that the date decides the period and not the client.
 */
const enterAs = (description: string, requestId: string, date: string, ...lines: Line[]) =>
  createManualJournalEntry(CO, requestId, {
    date,
    periodId: '2026-01',
    description,
    lines: lines.map(([accountId, debit, credit, thirdPartyId], place) => ({
      ...{ id: `L${place + 1}`, description: '' },
      ...{ accountId, debit, credit, thirdPartyId },
    })),
  });

/** From the server's side: beside a live list the client answers from that, which may be a moment behind. */
const vouchersOf = async (sourceId: string) =>
  (await storedIn(`empresas/${CO}/comprobantes_contables`))
    .map(readStoredVoucher)
    .filter((voucher) => voucher.sourceId === sourceId)
    .sort((one, other) => one.id.localeCompare(other.id));

/** Debits above zero, credits below. */
const amountsOf = ({ lines }: ComprobanteContable) =>
  Object.fromEntries(lines.map(({ accountId, debit, credit }) => [accountId, debit - credit]));

/**
 * Only an open incident counts. One that was settled stays out of the result, so undefined means
 * that nothing is pending for this source, not that nothing ever happened.
 */
const openIncident = async (sourceId: string) =>
  (await listAccountingIncidents(CO)).find(
    (incident) => incident.sourceId === sourceId && incident.status === 'ABIERTA',
  );
const incidentOf = async (sourceId: string) => (await openIncident(sourceId))?.code;

const saveExpense = (gasto: object) => callFunction('guardarGastoGeneralSeguro', { gasto });
const expenseDocument = (id: string) => doc(db, 'gastos_generales', id);

/**
 * Finds the new id by its beneficiary, so every call needs a name not used before. The returned
 * change sends the whole original expense again with the overrides on top: change({}) therefore
 * restores the first date and amount, and does not keep an earlier override. The voucher id is
 * that of the first booking; a later one for the same expense counts up, as in GASTO_2.
 */
async function anExpense(beneficiario: string, fecha: string) {
  const expense = { fecha, monto: 45000, codigoCuentaContable: '519530', beneficiario };
  await saveExpense(expense);
  const all = await storedIn('gastos_generales');
  const id = String(all.find((one) => one.beneficiario === beneficiario)?.id);
  const change = (more: object) => saveExpense({ ...expense, id, ...more });
  return { id, change, voucherId: `GASTO_1_${id}` };
}

// Fixes today as 17 September 2026, 10:00 in Bogota. Reversal dates, the current period and the
// day on which late expenses are booked below all depend on it. The NIT in the settings must be
// there before the activation, which is checked against it.
beforeAll(async () => {
  await startTimeAt(new Date('2026-09-17T15:00:00Z'));
  await layOut({ 'configuracion/ajustesApp': { settings: { companyNit: NIT } } });
});

test('The company of the settings is activated once, with a sound chart', async () => {
  const owner = await signInWith(['admin:full_access']);
  const other = activationOf('800.111.222-3');
  await expect(activateAccounting(other.empresa, other.configuracion)).rejects.toThrow(
    'El NIT no coincide con el de Ajustes.',
  );
  // Account 1435, the merchandise, is taken out of an otherwise complete chart. The refusal names
  // the missing code, and the company must not be left half written.
  const { empresa, configuracion } = activationOf(NIT);
  const cuentas = configuracion.cuentas.filter(({ code }) => code !== '1435');
  await expect(activateAccounting(empresa, { ...configuracion, cuentas })).rejects.toThrow('1435');
  expect(await stored(`empresas/${CO}`)).toBeUndefined();

  expect(await getDraftChartOfAccounts(CO)).toEqual([]);
  await saveDraftChartOfAccounts(CO, configuracion.cuentas);
  expect(await getDraftChartOfAccounts(CO)).toEqual(configuracion.cuentas);
  // The second activation with the same data is answered, not refused, and reports that the
  // company already existed.
  expect((await activateAccounting(empresa, configuracion)).estado).not.toBe('YA_CONFIGURADA');
  expect((await activateAccounting(empresa, configuracion)).estado).toBe('YA_CONFIGURADA');
  // The owner is the user who made the call, not the propietarioId that was sent.
  expect((await stored(`empresas/${CO}`))?.ownerUserId).toBe(owner.id);

  const flags = { allowsPosting: true, requiresThirdParty: false, requiresCostCenter: false };
  const account = { ...flags, parentId: '5195', code: '519501', name: 'Flores', color: '' };
  // Neither class nor level is part of the request: both are worked out by the operation, here for
  // 519501 under 5195.
  expect(await createSubaccount(CO, account)).toMatchObject({ accountClass: 'GASTO', level: 4 });
  await expect(createSubaccount(CO, account)).rejects.toThrow('Ya existe');
  await expect(
    createSubaccount(CO, { ...account, parentId: '1105', code: '110501' }),
  ).rejects.toThrow('no admite subcuentas');
  // Compared as numbers, because a plain text sort would put 510506 before 5130.
  const codes = (await listAccounts(CO)).map(({ code }) => Number(code));
  expect(codes).toEqual(codes.toSorted((one, other) => one - other));
  expect(codes).toHaveLength(94);
});

test('An account takes a name and a colour, and those that debts need come back', async () => {
  const { cuentas } = accountingPaths(CO);
  await updateAccountName(CO, '2380', 'Socios');
  await updateAccountColor(CO, '2380', '#112233');
  await expect(updateAccountColor(CO, '2380', 'url(x)')).rejects.toThrow(/color/i);
  // Removes a parent and its child, so that the repair has to bring back both levels while 2380,
  // still present, keeps the name and colour given above.
  await removeDocuments(`${cuentas}/2335`, `${cuentas}/233505`);
  await ensureLiabilityAccounts(CO);
  expect(await stored(`${cuentas}/233505`)).toMatchObject({ allowsPosting: true });
  expect(await stored(`${cuentas}/2380`)).toMatchObject({ name: 'Socios', color: '#112233' });
});

// Each row holds the expected reason and two lines that break one rule. The first pair is a single
// cent apart. Half a cent is refused as if the line had no value, even though both sides agree; so
// are a line with both sides filled and a negative amount. Account 5120 fails although a third
// party is given, because it takes no movements itself.
test.each<[string, Line, Line]>([
  ['debe estar balanceado', ['1110', 1000.01, 0], ['1105', 0, 1000]],
  ['un solo valor', ['1110', 0.005, 0], ['1105', 0, 0.005]],
  ['un solo valor', ['1110', 5, 5], ['1105', 5, 5]],
  ['un solo valor', ['1110', -5, 0], ['1105', 0, -5]],
  ['no es una cuenta de movimiento', ['5120', 5, 0, 'C-1'], ['1105', 0, 5]],
  ['requiere identificar un tercero', ['1305', 5, 0], ['1105', 0, 5]],
])('A voucher is refused: %s', async (reason, ...lines) => {
  // The request id can repeat across the rows because a refused voucher leaves nothing behind. The
  // empty list matters later too: the next test expects numbering to start at 1.
  await expect(enter('bad', '2026-09-01', ...lines)).rejects.toThrow(reason);
  expect(await listJournalEntries(CO)).toEqual([]);
});

test('A voucher is created, posted and reversed once, and the live list follows', async () => {
  let live: ComprobanteContable[] = [];
  const leave = subscribeJournalEntries(CO, (list) => {
    live = list;
  });
  // In floating point 0.1 + 0.2 is 0.30000000000000004, not 0.3. The voucher must be accepted all
  // the same, so a strict comparison of the raw sums would break here.
  const lines: Line[] = [
    ['1110', 0.1, 0],
    ['1105', 0.2, 0],
    ['3105', 0, 0.3, 'C-1'],
  ];
  // One day before the start date of the company, hence outside its periods.
  await expect(enter('early', '2025-08-14', ...lines)).rejects.toThrow('ningún período');
  const { comprobanteId: id } = await enter('one', '2026-08-03', ...lines);
  // The same request id gives back the first voucher instead of a second one, so a repeated call
  // after a lost answer does no harm.
  expect(await enter('one', '2026-08-03', ...lines)).toEqual({ comprobanteId: id });
  // The twelve months of the activation ended in July.
  expect((await listAccountingPeriods(CO))[0]?.id).toBe('2026-09');

  // Still a draft at this point: only a posted voucher can be reversed.
  await expect(reverseJournalEntry(CO, id, '2026-09-17')).rejects.toThrow('Solo se puede');
  // The second round repeats both calls on a voucher that is already posted and reversed. It must
  // return the same two numbers; a new CC-000003 would mean that a repetition had booked again.
  for (const _ of [1, 2]) {
    expect(await postJournalEntry(CO, id)).toEqual({ numero: 'CC-000001' });
    const { reversoId, numeroReverso } = await reverseJournalEntry(CO, id, '2026-09-17');
    expect(numeroReverso).toBe('CC-000002');
    await expect(reverseJournalEntry(CO, reversoId, '2026-09-17')).rejects.toThrow('Un reverso');
  }
  // The listener is told of changes some time after the calls return, so the expectation is
  // retried. The reversal, dated in September, comes first with each sign turned round, and the
  // original keeps its lines and its August period.
  await vi.waitFor(() =>
    expect(live.map((voucher) => [voucher.status, voucher.periodId, amountsOf(voucher)])).toEqual([
      ['CONTABILIZADO', '2026-09', { 1110: -0.1, 1105: -0.2, 3105: 0.3 }],
      ['REVERSADO', '2026-08', { 1110: 0.1, 1105: 0.2, 3105: -0.3 }],
    ]),
  );
  leave();
  // Even a user with full access cannot write a voucher directly; changes have to go through the
  // server operations, which keep the balance and numbering rules tested above.
  const direct = updateDoc(doc(db, `empresas/${CO}/comprobantes_contables/${id}`), { lines: [] });
  await expect(direct).rejects.toMatchObject({ code: 'permission-denied' });
});

test('A draft follows its expense; a posted voucher stays and raises an incident', async () => {
  // No payment account has been chosen yet, so the expense is stored but cannot be booked, and the
  // incident says why.
  const { id, change, voucherId } = await anExpense('Papelería', '2026-09-10');
  expect(await incidentOf(id)).toBe('CUENTA_PAGO_SIN_CONFIGURAR');
  await setAutomaticPaymentAccount(CO, '1105');
  expect((await reprocessAccountingOperation('GASTO', id)).estado).toBe('PROCESADO');
  expect(await countOpenAccountingIncidents(CO)).toBe(0);

  await change({ monto: 50000 });
  // Changing the payment account does not touch a draft that already exists: the reprocess finds
  // nothing to do, and the voucher below still credits 1105 and not 1110.
  await setAutomaticPaymentAccount(CO, '1110');
  expect((await reprocessAccountingOperation('GASTO', id)).estado).toBe('SIN_CAMBIOS');
  await postJournalEntry(CO, voucherId);
  // From here on the voucher is posted, so a new amount no longer rewrites it. It stays at 50000
  // with an incident, and setting the expense back to 50000 settles that incident.
  await change({ monto: 60000 });
  expect(await incidentOf(id)).toBe('FUENTE_MODIFICADA_CONTABILIZADA');
  expect((await vouchersOf(id)).map(amountsOf)).toEqual([{ 519530: 50000, 1105: -50000 }]);
  await change({ monto: 50000 });
  expect(await incidentOf(id)).toBeUndefined();

  await reverseJournalEntry(CO, voucherId, '2026-09-17');
  // After a reversal an ordinary edit does not book the expense again; that takes the explicit
  // reprocess below. The length is 1 because the reversal itself is not filed under the id of the
  // expense.
  await updateDoc(expenseDocument(id), { wallet: 'AHORROS' });
  expect(await vouchersOf(id)).toHaveLength(1);
  await reprocessAccountingOperation('GASTO', id);
  expect((await vouchersOf(id)).map(({ status }) => status)).toEqual(['REVERSADO', 'BORRADOR']);
  const expense = await stored(`gastos_generales/${id}`);
  // Deleting the expense takes its draft away and leaves the reversed voucher.
  await deleteDoc(expenseDocument(id));
  expect(await vouchersOf(id)).toHaveLength(1);

  // What was void and comes back is booked again, also when its voucher was reversed meanwhile.
  const comeBack = async () => {
    // A document that is only laid out has no voucher yet, as the later test with the lost expense
    // shows. The update after it is the change that gets it booked.
    await layOut({ [`gastos_generales/${id}`]: { ...expense } });
    await updateDoc(expenseDocument(id), { wallet: 'UTILIDAD' });
  };
  await comeBack();
  // The second number is free again, because the draft that held it was removed with the expense.
  // Once posted and reversed it stays taken, and the next return gets a third voucher.
  await postJournalEntry(CO, `GASTO_2_${id}`);
  await deleteDoc(expenseDocument(id));
  await reverseJournalEntry(CO, `GASTO_2_${id}`, '2026-09-17');
  await comeBack();
  expect((await vouchersOf(id)).map(({ status }) => status)).toEqual([
    ...['REVERSADO', 'REVERSADO', 'BORRADOR'],
  ]);
  // Leaves no draft of this expense behind for the tests that follow.
  await deleteDoc(expenseDocument(id));
});

test('A closing period takes postings only, a closed one nothing', async () => {
  const { id, change, voucherId } = await anExpense('Imprenta', '2026-07-10');
  // An open period cannot jump to closed. It passes through EN_CIERRE, and from there a remaining
  // draft still holds it back.
  await expect(changePeriodStatus(CO, '2026-07', 'CERRADO')).rejects.toThrow('no puede pasar');
  await changePeriodStatus(CO, '2026-07', 'EN_CIERRE');
  await expect(changePeriodStatus(CO, '2026-07', 'CERRADO')).rejects.toThrow('tiene borradores');

  // The draft belongs to July, which is closing, so it cannot follow the expense to September. It
  // is blocked from posting as long as the two disagree.
  await change({ fecha: '2026-09-10' });
  expect(await incidentOf(id)).toBe('PERIODO_NO_ABIERTO');
  await expect(postJournalEntry(CO, voucherId)).rejects.toThrow('bloqueado');
  // Sends the July date again. Draft and expense agree, the block is lifted, and posting is still
  // allowed while the period is closing.
  await change({});
  await postJournalEntry(CO, voucherId);
  // An expense dated in a closing period gets no draft there. The period cannot close over an
  // unbooked expense, so the date has to move to August first.
  const late = await anExpense('Taxi', '2026-07-31');
  await expect(changePeriodStatus(CO, '2026-07', 'CERRADO')).rejects.toThrow('sin comprobante');
  await late.change({ fecha: '2026-08-01' });
  // 04:00 UTC on 1 August is 23:00 on 31 July in Bogota, so this delivery counts for July and can
  // hold up its closing.
  const order = {
    facturaNum: 'FV-7',
    clienteNombre: 'Tienda Ana',
    entregaInfo: { status: 'ENTREGADO_PARCIAL', fechaEntrega: new Date('2026-08-01T04:00:00Z') },
  };
  await layOut({ 'pedidos/july': { ...order, estado: 'ENTREGADO' } });
  await expect(changePeriodStatus(CO, '2026-07', 'CERRADO')).rejects.toThrow(
    'entregas parciales sin aprobar: FV-7 (Tienda Ana).',
  );
  // One that goes out again is a sale of the day on which it arrives.
  await layOut({ 'pedidos/july': { ...order, estado: 'FACTURADO' } });
  await changePeriodStatus(CO, '2026-07', 'CERRADO');

  // September is still running on the 17th, so it may start closing but not finish. Going back to
  // ABIERTO is possible from EN_CIERRE, and the tests below need September open.
  await changePeriodStatus(CO, '2026-09', 'EN_CIERRE');
  await expect(changePeriodStatus(CO, '2026-09', 'CERRADO')).rejects.toThrow('no ha terminado');
  await changePeriodStatus(CO, '2026-09', 'ABIERTO');

  const closed = 'El período 2026-07 está cerrado.';
  await expect(changePeriodStatus(CO, '2026-07', 'ABIERTO')).rejects.toThrow(closed);
  await expect(reverseJournalEntry(CO, voucherId, '2026-07-31')).rejects.toThrow(closed);
  await expect(enter('late', '2026-07-31', ['1110', 5, 0], ['1105', 0, 5])).rejects.toThrow(closed);
  // An unchanged expense of a closed period is no problem: its voucher still matches it.
  expect((await reprocessAccountingOperation('GASTO', id)).estado).toBe('SIN_CAMBIOS');
  // A reversal would stay without the new voucher.
  await change({ monto: 54000 });
  expect((await openIncident(id))?.message).toMatch(/cerrado. No reverses .* comprobante manual/);
  const [posted] = await vouchersOf(id);
  // The description carries the number of the posted voucher, and 9000 is the difference: 54000 -
  // 45000 the first time, 63000 - 54000 the second. The incident goes away only after the voucher
  // is posted and the expense reprocessed. Neither line touches 519530, so the account of the
  // expense is not required for that.
  const bookByHand = async (requestId: string) => {
    const name = `Diferencia de ${posted?.number}`;
    await enterAs(name, requestId, '2026-09-17', ['1105', 9000, 0], ['1110', 0, 9000]);
    await postJournalEntry(CO, `MANUAL_${requestId}`);
    await reprocessAccountingOperation('GASTO', id);
  };
  await bookByHand('difference');
  expect(await incidentOf(id)).toBeUndefined();
  // Each further difference asks for a voucher of its own.
  await change({ monto: 63000 });
  // The first manual voucher covered only the first difference, so another reprocess alone must
  // not settle the new one.
  await reprocessAccountingOperation('GASTO', id);
  expect(await incidentOf(id)).toBe('FUENTE_MODIFICADA_PERIODO_CERRADO');
  await bookByHand('another');
  expect(await incidentOf(id)).toBeUndefined();
  // The posted voucher now stands for an expense that is gone, which has an incident code of its
  // own.
  await deleteDoc(expenseDocument(id));
  expect(await incidentOf(id)).toBe('FUENTE_CAMBIO_CONTABILIZADA');

  const forgotten = await anExpense('Notaría', '2026-07-20');
  expect((await openIncident(forgotten.id))?.message).toMatch(/cerrado. Reprocesa/);
  // July is closed, so an explicit reprocess books the expense on the current day, 17 September,
  // instead of on its own date.
  await reprocessAccountingOperation('GASTO', forgotten.id);
  expect(await incidentOf(forgotten.id)).toBeUndefined();
  expect(await vouchersOf(forgotten.id)).toMatchObject([{ date: '2026-09-17' }]);
  // Voucher and expense now differ in date for good. Saving the expense unchanged must not report
  // that as a modification.
  await forgotten.change({});
  expect(await incidentOf(forgotten.id)).toBeUndefined();
  await deleteDoc(expenseDocument(forgotten.id));
});

test('The history is reconciled: sales without their VAT, purchases, payments', async () => {
  // The amounts are chosen to divide evenly by 1.19: a total of 119000 is 100000 of income and
  // 19000 of VAT, and a cost of 83300 is 70000 without VAT.
  const delivered = (estadoFinal: string, more: object) => ({
    clienteId: 'C-1',
    total: 119000,
    costoMercanciaSnapshot: 83300,
    items: [{ sku: 'A', precio: 11900, qty: 10, subtotal: 119000 }],
    // The evening of the 15th in Bogota.
    entregaInfo: { fechaEntrega: new Date('2026-09-16T01:00:00Z') },
    registroEntrega: { estadoFinal, ...more },
  });
  const full = delivered('ENTREGADO_TOTAL', {
    recaudo: { monto: 119000, montoEfectivo: 69000, montoTransferencia: 50000 },
  });
  // Eight of ten units at 11900 make 95200, of which 80000 is income. The money collected is not
  // split into cash and transfer, so it cannot be assigned to an account.
  const partial = delivered('ENTREGADO_PARCIAL', {
    items: [{ sku: 'A', precio: 11900, cantidadSolicitada: 10, cantidadEntregada: 8 }],
    recaudo: { monto: 95200 },
  });
  // 700000 plus 19 % is 833000, and PAN adds 1000 without VAT, which gives the invoice total of
  // 834000. This line is also what marks PAN as exempt for the sales further down.
  const lineas = [
    { sku: 'A', cantidad: 100, precioUnitario: 7000 },
    { sku: 'PAN', cantidad: 10, precioUnitario: 100, ivaPorcentaje: 0 },
  ];
  // Three orders must stay out: the unapproved partial delivery, the voided one, and the one
  // delivered a day before the company's books begin.
  await layOut({
    'pedidos/full': full,
    'pedidos/partial': { ...partial, novedadGestionada: true },
    'pedidos/unapproved': partial,
    'pedidos/voided': { ...full, estado: 'ANULADO' },
    'pedidos/old': { ...full, entregaInfo: { fechaEntrega: '2025-08-14' } },
    // Older orders hold the day as a text, or only their own.
    'pedidos/text': {
      ...delivered('ENTREGADO_TOTAL', {}),
      total: 0,
      costoMercanciaSnapshot: 0,
      entregaInfo: { fechaEntrega: '2026-09-14' },
    },
    'pedidos/undated': {
      ...delivered('ENTREGADO_TOTAL', {}),
      total: 0,
      costoMercanciaSnapshot: 0,
      entregaInfo: null,
      fecha: '2026-09-13',
    },
    'pedidos/exempt': {
      ...full,
      costoMercanciaSnapshot: null,
      items: [{ sku: 'pan', subtotal: 1 }],
    },
    'pedidos/damaged': { ...delivered('ENTREGADO_TOTAL', {}), total: 'mucho' },
    'facturas_compra/FC-1': {
      proveedor: 'Andina',
      fechaCreacion: '2026-09-02',
      total: 834000,
      lineas,
    },
    'pagos_proveedores/paid': {
      facturaCompraId: 'FC-1',
      monto: 4000,
      fecha: '2026-09-03',
      cuentaPagoContable: '1105',
    },
    'pagos_proveedores/orphan': { facturaCompraId: 'FC-0', monto: 9, fecha: '2026-09-03' },
  });
  const preview = await previewManifestIncomeReconciliation(CO);
  // The orders come by day, then by id: the 13th, the 14th, then four of the 15th. The one
  // difference in payments is the orphan, the one pending cost is the exempt order, and the 95200
  // is the collection of the partial delivery.
  expect(preview).toMatchObject({
    pedidoIds: ['undated', 'text', 'damaged', 'exempt', 'full', 'partial'],
    pagosConDiferencias: 1,
    costosHistoricosPendientes: 1,
    comprobantesFaltantes: 8,
    recaudoSinClasificar: 95200,
  });
  const unknown = Array.from({ length: 80 }, (_, place) => `gone-${place}`);
  // The repeated id is counted once: 86 distinct orders, one purchase and two payments make 89.
  // Three are booked without trouble (full, FC-1, paid) and four raise incidents (partial, exempt,
  // damaged, orphan). The 80 unknown ids and the two orders with a zero total change nothing.
  const orderIds = [...preview.pedidoIds, ...unknown, 'full'];
  expect(await syncAccountingSources(CO, orderIds, preview.compraIds, preview.pagoIds)).toEqual({
    procesados: 89,
    actualizados: 3,
    sinCambios: 82,
    incidencias: 4,
  });
  // Pins into how many calls the preview and the sync together divide this work.
  expect(await callsOf('conciliarIngresosManifiestos')).toHaveLength(5);

  const booked = async (id: string) => [
    await incidentOf(id),
    ...(await vouchersOf(id)).map(amountsOf),
  ];
  const collection = { 1105: 69000, 1110: 50000, 1305: -119000 };
  // 01:00 UTC on the 16th is still the 15th in Bogota, and the voucher must carry the local day.
  expect((await vouchersOf('full'))[0]?.date).toBe('2026-09-15');
  // Per source: the incident first, then the vouchers by id, which puts the collection before the
  // sale. For the partial delivery the cost is 83300 × 0.8 / 1.19 = 56000. The exempt order finds
  // PAN despite its lower case, so the whole 119000 is income; lacking a cost, it gets no cost
  // lines. The damaged total yields an incident and no voucher.
  expect(
    await Promise.all(
      ['full', 'partial', 'exempt', 'damaged', 'FC-1', 'paid', 'orphan'].map(booked),
    ),
  ).toEqual([
    [
      undefined,
      collection,
      { 1305: 119000, 4135: -100000, 240899: -19000, 6135: 70000, 1435: -70000 },
    ],
    [
      'RECAUDO_SIN_METODO',
      { 1305: 95200, 4135: -80000, 240899: -15200, 6135: 56000, 1435: -56000 },
    ],
    ['COSTO_HISTORICO_FALTANTE', collection, { 1305: 119000, 4135: -119000 }],
    ['COMPROBANTE_DESCUADRADO'],
    [undefined, { 1435: 701000, 240810: 133000, 2205: -834000 }],
    [undefined, { 2205: 4000, 1105: -4000 }],
    ['FUENTE_YA_NO_CONTABILIZABLE'],
  ]);
  // The dot after the currency sign accepts whatever kind of space the formatter puts there.
  expect((await openIncident('orphan'))?.description).toMatch(/FC-0: \$.9 del 2026-09-03$/);
});

test('An expense whose draft was never made is found by the reconciliation', async () => {
  // Laid out directly, so no draft exists until the reconciliation asks for one. The credit goes
  // to 1110 because that payment account was set in an earlier test and still applies.
  await layOut({
    'gastos_generales/lost': {
      ...{ fecha: '2026-09-10', monto: 45000, codigoCuentaContable: '519530', beneficiario: 'Luz' },
    },
  });
  const { gastoIds } = await previewManifestIncomeReconciliation(CO);
  expect(gastoIds).toContain('lost');
  await syncAccountingSources(CO, [], [], [], gastoIds);
  expect((await vouchersOf('lost')).map(amountsOf)).toEqual([{ 519530: 45000, 1110: -45000 }]);
});

test('What a partial delivery brings back leaves the cost of the sale at its own cost', async () => {
  const line = (sku: string, precio: number, qty: number, cantidadEntregada: number) => ({
    ...{ sku, precio, qty },
    ...{ cantidadSolicitada: qty, cantidadEntregada },
  });
  // Ordered: 119000 of A, 71400 of B and two free units of B, 190400 in all. Kept: eight of A,
  // twenty of B and one free B, worth 166600, or 140000 without VAT.
  const items = [line('A', 11900, 10, 8), line('B', 3570, 20, 20), line('B', 0, 2, 1)];
  const short = {
    items,
    clienteId: 'C-1',
    total: 190400,
    costoMercanciaSnapshot: 10 * 9520 + 22 * 2380,
    costosUnitariosSnapshot: { A: 9520, B: 2380 },
    novedadGestionada: true,
    entregaInfo: { fechaEntrega: new Date('2026-09-15T15:00:00Z') },
    registroEntrega: { estadoFinal: 'ENTREGADO_PARCIAL', items },
  };
  // The office has struck the undelivered units off the order.
  const delivered = [line('A', 11900, 8, 8), line('B', 3570, 20, 20), line('B', 0, 1, 1)];
  await layOut({
    'pedidos/short': short,
    'pedidos/edited': { ...short, items: delivered, total: 166600 },
  });
  // Both forms of the order must give the same voucher. The cost is counted by units, 8 × 8000 +
  // 21 × 2000 = 106000. Sharing out the total cost by sales value would give 124000 × 166600 /
  // 190400 = 108500, which is wrong because A and B have different margins.
  for (const id of ['short', 'edited']) {
    await reprocessAccountingOperation('PEDIDO', id);
    expect((await vouchersOf(id)).map(amountsOf)).toMatchObject([
      { 4135: -140000, 6135: 8 * 8000 + 21 * 2000 },
    ]);
  }
});

test('The cost of a sale is that of the goods that the client keeps, each without its own VAT', async () => {
  const line = (sku: string, precio: number, qty: number) => ({
    ...{ sku, precio, qty },
    ...{ cantidadSolicitada: qty, cantidadEntregada: qty },
  });
  // PAN was bought without VAT. The office took 4 units of A off the order after the delivery.
  const order = {
    items: [line('A', 11900, 6), line('PAN', 1000, 50)],
    clienteId: 'C-1',
    total: 121400,
    costoMercanciaSnapshot: 10 * 9520 + 50 * 900,
    costosUnitariosSnapshot: { A: 9520, PAN: 900 },
    entregaInfo: { fechaEntrega: new Date('2026-09-15T15:00:00Z') },
    registroEntrega: {
      estadoFinal: 'ENTREGADO_TOTAL',
      items: [line('A', 11900, 10), line('PAN', 1000, 50)],
    },
  };
  // PAN is known to be exempt from the purchase FC-1 laid out two tests earlier; without that
  // document its cost would not be told apart from a taxed one.
  await layOut({ 'pedidos/reduced': order });
  await reprocessAccountingOperation('PEDIDO', 'reduced');
  // The quantities come from the order (6 of A), not from the delivery record (10). A loses its 19
  // %, 9520 to 8000, while PAN keeps its full 900, so the cost is 48000 + 45000 = 93000.
  expect((await vouchersOf('reduced')).map(amountsOf)).toMatchObject([
    { 4135: -(60000 + 50000), 6135: 6 * 8000 + 50 * 900, 1435: -(6 * 8000 + 50 * 900) },
  ]);
});

test('Older expenses find their accounts by name', async () => {
  // The three names that contain "gas" lead to three different accounts, so a match on those
  // letters alone would not do. The last two differ only in case and have no account.
  const names = [
    'Floristería',
    'Gasolina',
    'Gas natural',
    'Entregas',
    'Arrendamiento',
    'arrendamiento',
  ];
  await layOut({
    'configuracion/cuentas_gastos': {
      items: [{ nombre: 'FLORISTERIA', codigoContable: '519501' }],
    },
    ...Object.fromEntries(
      names.map((cuentaContable, place) => [
        `gastos_generales/old-${place}`,
        { cuentaContable, monto: 10, fecha: '2026-09-01' },
      ]),
    ),
  });
  // Six expenses, four linked. The pending count is 1 and not 2 because the two spellings of the
  // rent are one name. Floristería reaches 519501, the subaccount created in the first test,
  // through an entry without accent in the settings.
  expect(await linkExistingExpenses(CO)).toEqual({ actualizados: 4, pendientes: 1 });
  const debited = names.map(
    async (_, place) => (await vouchersOf(`old-${place}`))[0]?.lines[0]?.accountId,
  );
  expect(await Promise.all(debited)).toEqual([
    '519501',
    '519535',
    '513555',
    '51355002',
    undefined,
    undefined,
  ]);
});

test('Who only reads the books changes nothing', async () => {
  await signInWith(['contabilidad:ver']);
  // Settled rather than awaited one by one, so that each attempt is made even though the first
  // already fails. A call that succeeded would have no reason and so fail the check below.
  const tries = await Promise.allSettled([
    enter('mine', '2026-09-01', ['1110', 5, 0], ['1105', 0, 5]),
    postJournalEntry(CO, 'REMISION_1_full'),
    changePeriodStatus(CO, '2026-09', 'EN_CIERRE'),
    reprocessAccountingOperation('PEDIDO', 'full'),
    setAutomaticPaymentAccount(CO, '1105'),
  ]);
  for (const refusal of tries) {
    // Matched as a pattern because callables put a prefix in front of the code.
    expect(refusal).toMatchObject({ reason: { code: expect.stringMatching(/permission-denied/) } });
  }
});

test('A month is closed for good only once its last day is over', async () => {
  const close = () => changePeriodStatus(CO, '2026-09', 'CERRADO');
  // 10:00 in Bogota on the last day of the month: the day has begun but is not over.
  await startTimeAt(new Date('2026-09-30T15:00:00Z'));
  // The previous test left a user signed in who may only read.
  await signInWith(['contabilidad:ver', 'admin:full_access']);
  await changePeriodStatus(CO, '2026-09', 'EN_CIERRE');
  await expect(close()).rejects.toThrow('no ha terminado');
  // 01:00 on 1 October in Bogota. The refusal now names the drafts left by earlier tests, which
  // shows that the check on the date has been passed.
  await startTimeAt(new Date('2026-10-01T06:00:00Z'));
  await expect(close()).rejects.toThrow('tiene borradores');
});
