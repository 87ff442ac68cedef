import { createHash } from 'node:crypto';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { isVoidedInvoice, readPaidAmount } from '@/core/records/purchaseRecords';
import { paymentStateOf } from '@/purchasing/services/purchaseSettlement';
import { balanceOf, findPaymentRefusal } from '@/purchasing/services/supplierPaymentRules';
import { requirePerson, textOf } from '../access/person';
import { type Callable, CallableError, type Callables, type Fields, Moment } from '../contract';
import { invalid, isDocumentId, trimmedOf } from './ledger/requestChecks';
import { millisOf, readRequest } from './orders/fieldReaders';

const PAYING = 'registrar pagos a proveedores';
const PHOTO_TYPES = ['image/jpeg', 'image/png', 'image/webp'];
const MAX_PHOTO_BYTES = 10 * 1024 * 1024;

/** The time by which the invoice has counted as a product's newest purchase so far. */
const lastSavedAt = ({ guardadoAt, updatedAt, createdAt, fechaCreacion }: Fields) =>
  [guardadoAt, updatedAt, createdAt].find((time) => time instanceof Moment) ??
  Moment.fromMillis(millisOf(`${textOf(fechaCreacion).slice(0, 10)}T00:00:00-05:00`));

const registrarPagoCompraSeguro: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    const person = requirePerson(caller, tx);
    person.requireAny(['compras:pagar'], PAYING);
    const request = readRequest(data);
    const requestId = trimmedOf(request.requestId);
    if (!isDocumentId(requestId)) throw invalid('Falta el identificador del pago.');
    const facturaCompraId = trimmedOf(request.facturaId);
    const invoicePath = `facturas_compra/${facturaCompraId}`;
    const invoice = isDocumentId(facturaCompraId) ? tx.get(invoicePath) : null;
    const paymentPath = `pagos_proveedores/pago_${requestId}`;
    const earlier = tx.get(paymentPath);
    if (earlier) return { montoAplicado: earlier.monto, estado: textOf(invoice?.estado) };

    if (!invoice) throw new CallableError('failed-precondition', 'La factura de compra no existe.');
    if (isVoidedInvoice(invoice)) {
      throw new CallableError('failed-precondition', 'No se puede pagar una factura anulada.');
    }
    const paidBefore = readPaidAmount(invoice);
    if (paidBefore !== request.expectedMontoPagado) {
      throw new CallableError(
        'failed-precondition',
        'La factura recibió otro pago. Cierra esta ventana y revisa el saldo.',
      );
    }
    const monto = typeof request.monto === 'number' ? request.monto : 0;
    const cuentaPagoContable = textOf(request.cuentaPagoContable);
    const refusal = findPaymentRefusal(monto, balanceOf(invoice), cuentaPagoContable);
    if (refusal) throw invalid(refusal);

    tx.set(paymentPath, {
      facturaCompraId,
      monto,
      cuentaPagoContable,
      observacion: '',
      fecha: tx.now,
      createdAt: tx.now,
      updatedAt: tx.now,
      creadoPorId: person.userId,
      creadoPorNombre: person.name,
      creadoPor: person.name,
    });
    const montoPagado = paidBefore + monto;
    const saldoPendiente = balanceOf(invoice) - monto;
    const estado = paymentStateOf(montoPagado, saldoPendiente);
    tx.update(invoicePath, {
      montoPagado,
      saldoPendiente,
      estado,
      fechaUltimoAbono: todayBogotaISODate(tx.now.toDate()),
      guardadoAt: lastSavedAt(invoice),
      updatedAt: tx.now,
    });
    return { montoAplicado: monto, estado };
  });

/** Payments have had one form in this cloud, so there is nothing to move. */
const migrarPagosProveedoresExistentes: Callable = ({ caller, db }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(['compras:pagar'], PAYING);
    return {};
  });

/** Stands in for the service that reads invoices: it reads nothing, and only knows an image again. */
const extractPurchaseInvoice: Callable = ({ data, caller, db, now }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(
      ['compras:crear', 'compras:editar', 'compras:recibir_mercancia'],
      'leer facturas de compra',
    );
    const { imageBase64, mimeType } = readRequest(data);
    const bytes = Buffer.from(textOf(imageBase64), 'base64');
    if (
      !PHOTO_TYPES.includes(textOf(mimeType)) ||
      !bytes.length ||
      bytes.length > MAX_PHOTO_BYTES
    ) {
      throw invalid('Usa una imagen JPG, PNG o WebP de máximo 10 MB.');
    }
    const hash = createHash('sha256').update(bytes).digest();
    const path = `lecturas_facturas_compra/${hash.toString('hex')}`;
    const cached = tx.get(path) !== null;
    if (!cached) tx.set(path, { createdAt: tx.now, updatedAt: tx.now });
    return {
      proveedor: 'Lectura de ejemplo',
      nit: '',
      numeroFactura: `EJEMPLO-${String(hash.readUInt32BE() % 10_000).padStart(4, '0')}`,
      fecha: todayBogotaISODate(now()),
      cached,
    };
  });

export const callables: Callables = {
  registrarPagoCompraSeguro,
  migrarPagosProveedoresExistentes,
  extractPurchaseInvoice,
};
