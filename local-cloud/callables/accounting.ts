import { toFiniteNumber } from '@/core/formatting/numbers';
import { isExchange } from '@/core/records/orderReadings';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { keptLinesOf } from '@/core/rules/deliveredGoods';
import { normalizeStatusCode } from '@/core/text/foldText';
import { requirePerson, textOf } from '../access/person';
import {
  type Callable,
  CallableError,
  type Callables,
  type Fields,
  type Transaction,
} from '../contract';
import { INVOICES } from '../outside/invoicingProvider';
import {
  guardarConfiguracionAlegra,
  listarDocumentosSoporteAlegra,
  obtenerMaestrosAlegra,
} from './invoicing/providerLink';
import { nextProviderId, sincronizarFacturaVentaAlegra } from './invoicing/syncInvoice';
import { shareOfLine } from './ledger/sources/vatRates';
import { readRequest, recordOf, recordsOf, textsOf, unitsOnLine } from './orders/fieldReaders';
import { requireOrderId } from './orders/storedOrder';

/** A line of the order that sells a product, with what the client has of it; pesos after the discount, VAT included. */
interface SoldLine {
  line: Fields;
  units: number;
  worth: number;
}

/** The request names quantities only. Gifts, and combos of another kind, share a SKU with goods of another price. */
function soldLines(order: Fields): SoldLine[] {
  const delivery = recordOf(order.registroEntrega);
  const isPartial = normalizeStatusCode(delivery.estadoFinal) === 'ENTREGADO_PARCIAL';
  const kept = keptLinesOf(recordsOf(order.items), isPartial ? recordsOf(delivery.items) : []);
  return kept
    .filter(({ line, units }) => units > 0 && toFiniteNumber(line.precio) >= 0 && !isExchange(line))
    .map(({ line, units }) => {
      const worth = (toFiniteNumber(line.subtotal) * units) / unitsOnLine(line);
      return { line, units, worth };
    });
}

/** The lines, and the pesos of VAT that their prices include. */
function requireInvoiceLines(tx: Transaction, request: Fields, order: Fields) {
  const sold = soldLines(order);
  const invoiced = new Map<string, number>();
  const source = { tx };
  let vat = 0;
  const lines = recordsOf(request.lineas).map((line) => {
    const sku = normalizeSkuKey(line.sku);
    const cantidad = toFiniteNumber(line.cantidad);
    const goods = sold.filter((other) => normalizeSkuKey(other.line.sku) === sku);
    const [first] = goods;
    if (!first || cantidad <= 0) {
      throw new CallableError(
        'invalid-argument',
        `El producto ${sku || 'sin código'} no se puede facturar en este pedido.`,
      );
    }
    const units = goods.reduce((sum, other) => sum + other.units, 0);
    // A product may stand on several lines.
    const all = (invoiced.get(sku) ?? 0) + cantidad;
    invoiced.set(sku, all);
    if (all > units) {
      throw new CallableError(
        'invalid-argument',
        `El pedido tiene ${units} unidades de ${sku}, y la factura pide ${all}.`,
      );
    }
    const sumOf = (pesosOf: (other: SoldLine) => number) =>
      (goods.reduce((sum, other) => sum + pesosOf(other), 0) * cantidad) / units;
    const subtotal = Math.round(sumOf(({ worth }) => worth));
    vat += sumOf((other) => other.worth * (1 - shareOfLine(source, other.line)));
    const precio = Math.round(subtotal / cantidad);
    return { sku, nombre: textOf(first.line.nombre), cantidad, precio, subtotal };
  });
  if (lines.length > 0) return { lines, vat: Math.round(vat) };
  throw new CallableError('invalid-argument', 'El pedido no tiene productos facturables.');
}

function requireInvoiceable(order: Fields | null): Fields {
  if (!order) throw new CallableError('failed-precondition', 'El pedido ya no existe.');
  const hasDocument =
    textOf(order.facturaElectronicaNumeroPrincipal) ||
    textOf(order.estadoFacturacionElectronica) ||
    textsOf(order.facturasElectronicasIds).length > 0;
  if (hasDocument) {
    throw new CallableError(
      'failed-precondition',
      'Este pedido ya tiene un documento electrónico vinculado.',
    );
  }
  if (['ANULADO', 'RECHAZADO'].includes(normalizeStatusCode(order.estado))) {
    throw new CallableError(
      'failed-precondition',
      'Un pedido anulado o rechazado no puede facturarse.',
    );
  }
  return order;
}

/** Makes the draft that the provider would make of the order, and links it to the order. */
const crearBorradorFacturaVentaAlegra: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(
      ['facturas_venta_electronicas:crear_borrador'],
      'crear facturas electrónicas',
    );
    const request = readRequest(data);
    const requestId = textOf(request.requestId).trim();
    const pedidoId = requireOrderId(request.pedidoId);
    const sameRequest = [
      ['requestId', '==', requestId],
      ['pedidoId', '==', pedidoId],
    ] as const;
    const [earlier] = requestId ? tx.find(INVOICES, { where: sameRequest, limit: 1 }) : [];
    if (earlier) return { alegraId: textOf(earlier.fields.alegraId) };

    const order = requireInvoiceable(tx.get(`pedidos/${pedidoId}`));
    const { lines: lineas, vat: ivaTotal } = requireInvoiceLines(tx, request, order);
    const total = lineas.reduce((sum, { subtotal }) => sum + toFiniteNumber(subtotal), 0);
    const clienteId = textOf(order.clienteId).trim();
    const client =
      clienteId && !clienteId.includes('/') ? tx.get(`clientes/${clienteId}`) : undefined;

    const id = tx.newId();
    const alegraId = nextProviderId(tx);
    const estadoIntegracion = 'BORRADOR_ALEGRA';
    tx.set(`${INVOICES}/${id}`, {
      companyId: textOf(request.companyId),
      pedidoId,
      requestId,
      estadoIntegracion,
      alegraId,
      remisionNumero: textOf(order.facturaNum) || pedidoId,
      clienteId,
      clienteNombre: textOf(order.clienteNombre) || textOf(client?.nombre),
      clienteNit: textOf(client?.nit),
      clienteContactoNombre: textOf(client?.nombre),
      clienteNegocioNombre: textOf(client?.nombre_negocio),
      lineas,
      total,
      ivaTotal,
      createdAt: tx.now,
      updatedAt: tx.now,
    });
    tx.update(`pedidos/${pedidoId}`, {
      estadoFacturacionElectronica: estadoIntegracion,
      facturasElectronicasIds: [id],
      updatedAt: tx.now,
    });
    return { alegraId };
  });

export const callables: Callables = {
  crearBorradorFacturaVentaAlegra,
  guardarConfiguracionAlegra,
  listarDocumentosSoporteAlegra,
  obtenerMaestrosAlegra,
  sincronizarFacturaVentaAlegra,
};
