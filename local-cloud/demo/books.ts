/*
 * Builds the demo company's ledger out of the operations already stored. It first leaves two
 * operations incomplete, then, in a second transaction, activates the books, drafts an opening
 * voucher, and books the operations by date with a cash deposit as the months change. The
 * opening's inventory is worked out last, from today's stock less what the bookings moved, so the
 * opening is written twice and posted after everything else. Signed amounts run through all of it:
 * positive is a debit, negative a credit.
 */
import { isReceivedPurchase, purchaseDate } from '@/accounting/screen/shell/operationLists';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { bogotaDayOf } from '@/core/calendar/bogotaDate';
import { addDays } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readStoredProduct } from '@/core/records/storedProduct';
import { buildSkuCostMap } from '@/purchasing/services/merchandiseCosts';
import { textOf } from '../access/person';
import { accountOperation } from '../callables/ledger/accountOperation';
import { activateCompany } from '../callables/ledger/activation';
import { type Books, openBooks } from '../callables/ledger/books';
import { OPERATION_KINDS } from '../callables/ledger/operationKinds';
import { movePeriod } from '../callables/ledger/periods';
import { listOperations } from '../callables/ledger/reconciliation';
import { type Entry, partyOf, toLines } from '../callables/ledger/sources/operationPlan';
import { shareWithoutVat } from '../callables/ledger/sources/vatRates';
import {
  postVoucher,
  readVoucher,
  reverseVoucher,
  type Voucher,
  writeDraft,
} from '../callables/ledger/vouchers';
import { recordOf } from '../callables/orders/fieldReaders';
import { type Database, Moment, type Question, type Transaction } from '../contract';
import { toFields } from './records';
import type { DemoWorld } from './world';

const ACCOUNTANT = 'laura-gomez';
const OPENING = 'MANUAL_apertura';
const OWNERS = 'nombre:Socios fundadores';
/** Pesos of a company with 450 orders in 13 months. */
const OPENING_BANK = 30_000_000;
/** So many days of operations wait for the accountant. */
const DAYS_IN_DRAFT = 3;

/** An entry with its third party. */
type Balance = readonly [entry: Entry, party: string];

/** Makes the books from what is stored, as an accountant would have kept them. */
export function layOutBooks(world: DemoWorld, db: Database): void {
  const { calendar, scale, size } = world;
  // Has to come before the booking, which should meet these two operations in their incomplete
  // state.
  db.transaction((tx) => leaveTwoLooseEnds(tx, world));
  db.transaction((tx) => {
    const books = activate(tx, `${calendar.month(-size.bookedMonths)}-01`, world.now);

    // The opening takes the first number, and learns its inventory when the rest is booked.
    const balances = openingBalances(books, scale);
    writeOpening(books, balances, 0);
    const inventoryMoved = bookOperations(books, world);
    // Chosen so that the ledger ends at today's stock: with stock worth 50 million and bookings
    // that added 8, the company opens with 42. Same id as before, so the draft is written over.
    writeOpening(books, balances, stockValue(books) - inventoryMoved);
    postVoucher(books, OPENING, ACCOUNTANT);

    for (const { id } of tx.find(books.paths.periodos)) {
      // Older months take both steps, through EN_CIERRE to CERRADO. In September, July stops at
      // EN_CIERRE, while June and earlier are closed. This comes after the bookings, which are
      // dated in these months.
      if (id < calendar.month(-1)) movePeriod(books, id, 'EN_CIERRE');
      if (id < calendar.month(-2)) movePeriod(books, id, 'CERRADO');
    }
  });
}

const deliveredSince = (moment: Date): Question => ({
  where: [['entregaInfo.fechaEntrega', '>=', Moment.fromMillis(moment.getTime())]],
});

/** What the two open incidents come of: a delivery without its cost, and an expense without an account. */
function leaveTwoLooseEnds(tx: Transaction, { calendar, now }: DemoWorld): void {
  const delivery = tx
    .find('pedidos', {
      ...deliveredSince(calendar.moment(calendar.day(-10), '00:00')),
      orderBy: [['entregaInfo.fechaEntrega', 'desc']],
    })
    .find(({ fields }) => recordOf(fields.entregaInfo).status === 'ENTREGADO_TOTAL');
  // An undefined value removes the field. When no full delivery is found in the last ten days,
  // nothing is changed.
  if (delivery) tx.update(delivery.path, { costoMercanciaSnapshot: undefined });
  tx.set(
    'gastos_generales/gasto-varios',
    toFields({
      fecha: calendar.day(-2),
      monto: 27000,
      cuentaContable: 'VARIOS',
      beneficiario: 'Cerrajería La Llave',
      observacion: 'Copias de llaves',
      createdAt: now,
      updatedAt: now,
    }),
  );
}

function activate(tx: Transaction, fechaInicio: string, now: Date): Books {
  const { companyName, companyNit } = recordOf(tx.get('configuracion/ajustesApp')?.settings);
  const activation = buildAccountingActivation({
    nombreEmpresa: textOf(companyName),
    nit: textOf(companyNit),
    marco: 'GRUPO_3',
    fechaInicio,
    propietarioId: ACCOUNTANT,
    revisionContadorConfirmada: true,
  });
  const { id } = activation.empresa;
  activateCompany(tx, toFields(activation), ACCOUNTANT);
  tx.merge(`empresas/${id}`, { automatizacionContable: { cuentaPagoEgresos: '1110' } });
  const books = openBooks(tx, id, now);
  // Throwing undoes the activation as well, since it belongs to the same transaction.
  if (!books) throw new Error('The books of the demo company were not opened.');
  return books;
}

/** Invoices from before the start, less what was paid before it. */
function owedToSuppliers({ tx, startDate }: Books): Balance[] {
  const owed = new Map<string, number>();
  const payments = tx.find('pagos_proveedores');
  for (const { id, fields } of tx.find('facturas_compra')) {
    // An invoice of 1000 with 400 paid before the start leaves 600 owed. One that doesn't count
    // yet begins at 0, so a payment made before the start turns it negative and stands as an
    // advance to the supplier.
    let amount =
      isReceivedPurchase(fields) && purchaseDate(fields) < startDate
        ? toFiniteNumber(fields.total)
        : 0;
    for (const { fields: paid } of payments) {
      if (paid.facturaCompraId === id && bogotaDayOf(paid.fecha) < startDate) {
        amount -= toFiniteNumber(paid.monto);
      }
    }
    const party = partyOf(fields.proveedorContactoId, fields.proveedor);
    owed.set(party, (owed.get(party) ?? 0) + amount);
  }
  return [...owed].map(([party, amount]) => [['2205', -amount], party]);
}

/** What the loan's next instalment says is owed, and the capital that the books will see paid. */
function owedOnLoan(books: Books): Balance[] {
  const next = books.tx
    .find('pagos_programados', { orderBy: [['fechaProgramada', 'asc']] })
    .find(({ fields }) => fields.tipoObligacion === 'DEUDA' && fields.estado !== 'PAGADO')?.fields;
  if (!next) return [];
  // The booked payments will bring the debt down again, so their capital is added to the present
  // balance: 8 million still owed and 1.5 million paid within the books open at 9.5 million, and
  // end at 8.
  const owed = listOperations(books, 'PAGO_OBLIGACION').reduce(
    (sum, { fields }) => sum + toFiniteNumber(fields.capitalPagado),
    toFiniteNumber(next.saldoCapital),
  );
  const party = partyOf(next.beneficiarioContactoId, next.beneficiario);
  return [[[textOf(next.codigoCuentaContable), -owed], party]];
}

const openingBalances = (books: Books, scale: number): Balance[] => [
  [['1110', Math.round(OPENING_BANK * scale)], ''],
  ...owedOnLoan(books),
  ...owedToSuppliers(books),
];

function writeManual(
  books: Books,
  id: string,
  { date, description }: Pick<Voucher, 'date' | 'description'>,
  balances: readonly Balance[],
): void {
  // toLines runs once for each balance, so the lines are numbered anew over the whole voucher to
  // keep their ids distinct.
  const lines = balances
    .flatMap(([entry, party]) => toLines(books, [entry], description, party))
    .map((line, place) => ({ ...line, id: `L${place + 1}` }));
  writeDraft(books, id, { date, description, sourceType: 'MANUAL', lines }, ACCOUNTANT);
}

function writeOpening(books: Books, balances: readonly Balance[], inventory: number): void {
  // Sums run in whole cents, so that the voucher balances exactly.
  const toCents = (pesos: number) => Math.round(pesos * 100);
  const all: Balance[] = [[['1435', toCents(inventory) / 100], ''], ...balances];
  // The owners' capital is whatever makes the voucher balance: inventory 100, bank 50 and
  // suppliers -30 add up to 120, which is entered as -120.
  const capital = all.reduce((cents, [[, amount]]) => cents + toCents(amount), 0) / 100;
  writeManual(books, OPENING, { date: books.startDate, description: 'Saldos iniciales' }, [
    ...all,
    [['3105', -capital], OWNERS],
  ]);
}

/** Today's stock at its cost without VAT. */
function stockValue(books: Books): number {
  const products = books.tx.find('productos').map(({ fields }) => readStoredProduct(fields));
  const costs = buildSkuCostMap(products);
  return products.reduce((sum, { sku, stock_disponible }) => {
    // A product without a known cost adds nothing, and a negative stock counts as zero.
    const cost = (costs.get(normalizeSkuKey(sku)) ?? 0) * shareWithoutVat(books, sku);
    return sum + Math.max(0, toFiniteNumber(stock_disponible)) * cost;
  }, 0);
}

/** Month by month, so that the numbers follow the dates. Gives the pesos by which the inventory has moved. */
function bookOperations(books: Books, { calendar }: DemoWorld): number {
  const operations = OPERATION_KINDS.flatMap((kind) => listOperations(books, kind)).sort(
    (one, other) => one.plan.date.localeCompare(other.plan.date),
  );
  // With today the 17th, operations up to the 13th are posted, and those from the 14th on stay
  // drafts.
  const isDue = (date: string) => date < calendar.day(-DAYS_IN_DRAFT);
  const corrected = operations.findLast(({ kind, plan }) => kind === 'GASTO' && isDue(plan.date));

  const moved = new Map<string, number>();
  const settle = (id: string, date: string) => {
    // Drafts count in the sums as well as posted vouchers, so the opening inventory already allows
    // for them.
    const voucher = isDue(date) ? postVoucher(books, id, ACCOUNTANT) : readVoucher(books, id);
    for (const { accountId, debit, credit } of voucher?.lines ?? []) {
      moved.set(accountId, (moved.get(accountId) ?? 0) + debit - credit);
    }
  };
  const takeCashToBank = (date: string) => {
    // Whole pesos go to the bank and any fraction stays in cash, so the cash account never falls
    // below zero through a deposit.
    const cash = Math.floor(moved.get('1105') ?? 0);
    if (cash <= 0) return;
    const id = `MANUAL_consignacion-${date}`;
    writeManual(books, id, { date, description: 'Consignación del efectivo del mes' }, [
      [['1110', cash], ''],
      [['1105', -cash], ''],
    ]);
    // Settling the deposit takes the cash out of the running sum; otherwise the next month would
    // deposit it again.
    settle(id, date);
  };

  let month = books.startDate.slice(0, 7);
  const enterMonthOf = (date: string) => {
    if (date.startsWith(month)) return;
    month = date.slice(0, 7);
    // The first operation of a new month triggers the deposit, dated the day before that month:
    // one of 2 July makes it 30 June. It has to happen before that operation is booked, or its
    // cash would go along.
    takeCashToBank(addDays(`${month}-01`, -1));
  };
  for (const operation of operations) {
    const { kind, id, plan } = operation;
    enterMonthOf(plan.date);
    if (operation === corrected) {
      // The newest expense that is due gets posted and reversed on its own date, then booked again
      // below. The pair cancels out, so it bypasses the running sums.
      for (const draft of accountOperation(books, kind, id).borradores) {
        postVoucher(books, draft, ACCOUNTANT);
        reverseVoucher(books, draft, plan.date, ACCOUNTANT);
      }
    }
    for (const draft of accountOperation(books, kind, id).borradores) settle(draft, plan.date);
  }
  // Makes the last deposit when today's month has no operations yet.
  enterMonthOf(books.today);
  return moved.get('1435') ?? 0;
}
