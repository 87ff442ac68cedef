/*
 * Checks that the demo company's ledger says the same as the operations it was made from. One
 * local cloud serves all cases; each case lays the company out in a project of its own, then reads
 * vouchers, orders, purchases and expenses in a single transaction. Balances by account are
 * compared with sums worked out afresh from the operations, followed by the state of the periods
 * and the month-end balances.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { deliveredOrders, deliveryDate } from '@/accounting/screen/shell/operationLists';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { readStoredOrder } from '@/core/records/storedOrder';
import { requireBooks, settingsCompanyId } from '../callables/ledger/books';
import { previewReconciliation } from '../callables/ledger/reconciliation';
import { type LocalCloud, startLocalCloud } from '../server/startLocalCloud';
import { layOutDemoCompany } from './demoCompany';

let cloud: LocalCloud;
beforeAll(async () => {
  cloud = await startLocalCloud({ access: 'open', callables: {} });
});
afterAll(() => cloud.stop());

/**
 * Rounds to cents, so that floating-point remainders don't break the exact comparisons.
 */
const sum = <T>(list: readonly T[], amountOf: (entry: T) => unknown) =>
  Math.round(list.reduce((total, entry) => total + Number(amountOf(entry)), 0) * 100) / 100;

test.each([
  ['2026-09-17T15:00:00Z', ''],
  ['2026-06-01T15:00:00Z', '2026-06-09T15:00:00Z'],
])('The books of a start at %s agree with the operations', (first, later) => {
  const { database: db, accounts } = cloud.project(`libros-${first.slice(0, 10)}`);
  // A case with a later moment lays the company out again over the first layout, and every check
  // must still hold.
  for (const now of [first, later].filter(Boolean)) {
    layOutDemoCompany({ db, accounts, now: new Date(now) });
  }
  db.transaction((tx) => {
    const books = requireBooks(tx, settingsCompanyId(tx));
    const all = (collection: string) => tx.find(collection).map(({ fields }) => fields);
    const vouchers = all(books.paths.comprobantes).map(readStoredVoucher);
    // Debit less credit, so accounts that grow on the credit side come out negative; hence the
    // minus signs below. Dates compare as text, and '9999' lies after all of them.
    const balance = (code: RegExp, until = '9999') =>
      sum(
        vouchers.flatMap(({ date, lines }) => (date <= until ? lines : [])),
        ({ accountId, debit, credit }) => (code.test(accountId) ? debit - credit : 0),
      );

    // These are the two loose ends that books.ts leaves on purpose, and there may be no others.
    expect(all(books.paths.incidencias).map(({ code }) => code)).toEqual([
      'CUENTA_SIN_ASOCIAR',
      'COSTO_HISTORICO_FALTANTE',
    ]);
    const orders = deliveredOrders(all('pedidos').map(readStoredOrder)).filter(
      (order) =>
        deliveryDate(order) >= books.startDate &&
        (order.registroEntrega?.estadoFinal === 'ENTREGADO_TOTAL' || order.novedadGestionada),
    );
    // Takes off what wasn't handed over: 10 asked for and 8 delivered at 5000 lower the order's
    // total by 10000.
    const delivered = sum(
      orders,
      ({ total, registroEntrega }) =>
        total -
        sum(
          registroEntrega?.items ?? [],
          ({ cantidadSolicitada = 0, cantidadEntregada = 0, precio = 0 }) =>
            (cantidadSolicitada - cantidadEntregada) * precio,
        ),
    );
    const collected = sum(orders, ({ registroEntrega }) => registroEntrega?.recaudo?.monto);
    const expenses = all('gastos_generales').filter(
      ({ fecha, cuentaContable }) =>
        String(fecha) >= books.startDate && cuentaContable !== 'VARIOS',
    );
    const received = all('facturas_compra').filter((invoice) => invoice.mercanciaRecibida);
    expect(-balance(/^(4135|240899)$/)).toBe(delivered);
    expect(balance(/^1305$/)).toBe(delivered - collected);
    expect(-balance(/^2205$/)).toBe(sum(received, ({ saldoPendiente }) => saldoPendiente));
    expect(balance(/^5/)).toBe(sum(expenses, ({ monto }) => monto));
    expect(-balance(/^[456]/)).toBeGreaterThan(0);

    const periods = all(books.paths.periodos).filter(({ id }) => String(id) <= first.slice(0, 7));
    // For a start in September these are June to September: the two newest months stay open, and
    // the one before them is being closed.
    expect(periods.slice(-4).map(({ status }) => status)).toEqual([
      'CERRADO',
      'EN_CIERRE',
      'ABIERTO',
      'ABIERTO',
    ]);
    for (const day of periods.map(({ endDate }) => String(endDate))) {
      expect(balance(/^1/, day), day).toBe(-balance(/^[2-6]/, day));
      for (const code of [/^1105$/, /^1110$/, /^1435$/]) {
        expect(balance(code, day), `${code} ${day}`).toBeGreaterThanOrEqual(0);
      }
    }
    // The one expense that bookOperations books, reverses and books again.
    expect(vouchers.filter(({ status }) => status === 'REVERSADO')).toHaveLength(1);
    expect(previewReconciliation(books).comprobantesFaltantes).toBe(0);
  });
});
