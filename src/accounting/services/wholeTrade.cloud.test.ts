/*
 * Follows goods through the whole trade: a purchase, two orders, their dispatch, a full and a
 * partial delivery, and edits afterwards. After the main stages it compares two figures that come
 * from separate places, the balance of account 1435 in the vouchers and the stock counted at net
 * cost. They must be equal to the peso, so a step that moves goods without booking them, or the
 * reverse, shows up at the next comparison. The steps build on one another and cannot be
 * reordered.
 */
import { expect, test } from 'vitest';
import {
  activateAccounting,
  setAutomaticPaymentAccount,
} from '@/accounting/services/accountingOperations';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { callFunction } from '@/core/documents/callables';
import { newRequestId } from '@/core/documents/requestIds';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readStoredProduct } from '@/core/records/storedProduct';
import { crearManifiesto } from '@/dispatch/manifests/manifestDispatch';
import { snapshotOrderCosts } from '@/dispatch/new-dispatch/orderCosts';
import { storePurchaseInvoice } from '@/purchasing/services/storePurchaseInvoice';
import {
  layOut,
  signInWith,
  startTimeAt,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

const CO = 'co-9012345678';

/** PAN is exempt and earns less than the oil. */
const PRICES = { ACEITE: 14_280, PAN: 1200 };
/**
 * The oil costs 100 × 10000 less 10 %, so 900000, plus 19 % VAT: 1071000. The bread is 400 × 900 =
 * 360000 without VAT. These two sums are the invoice total used below.
 */
const BOUGHT = [
  { sku: 'ACEITE', cantidad: 100, precioUnitario: 10_000, descuentoPorcentaje: 10 },
  { sku: 'PAN', cantidad: 400, precioUnitario: 900, ivaPorcentaje: 0 },
];
/**
 * Unit costs after the discount and before VAT. They must be kept in step with the purchase lines
 * above, since the stock is valued with them.
 */
const NET_COSTS: Record<string, number> = { ACEITE: 9000, PAN: 900 };

/**
 * Relies on the order of the keys in PRICES: the first quantity goes to the oil, the second to the
 * bread.
 */
const linesOf = (oil: number, bread: number) =>
  Object.entries(PRICES).map(([sku, precio], place) => {
    const qty = [oil, bread][place] ?? 0;
    return { sku, nombre: sku, precio, qty, unidades: qty, subtotal: qty * precio };
  });

/**
 * Reads the time of the last update anew before each edit, because deliveries and earlier edits
 * change the order in between and an older stamp would no longer match.
 */
async function change(pedidoId: string, patch: object, options: object = {}) {
  const { updatedAt } = (await stored(`pedidos/${pedidoId}`)) ?? {};
  const expectedUpdatedAtMs = Number(updatedAt);
  const opciones = { expectedUpdatedAtMs, ...options };
  await callFunction('editarPedidoSeguro', { pedidoId, patch, opciones });
}

/** The client takes `missing` units less of each line. */
async function deliver(pedidoId: string, missing: number) {
  const { items } = readStoredOrder((await stored(`pedidos/${pedidoId}`)) ?? {});
  await callFunction('registrarEntregaSeguro', {
    requestId: newRequestId(),
    entrega: {
      pedidoId,
      estadoFinal: missing ? 'ENTREGADO_PARCIAL' : 'ENTREGADO_TOTAL',
      items: items.map(({ sku, nombre, precio, qty = 0 }) => ({
        ...{ sku, nombre, precio, cantidadSolicitada: qty, cantidadEntregada: qty - missing },
      })),
    },
  });
}

/** Pesos in the account of the merchandise, beside what the stock is worth without VAT. */
async function merchandise() {
  const vouchers = await storedIn(`empresas/${CO}/comprobantes_contables`);
  // Drafts are included, since there is no filter on status: the vouchers of this test are not
  // posted.
  const inBooks = vouchers
    .flatMap((voucher) => readStoredVoucher(voucher).lines)
    .filter(({ accountId }) => accountId === '1435')
    .reduce((sum, { debit, credit }) => sum + debit - credit, 0);
  const products = (await storedIn('productos')).map((product) => readStoredProduct(product));
  const inStock = products.reduce(
    (sum, { sku, stock_disponible }) => sum + Number(stock_disponible) * Number(NET_COSTS[sku]),
    0,
  );
  return { inBooks, inStock };
}

test('The account of the merchandise follows the stock through purchase, delivery and edits', async () => {
  await startTimeAt(new Date('2026-09-17T15:00:00Z'));
  const numbering = { prefijo: 'N-', siguienteNum: 1, numFinal: 9, activa: true };
  await layOut({
    'configuracion/ajustesApp': { settings: { companyNit: '901.234.567-8' } },
    'configuracion/maestroNumeraciones': { numeraciones: [{ id: 'fv', ...numbering }] },
    'configuracion/maestroNumeracionesManifiestos': { items: [{ id: 'man', ...numbering }] },
    'productos/ACEITE': { sku: 'ACEITE', stock_disponible: 0 },
    'productos/PAN': { sku: 'PAN', stock_disponible: 0 },
  });
  const { id: userId } = await signInWith(['admin:full_access']);
  const { empresa, configuracion } = buildAccountingActivation({
    nombreEmpresa: 'Distribuciones Sol',
    nit: '901.234.567-8',
    marco: 'GRUPO_3',
    fechaInicio: '2026-01-01',
    propietarioId: userId,
    revisionContadorConfirmada: true,
  });
  // The company and its payment account must exist before the purchase, so that it finds books to
  // go into.
  await activateAccounting(empresa, configuracion);
  await setAutomaticPaymentAccount(CO, '1110');

  await storePurchaseInvoice(
    { id: 'FC-1', numeroFactura: 'F-1', lineas: BOUGHT, total: 1_071_000 + 360_000 },
    { saveId: 'save', opened: null },
    userId,
    () => 'Ana',
  );
  // 100 × 9000 + 400 × 900 = 1260000, without the VAT of the invoice.
  expect(await merchandise()).toEqual({ inBooks: 1_260_000, inStock: 1_260_000 });

  for (const items of [linesOf(10, 50), linesOf(8, 30)]) {
    await callFunction('crearPedidoSeguro', {
      pedido: { clienteId: 'C-1', items },
      opciones: { requestId: newRequestId() },
    });
  }
  // The ids are given by the server, so the orders are told apart by total: 202800 for the first,
  // 150240 for the second. The destructuring below depends on this order.
  const pedidos = (await storedIn('pedidos'))
    .map((order) => readStoredOrder(order))
    .sort((one, other) => other.total - one.total);
  const products = (await storedIn('productos')).map((product) => readStoredProduct(product));
  const { costoMercancia, snapshots: costos } = snapshotOrderCosts(pedidos, products);
  const who = { id: userId, nombre: 'Ana' };
  await crearManifiesto({
    ...{ entregador: who, creador: who, pedidos, pagoTotal: 10_000, costoMercancia, costos },
  });
  const [full = '', partial = ''] = pedidos.map(({ id }) => id);
  // Edited after dispatch and before delivery: three oils come back and ten more breads go out.
  await change(full, { items: linesOf(7, 60) });
  await deliver(full, 0);
  await deliver(partial, 3);
  const record = (await storedIn('registros_entregas')).find(
    ({ pedidoId }) => pedidoId === partial,
  );
  // Ties the approval to the record of this delivery, whose three oils and three breads return to
  // the stock.
  const reintegroKey = `registro_entrega:${record?.id}`;
  await change(partial, {}, { modo: 'APROBACION_PARCIAL', reintegroKey });
  // The clients keep 7 + 5 oils and 60 + 27 breads, which leaves 1260000 - 108000 - 78300 =
  // 1073700.
  const afterDelivery = 1_260_000 - (7 + 5) * 9000 - (60 + 27) * 900;
  expect(await merchandise()).toEqual({ inBooks: afterDelivery, inStock: afterDelivery });

  // Edits after the delivery must move books and stock as well. Two oils and five breads come back
  // from the first order and seven breads from the second, worth 28800, so both figures rise to
  // 1102500.
  await change(full, { items: linesOf(5, 55) });
  await change(partial, { items: linesOf(5, 20) });
  const afterEdits = 1_260_000 - (5 + 5) * 9000 - (55 + 20) * 900;
  expect(await merchandise()).toEqual({ inBooks: afterEdits, inStock: afterEdits });
});
