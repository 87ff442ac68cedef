/*
 * Exposes the accounting operations as callables and joins each to the right it needs. A call
 * passes through one wrapper, which opens a transaction, checks the person, reads the request and
 * hands over to the work; a second wrapper built on it also opens the active books of the company
 * named in the request. Most of the bookkeeping lives in the ledger modules, while the entries
 * here check the request's fields and shape the answer. Manual vouchers are the exception, as
 * their content is assembled here.
 */
import type { LineaComprobante } from '@/accounting/services/accountingRecords';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { requirePerson } from '../access/person';
import type { Callable, Callables, Fields, Transaction, Value } from '../contract';
import { accountOperation } from './ledger/accountOperation';
import { activateCompany } from './ledger/activation';
import {
  type Books,
  openBooks,
  requireBooks,
  requireCompanyId,
  settingsCompanyId,
} from './ledger/books';
import {
  addObligationAccounts,
  addSubaccount,
  changeAccount,
  requireChart,
  requireColor,
  requireName,
} from './ledger/chart';
import { isOperationKind } from './ledger/operationKinds';
import { movePeriod } from './ledger/periods';
import {
  linkExpenses,
  previewReconciliation,
  reconcileBatch,
  requireNothingUnbooked,
} from './ledger/reconciliation';
import { invalid, requireDay, requireId, trimmedOf } from './ledger/requestChecks';
import { postVoucher, readVoucher, reverseVoucher, writeDraft } from './ledger/vouchers';
import { readRequest, recordOf, recordsOf } from './orders/fieldReaders';

/** Any one of the keys is enough; `what` completes "No tienes permiso para …". */
type Right = readonly [what: string, ...keys: PermissionId[]];

/**
 * The first text of each entry is for the error message and the rest are permission keys.
 * `satisfies` checks those keys against the catalog at compile time, while `as const` keeps each
 * entry a tuple that can be spread, as the obligation accounts do to add one more key.
 */
const RIGHT_TO = {
  activate: [
    'activar la contabilidad',
    'contabilidad:configurar_empresa',
    'contabilidad:configurar',
  ],
  editChart: [
    'administrar el catálogo de cuentas',
    'contabilidad:administrar_catalogo',
    'contabilidad:configurar',
  ],
  movePeriods: [
    'administrar los períodos',
    'contabilidad:administrar_periodos',
    'contabilidad:configurar',
  ],
  draft: [
    'crear comprobantes',
    'contabilidad:crear_comprobantes_manuales',
    'contabilidad:crear_borradores',
  ],
  post: ['contabilizar comprobantes', 'contabilidad:contabilizar'],
  reverse: ['reversar comprobantes', 'contabilidad:reversar'],
  reprocess: [
    'reprocesar operaciones',
    'contabilidad:reprocesar_operaciones',
    'contabilidad:crear_borradores',
  ],
  reconcile: [
    'conciliar el histórico',
    'contabilidad:conciliar_historico',
    'contabilidad:crear_borradores',
  ],
} as const satisfies Record<string, Right>;

/**
 * `Place` is what the work acts on: the bare transaction, or books already opened in it.
 */
type Work<Place> = (place: Place, request: Fields, userId: string) => unknown;

/**
 * The right is checked before the request is read, so someone without it learns nothing about the
 * validity of the data. Whatever the work returns becomes the callable's answer.
 */
const withRight =
  ([what, ...keys]: Right, work: Work<Transaction>): Callable =>
  ({ data, caller, db }) =>
    db.transaction((tx) => {
      const person = requirePerson(caller, tx);
      person.requireAny(keys, what);
      return work(tx, readRequest(data), person.userId);
    });

/** In the active books of the company that the request names. */
const inBooks = (right: Right, work: Work<Books>) =>
  withRight(right, (tx, request, userId) =>
    work(requireBooks(tx, requireCompanyId(request.companyId)), request, userId),
  );

/**
 * Kept apart from the books' own accounts, and used through `withRight` rather than `inBooks`, so
 * a chart can be prepared before the company has active books.
 */
const draftChartPath = (companyId: string) => `catalogos_contables_borrador/${companyId}`;

const voucherIdOf = ({ journalId }: Fields) => requireId(journalId, 'Identificador de comprobante');

/** A side that isn't sent is 0; one that is no number fails the voucher's check. */
const sideOf = (value: Value | undefined = 0) => (typeof value === 'number' ? value : Number.NaN);

/**
 * Builds a manual voucher from the request and stores it as a draft. The request id determines the
 * voucher id, which makes a retry harmless: request `abc` gives `MANUAL_abc` both times.
 */
const createManualVoucher: Work<Books> = (books, request, userId) => {
  const sourceId = requireId(request.requestId, 'Identificador de solicitud');
  const comprobanteId = `MANUAL_${sourceId}`;
  // A repeated request ends here with the same id, before its content is read. Changed content
  // under an old request id is therefore ignored, and editing needs another path.
  if (readVoucher(books, comprobanteId)) return { comprobanteId };

  const sent = recordOf(request.comprobante);
  const date = requireDay(sent.date);
  const description = trimmedOf(sent.description);
  if (description.length < 3) throw invalid('Registra una descripción clara del ajuste.');
  // Gaps are filled by position and from the voucher: a second line without id becomes `L2`, and
  // one without description takes the voucher's. Amounts are not corrected here, so a text such as
  // "100" becomes NaN and is left for the voucher's check.
  const lines = recordsOf(sent.lines).map(
    (line, place): LineaComprobante => ({
      id: trimmedOf(line.id) || `L${place + 1}`,
      accountId: trimmedOf(line.accountId),
      description: trimmedOf(line.description) || description,
      debit: sideOf(line.debit),
      credit: sideOf(line.credit),
      thirdPartyId: trimmedOf(line.thirdPartyId),
    }),
  );
  const content = { date, description, sourceType: 'MANUAL', sourceId, lines };
  writeDraft(books, comprobanteId, content, userId);
  return { comprobanteId };
};

export const callables: Callables = {
  activarContabilidadInicial: withRight(RIGHT_TO.activate, activateCompany),

  obtenerCatalogoContableBorrador: withRight(RIGHT_TO.editChart, (tx, { companyId }) => ({
    cuentas: tx.get(draftChartPath(requireCompanyId(companyId)))?.cuentas ?? [],
  })),
  guardarCatalogoContableBorrador: withRight(RIGHT_TO.editChart, (tx, request) => {
    const companyId = requireCompanyId(request.companyId);
    // The chart is checked before it replaces the stored draft, and the caller gets back the
    // accounts as stored, not as sent.
    const cuentas = requireChart(companyId, request.cuentas).map((account) => ({ ...account }));
    tx.set(draftChartPath(companyId), { cuentas, updatedAt: tx.now });
    return { cuentas };
  }),
  crearSubcuentaContable: inBooks(RIGHT_TO.editChart, (books, request) => ({
    cuenta: addSubaccount(books, request),
  })),
  actualizarNombreCuentaContable: inBooks(RIGHT_TO.editChart, (books, { accountId, name }) =>
    changeAccount(books, accountId, { name: requireName(name) }),
  ),
  actualizarColorCuentaContable: inBooks(RIGHT_TO.editChart, (books, { accountId, color }) =>
    changeAccount(books, accountId, { color: requireColor(color) }),
  ),
  asegurarCuentasObligaciones: withRight([...RIGHT_TO.editChart, 'gastos:crear'], (tx, request) => {
    // The right to create expenses is enough here, beyond those for editing the chart. Without
    // open books the call ends quietly, so it can be made for a company that doesn't use
    // accounting.
    const books = openBooks(tx, requireCompanyId(request.companyId));
    if (books) addObligationAccounts(books);
  }),

  cambiarEstadoPeriodoContable: inBooks(RIGHT_TO.movePeriods, (books, request) => {
    const periodoId = requireId(request.periodId, 'Identificador de periodo');
    const estado = trimmedOf(request.targetStatus);
    // The move comes first and the check for unbooked operations second, in the same transaction.
    // The check runs just when a move was reported and the target is `CERRADO`; if it throws, the
    // callable fails instead of answering that the month is closed.
    const hasMoved = movePeriod(books, periodoId, estado);
    if (hasMoved && estado === 'CERRADO') requireNothingUnbooked(books, periodoId);
    return { periodoId, estado };
  }),

  crearComprobanteManual: inBooks(RIGHT_TO.draft, createManualVoucher),
  contabilizarComprobante: inBooks(RIGHT_TO.post, (books, request, userId) => ({
    numero: postVoucher(books, voucherIdOf(request), userId).number,
  })),
  reversarComprobante: inBooks(RIGHT_TO.reverse, (books, request, userId) => {
    const reversal = reverseVoucher(books, voucherIdOf(request), requireDay(request.date), userId);
    return { reversoId: reversal.id, numeroReverso: reversal.number };
  }),

  reprocesarOperacionContable: withRight(RIGHT_TO.reprocess, (tx, request) => {
    const kind = trimmedOf(request.tipo);
    const sourceId = requireId(request.sourceId, 'Identificador de operación');
    // This must come before the books are used, because `accountOperation` looks the kind up in
    // its table of operations without checking it.
    if (!isOperationKind(kind)) throw invalid('Este tipo de operación no se contabiliza.');
    // The request carries no company, so the one in the settings is used. 'reprocess' brings a
    // reversed voucher back even if its source is unchanged, and dates a draft today when the
    // source's own month is closed for good.
    return accountOperation(requireBooks(tx, settingsCompanyId(tx)), kind, sourceId, 'reprocess');
  }),
  conciliarIngresosManifiestos: inBooks(RIGHT_TO.reconcile, (books, request) => {
    // The mode must be one of two exact texts. A missing or misspelled one is rejected, so a
    // reconciliation is never started by default.
    if (request.modo === 'PREVISUALIZAR') return previewReconciliation(books);
    if (request.modo === 'SINCRONIZAR') return reconcileBatch(books, request);
    throw invalid('El modo de conciliación no es válido.');
  }),
  vincularGastosExistentesContabilidad: inBooks(RIGHT_TO.reconcile, linkExpenses),
};
