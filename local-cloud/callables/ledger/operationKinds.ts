import type { Fields } from '../../contract';
import type { Books } from './books';
import { isRealDay } from './requestChecks';
import { planExpense, planObligationPayment } from './sources/expensePlans';
import type { OperationPlan, Planner } from './sources/operationPlan';
import { planOrder } from './sources/orderPlan';
import { planPurchase, planSupplierPayment } from './sources/purchasePlans';

/** The operations that reach the books: where they are stored, and the vouchers that one can have. */
export const OPERATIONS = {
  PEDIDO: { collection: 'pedidos', vouchers: ['REMISION', 'RECAUDO'], plan: planOrder },
  COMPRA: { collection: 'facturas_compra', vouchers: ['FACTURA_COMPRA'], plan: planPurchase },
  PAGO_PROVEEDOR: {
    collection: 'pagos_proveedores',
    vouchers: ['PAGO_PROVEEDOR'],
    plan: planSupplierPayment,
  },
  GASTO: { collection: 'gastos_generales', vouchers: ['GASTO'], plan: planExpense },
  PAGO_OBLIGACION: {
    collection: 'pagos_obligaciones',
    vouchers: ['PAGO_OBLIGACION'],
    plan: planObligationPayment,
  },
} satisfies Record<string, { collection: string; vouchers: string[]; plan: Planner }>;

export type OperationKind = keyof typeof OPERATIONS;

export const isOperationKind = (text: string): text is OperationKind =>
  Object.hasOwn(OPERATIONS, text);

export const OPERATION_KINDS = Object.keys(OPERATIONS).filter(isOperationKind);

/** What the books should hold of a source; null for one that is gone, void, or older than they are. */
export function planOperation(
  books: Books,
  kind: OperationKind,
  id: string,
  source: Fields | null,
): OperationPlan | null {
  const plan = source && OPERATIONS[kind].plan(books, id, source);
  if (!plan || (isRealDay(plan.date) && plan.date < books.startDate)) return null;
  const vouchers = plan.vouchers.filter(({ amounts }) => amounts.some((amount) => amount !== 0));
  return { ...plan, vouchers };
}
