import { accountingPaths } from '@/accounting/services/accountingPaths';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { readStoredManifest } from '@/core/records/storedManifest';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readStoredScheduledPayment } from '@/finance/planning/storedScheduledPayment';
import { sumCollections } from '@/finance/profitability/profitSums';
import { storedIn } from '../testProject';
import { CATALOGUE, type Company, PAY } from './company';
import { ARTICLES, type NotedOrder, PRODUCTS, worthOf } from './notebook';

/** The company whose books are open. */
export const BOOKS = 'co-9012345678';

export async function openInstalments(payee: string) {
  return (await storedIn('pagos_programados'))
    .filter(({ beneficiario }) => beneficiario === payee)
    .map(readStoredScheduledPayment)
    .filter(({ estado }) => estado === 'PENDIENTE' || estado === 'PARCIAL')
    .sort((one, other) => one.fechaProgramada.localeCompare(other.fechaProgramada));
}

type Row = [what: string, stored: unknown, noted: unknown];

const sum = (amounts: readonly unknown[]) =>
  amounts.reduce<number>((total, amount) => total + Number(amount), 0);

async function stockRows(company: Company): Promise<Row[]> {
  const products = await storedIn('productos');
  return PRODUCTS.map((product) => [
    `${product} in the store`,
    products.find(({ sku }) => sku === product)?.stock_disponible,
    company.notebook.stockOf(product),
  ]);
}

/** The numbers that were given, without their prefix. */
const numbersIn = (records: readonly object[], field: string) =>
  records
    .map((record) => Number(String(Reflect.get(record, field)).split('-')[1]))
    .sort((one, other) => one - other)
    .join(' ');
/** One number after another was given, and those of what was deleted are gone. */
const numbersOf = <T>(all: readonly T[], isThere: (one: T) => boolean) =>
  all.flatMap((one, place) => (isThere(one) ? [place + 1] : [])).join(' ');

async function runRows({ notebook }: Company): Promise<Row[]> {
  const manifests = await storedIn('manifiestos_entrega');
  const expenses = await storedIn('gastos_generales');
  const rows = manifests.flatMap(({ id, recaudoTotal }): Row[] => {
    const run = notebook.runs.find((noted) => noted.id === id);
    const booked = expenses
      .filter(({ manifiestoId }) => manifiestoId === id)
      .map(({ monto }) => monto);
    if (!run?.isClosed) return [['pay of an open run', booked.join(), '']];
    const doors = new Set(run.stops.values()).size;
    const pay = PAY.base + Math.round((run.collected * PAY.percent) / 100) + doors * PAY.stop;
    const name = `run ${notebook.runs.indexOf(run) + 1}`;
    return [
      [`money of ${name}`, recaudoTotal, run.collected],
      [`pay for ${name}`, booked.join(), String(pay)],
    ];
  });
  const numbers = numbersIn(manifests, 'numeroManifiesto');
  return [
    ['numbers of the runs', numbers, numbersOf(notebook.runs, ({ isDeleted }) => !isDeleted)],
    ...rows,
  ];
}

async function debtRows({ notebook }: Company): Promise<Row[]> {
  const invoices = new Map((await storedIn('facturas_compra')).map((each) => [each.id, each]));
  const owed = notebook.purchases.map(
    ({ id, units, paid }, place): Row => [
      `owed for purchase ${place + 1}`,
      invoices.get(id)?.saldoPendiente ?? 0,
      worthOf(units, 'cost') - paid,
    ],
  );
  for (const { payee, owed: capital } of notebook.debts) {
    const open = await openInstalments(payee);
    owed.push(['capital to repay', sum(open.map(({ saldoPendiente }) => saldoPendiente)), capital]);
  }
  return owed;
}

/** What the books say about each source: pesos by account, debits above zero. */
async function readBooks(): Promise<Map<string, Map<string, number>>> {
  const vouchers = await storedIn(accountingPaths(BOOKS).comprobantes);
  const books = new Map<string, Map<string, number>>();
  for (const { sourceId = '', lines } of vouchers.map(readStoredVoucher)) {
    const accounts = books.get(sourceId) ?? new Map<string, number>();
    books.set(sourceId, accounts);
    for (const { accountId, debit, credit } of lines) {
      accounts.set(accountId, (accounts.get(accountId) ?? 0) + debit - credit);
    }
  }
  return books;
}

async function bookRows({ notebook }: Company): Promise<Row[]> {
  const books = await readBooks();
  const figure = (source: string, account: string) => books.get(source)?.get(account) ?? 0;
  const orders = notebook.orders.flatMap((order, place): Row[] => {
    // The books keep an earlier delivery until an order that goes out again has its next one.
    if (order.place !== 'client' && order.place !== 'voided') return [];
    const kept = notebook.keptBy(order) ?? {};
    const paid = notebook.keptBy(order) ? order.paid : 0;
    return [
      [`books: goods of order ${place + 1}`, figure(order.id, '1435'), -worthOf(kept, 'cost')],
      [
        `books: owed by the client of order ${place + 1}`,
        figure(order.id, '1305'),
        worthOf(kept, 'price') - paid,
      ],
    ];
  });
  const purchases = notebook.purchases.map(
    ({ id, units, isReceived }, place): Row => [
      `books: goods of purchase ${place + 1}`,
      figure(id, '1435'),
      isReceived ? worthOf(units, 'cost') : 0,
    ],
  );
  return [...orders, ...purchases];
}

async function walletRows(company: Company): Promise<Row[]> {
  const { notebook } = company;
  const closed = new Map(notebook.runs.map(({ id, isClosed }) => [id, isClosed]));
  const orders = (await storedIn('pedidos')).map(readStoredOrder);
  const manifests = (await storedIn('manifiestos_entrega')).map(readStoredManifest);
  const { collected, cost } = sumCollections(manifests, orders, CATALOGUE);
  const isSold = ({ place, run }: NotedOrder) => place === 'client' && closed.get(run);
  const gone = notebook.orders.filter(isSold).map((order) => {
    const units = ARTICLES.map((article) => [article, notebook.gone(order, article)]);
    // A client who only gave something back has cost nothing.
    return Math.max(0, worthOf(Object.fromEntries(units), 'cost'));
  });
  const runs = notebook.runs.filter(({ isClosed }) => isClosed);
  return [
    [
      'invoice numbers',
      numbersIn(orders, 'facturaNum'),
      numbersOf(notebook.orders, ({ place }) => place !== 'deleted'),
    ],
    ['wallets: collected', collected, sum(runs.map((run) => run.collected))],
    ['wallets: cost of what clients have', cost, sum(gone)],
  ];
}

/** Where the application's figures differ from the notebook's; empty when they agree. */
export async function findDifferences(company: Company): Promise<string[]> {
  const rows = await Promise.all(
    [stockRows, runRows, debtRows, bookRows, walletRows].map((read) => read(company)),
  );
  return rows
    .flat()
    .filter(([, stored, noted]) => stored !== noted)
    .map(([what, stored, noted]) => `${what}: ${stored}, but ${noted} by hand`);
}
