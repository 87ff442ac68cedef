import type { Pedido } from '@/core/records/orderRecord';
import { issuedOrderFields } from '../callables/invoicing/issuedInvoice';
import { INVOICES, providerMasters } from '../outside/invoicingProvider';
import type { DemoOrder } from './orders';
import { vatOfLines } from './vat';
import type { DemoWorld } from './world';

const COMPANY_ID = 'co-9773014508';

/** Stores the order's invoice, and gives what its order needs of it. */
function putInvoice(
  world: DemoWorld,
  order: DemoOrder['order'],
  state: { estadoIntegracion: string; alegraId?: string; numeroElectronico?: string },
) {
  const { total, items } = order;
  const invoice = { id: `fve-${order.id}`, total, ivaTotal: vatOfLines(world.files, items) };
  world.records.put(INVOICES, {
    ...invoice,
    ...state,
    companyId: COMPANY_ID,
    pedidoId: order.id,
    createdAt: order.updatedAt,
    updatedAt: order.updatedAt,
    remisionNumero: order.facturaNum,
    clienteId: order.clienteId,
    clienteNombre: order.clienteNombre,
    clienteNit: world.clients.get(order.clienteId)?.nit,
  });
  return invoice;
}

/** Fields that the electronic invoice leaves on its order. */
export function electronicInvoiceFields(
  world: DemoWorld,
  { order, electronic }: DemoOrder,
): Partial<Pedido> {
  if (!electronic) return {};
  if (electronic === 'ISSUED') {
    const number = 'FEQ-1042';
    const state = { estadoIntegracion: 'EMITIDA', alegraId: '5301', numeroElectronico: number };
    return issuedOrderFields({ ...putInvoice(world, order, state), number });
  }
  const estadoIntegracion = 'BORRADOR_ALEGRA';
  const { id } = putInvoice(world, order, { estadoIntegracion, alegraId: '5302' });
  return { estadoFacturacionElectronica: estadoIntegracion, facturasElectronicasIds: [id] };
}

/** Invoices that went astray, the oldest first. */
const UNISSUED = [
  { estadoIntegracion: 'ANULADA', alegraId: '5297' },
  { estadoIntegracion: 'RECHAZADA', alegraId: '5299' },
  { estadoIntegracion: 'ERROR_ALEGRA' },
  { estadoIntegracion: 'ESPERANDO_VINCULACION' },
];

/** The link to the provider, and those invoices on deliveries of a month ago; before the orders are stored. */
export function layOutInvoicingProvider(world: DemoWorld, orders: readonly DemoOrder[]): void {
  const masters = providerMasters(world.now);
  world.records.set(`integraciones_alegra/${COMPANY_ID}`, {
    companyId: COMPANY_ID,
    numberTemplate: masters.numeraciones[0],
    supportDocumentNumberTemplate: masters.numeracionesDocumentosSoporte[0],
    tax: masters.impuestos[0],
    updatedAt: world.now,
  });
  const delivered = orders.filter(
    ({ daysAgo, client, outcome, electronic }) =>
      daysAgo >= 28 && client.nit && !electronic && outcome?.estadoFinal === 'ENTREGADO_TOTAL',
  );
  delivered.slice(-UNISSUED.length).forEach(({ order }, place) => {
    const state = UNISSUED[place];
    if (!state) return;
    const { id } = putInvoice(world, order, state);
    if (state.estadoIntegracion === 'ANULADA') return;
    order.estadoFacturacionElectronica = state.estadoIntegracion;
    order.facturasElectronicasIds = [id];
  });
}
