/*
 * Moves an electronic invoice through its states at the provider, one step per call: waiting for a
 * link, then draft, then issued or withdrawn. The current state decides the step, which is first
 * worked out as a set of changes and then written to the invoice and, if it still belongs to it,
 * to the order. Issuing also advances the numbering in the company's link, so all of this runs in
 * one transaction.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { requirePerson, textOf } from '../../access/person';
import type { Callable, Fields, Transaction, Value } from '../../contract';
import { INVOICES, withdrawalOf } from '../../outside/invoicingProvider';
import { isDocumentId, refused, requireId } from '../ledger/requestChecks';
import { readRequest, recordOf, textsOf } from '../orders/fieldReaders';
import { issuedOrderFields } from './issuedInvoice';
import { currentMasters, linkPath, requireUsableNumbering } from './providerLink';

/** The provider counts its documents; those of the demo company end below this. */
const LAST_KNOWN_ID = 5400;

/**
 * Takes the highest id in use, but at least the constant above, and adds one: with no invoices the
 * result is 5401, and with 5403 as the highest it is 5404.
 */
export function nextProviderId(tx: Transaction): string {
  const ids = tx.find(INVOICES).map(({ fields }) => toFiniteNumber(Number(fields.alegraId)));
  return String(ids.reduce((last, id) => Math.max(last, id), LAST_KNOWN_ID) + 1);
}

/** What the provider's answer changes on the invoice and on its order; undefined removes a field. */
interface Step {
  /**
   * The state is required here because the callable returns it as its answer.
   */
  invoice: Fields & { estadoIntegracion: string };
  order: Record<string, Value | undefined>;
}

const draft = (tx: Transaction, id: string): Step => ({
  invoice: { estadoIntegracion: 'BORRADOR_ALEGRA', alegraId: nextProviderId(tx) },
  order: { estadoFacturacionElectronica: 'BORRADOR_ALEGRA', facturasElectronicasIds: [id] },
});

/** The order is free again: it can be edited, and invoiced anew. */
const WITHDRAWN: Step = {
  invoice: { estadoIntegracion: 'ANULADA' },
  order: { estadoFacturacionElectronica: undefined, facturasElectronicasIds: undefined },
};

function issue(tx: Transaction, id: string, invoice: Fields): Step {
  const companyId = textOf(invoice.companyId);
  // A company id that can't be a document id is treated like a missing link, so it ends in the
  // refusal below instead of a malformed path.
  const link = isDocumentId(companyId) ? tx.get(linkPath(companyId)) : null;
  const linkedId = textOf(recordOf(link?.numberTemplate).id);
  if (!linkedId) {
    throw refused('Vincula la resolución de factura electrónica antes de emitir la factura.');
  }
  // Just the id is taken from the stored link. The numbering itself is looked up again in the
  // current masters, as it may have expired or run out since it was linked.
  const numbering = requireUsableNumbering(tx, currentMasters(tx).numeraciones, linkedId);
  const next = toFiniteNumber(numbering.nextInvoiceNumber);
  // Stores the number after the one used: if the masters say 120, this invoice gets 120 after its
  // prefix and the link keeps 121.
  tx.update(linkPath(companyId), {
    'numberTemplate.nextInvoiceNumber': next + 1,
    updatedAt: tx.now,
  });
  const number = `${numbering.prefix}-${next}`;
  const total = toFiniteNumber(invoice.total);
  return {
    invoice: { estadoIntegracion: 'EMITIDA', numeroElectronico: number },
    order: issuedOrderFields({ id, number, total, ivaTotal: toFiniteNumber(invoice.ivaTotal) }),
  };
}

/**
 * Issued and withdrawn invoices give null, as does any state not named here. A withdrawal is
 * looked up for drafts alone, and it wins over issuing, so a withdrawn draft uses up no number.
 */
function nextStep(tx: Transaction, id: string, invoice: Fields): Step | null {
  if (invoice.estadoIntegracion === 'ESPERANDO_VINCULACION') return draft(tx, id);
  if (invoice.estadoIntegracion !== 'BORRADOR_ALEGRA') return null;
  return withdrawalOf(tx, textOf(invoice.alegraId)) ? WITHDRAWN : issue(tx, id, invoice);
}

/** Brings an invoice one step further, as the office would meanwhile have done at the provider. */
export const sincronizarFacturaVentaAlegra: Callable = ({ data, caller, db }) =>
  db.transaction((tx) => {
    requirePerson(caller, tx).requireAny(
      ['facturas_venta_electronicas:sincronizar'],
      'actualizar facturas electrónicas',
    );
    const id = requireId(readRequest(data).facturaId, 'Identificador de factura');
    const invoice = tx.get(`${INVOICES}/${id}`);
    if (!invoice) throw refused('La factura electrónica ya no existe.');
    const step = nextStep(tx, id, invoice);
    // Nothing is written here, so repeated calls on a finished invoice leave its `updatedAt`
    // alone.
    if (!step) return { estadoIntegracion: textOf(invoice.estadoIntegracion) };

    tx.update(`${INVOICES}/${id}`, { ...step.invoice, updatedAt: tx.now });
    const pedidoId = textOf(invoice.pedidoId);
    // Without a usable order id or an existing order, the invoice still moves on by itself. An
    // order with an empty list of invoices passes the check below, since `every` holds for an
    // empty list.
    const order = isDocumentId(pedidoId) ? tx.get(`pedidos/${pedidoId}`) : null;
    // An order that has another invoice by now keeps it.
    if (order && textsOf(order.facturasElectronicasIds).every((linked) => linked === id)) {
      tx.update(`pedidos/${pedidoId}`, { ...step.order, updatedAt: tx.now });
    }
    return { estadoIntegracion: step.invoice.estadoIntegracion };
  });
