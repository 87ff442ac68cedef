/*
 * Plays the part of the electronic invoicing provider: its numberings, taxes and support
 * documents, and the web page on which a draft invoice can be deleted or voided. The page reads
 * the company's invoice records and does not change them; a pressed button leaves a note in a
 * separate collection, which withdrawalOf reads back. The next invoice number is worked out from
 * the stored invoices, so no counter is kept.
 */
import type {
  AlegraMasters,
  AlegraNumberTemplate,
  DocumentoSoporteAlegra,
} from '@/accounting/electronic-invoicing/alegraRecords';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { isDocumentId } from '@/core/documents/documentIds';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { textOf } from '../access/person';
import { recordsOf } from '../callables/orders/fieldReaders';
import type { Fields, OutsideService, Transaction, Value } from '../contract';

export const INVOICES = 'facturas_venta_electronicas';

/** Drafts that were deleted or voided at the provider, by `alegraId`; no client reads them. */
const WITHDRAWN = 'alegra_borradores_retirados';

const PREFIX = 'FEQ';

/** The demo company's invoices end just below. */
const FIRST_FREE_NUMBER = 1043;

/**
 * Takes the highest number with the current prefix plus one, never below FIRST_FREE_NUMBER: after
 * FEQ-1050 comes 1051, and with other prefixes alone 1043. Gaps are not filled. Call it in the
 * transaction that stores the invoice, or two invoices may get the same number.
 */
export function nextInvoiceNumber(tx: Transaction): number {
  return tx.find(INVOICES).reduce((next, { fields }) => {
    const [prefix, number] = textOf(fields.numeroElectronico).split('-');
    return prefix === PREFIX ? Math.max(next, toFiniteNumber(Number(number)) + 1) : next;
  }, FIRST_FREE_NUMBER);
}

/** What the provider's account holds. The validities follow the year, so that the same ones are usable on any day. */
export function providerMasters(now: Date, nextInvoice = FIRST_FREE_NUMBER): AlegraMasters {
  // The year is Bogotá's: in the first hours of January in UTC it is still December there.
  const year = Number(todayBogotaISODate(now).slice(0, 4));
  // For 2030 this runs from the start of 2029 to the end of 2031.
  const inForce = {
    minInvoiceNumber: 1,
    startDate: `${year - 1}-01-01`,
    endDate: `${year + 1}-12-31`,
    isElectronic: true,
    status: 'active',
    autoincrement: true,
    isDefault: true,
  } satisfies Partial<AlegraNumberTemplate>;
  // Each numbering spreads inForce first and overrides it afterwards. The second one ended with
  // the year before last, so its dates are past on any day although its status stays active.
  return {
    numeraciones: [
      {
        ...inForce,
        id: '11',
        name: 'Factura electrónica',
        prefix: PREFIX,
        resolutionNumber: '18764000123456',
        maxInvoiceNumber: 100000,
        nextInvoiceNumber: nextInvoice,
      },
      {
        ...inForce,
        id: '7',
        name: 'Factura electrónica anterior',
        prefix: 'FEA',
        resolutionNumber: '18763000098765',
        maxInvoiceNumber: 1000,
        nextInvoiceNumber: 874,
        startDate: `${year - 3}-01-01`,
        endDate: `${year - 2}-12-31`,
        isDefault: false,
      },
    ],
    numeracionesDocumentosSoporte: [
      {
        ...inForce,
        id: '12',
        name: 'Documento soporte',
        prefix: 'DS',
        resolutionNumber: '18764000654321',
        maxInvoiceNumber: 5000,
        nextInvoiceNumber: 29,
      },
    ],
    impuestos: [
      { id: '3', name: 'IVA', percentage: 19, status: 'active' },
      { id: '2', name: 'IVA', percentage: 5, status: 'active' },
    ],
    correo: 'facturacion@quorvel.example',
  };
}

/**
 * Number, days ago, name, identification, total and state. The support numbering above offers 29,
 * so it must move on when a document after 28 is added.
 */
const SUPPORT_DOCUMENTS = [
  [28, 1, 'Fabio Nelson Urueña', '93388204', 90000, 'PENDING'],
  [27, 6, 'Hernando Lozano Parra', '14230518', 380000, 'STAMPED_AND_ACCEPTED'],
  [26, 19, 'Rosalba Quintero', '38241977', 1250000, 'STAMPED_AND_ACCEPTED_WITH_OBSERVATIONS'],
] as const;

export const supportDocuments = (now: Date): DocumentoSoporteAlegra[] =>
  SUPPORT_DOCUMENTS.map(([number, daysAgo, name, identification, total, emissionStatus]) => ({
    id: String(800 + number),
    number: `DS-${number}`,
    providerName: name,
    providerIdentification: identification,
    date: todayBogotaISODate(new Date(now.getTime() - daysAgo * 86_400_000)),
    total,
    emissionStatus,
  }));

/** "eliminar", "anular", or "" while the provider still has the draft. */
export const withdrawalOf = (tx: Transaction, alegraId: string): string =>
  isDocumentId(alegraId) ? textOf(tx.get(`${WITHDRAWN}/${alegraId}`)?.accion) : '';

const EDITOR = '/invoice/edit/id/';

/**
 * The apostrophe is not replaced, so an attribute filled through toHtml needs double quotes.
 */
const ENTITIES = new Map([
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  ['"', '&quot;'],
]);

/**
 * A single pass replaces each sign once, so the ampersand of an entity just written is not
 * replaced again. Null and undefined give an empty text.
 */
const toHtml = (value: Value | undefined) =>
  String(value ?? '').replace(/[&<>"]/g, (sign) => ENTITIES.get(sign) ?? sign);

/**
 * Title and content go in as they are: callers must have passed outside values through toHtml.
 */
const toPage = (title: string, content: string) => `<!doctype html>
<html lang="es">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<link rel="icon" href="data:,">
<style>
body { max-width: 760px; margin: 0 auto; padding: 24px 16px; font: 16px/1.4 system-ui, sans-serif; color: #212529 }
table { width: 100%; border-collapse: collapse }
th, td { padding: 8px 4px; border-bottom: 1px solid #e9ecef; text-align: left }
:is(th, td):nth-child(n + 3) { text-align: right; white-space: nowrap }
button { min-height: 44px; margin-right: 8px; padding: 0 20px; font: inherit }
</style>
</head>
<body>
<h1>${title}</h1>
${content}
</body>
</html>`;

const toRow = ({ sku, nombre, cantidad, precio, subtotal }: Fields) =>
  `<tr><td>${toHtml(sku)}</td><td>${toHtml(nombre)}</td><td>${toHtml(cantidad)}</td><td>${formatCOP(toFiniteNumber(precio))}</td><td>${formatCOP(toFiniteNumber(subtotal))}</td></tr>`;

/**
 * Without an action the form posts to the page's own address, and the pressed button's value
 * arrives as accion.
 */
const DRAFT_BUTTONS = `<form method="post">
<button name="accion" value="eliminar">Eliminar</button>
<button name="accion" value="anular">Anular</button>
</form>`;

function toInvoiceContent(invoice: Fields): string {
  const client = textOf(invoice.clienteNegocioNombre) || textOf(invoice.clienteNombre);
  return `<p><b>${toHtml(client)}</b><br>NIT ${toHtml(invoice.clienteNit)}<br>Remisión ${toHtml(invoice.remisionNumero)}</p>
<table>
<thead><tr><th>Código</th><th>Producto</th><th>Cantidad</th><th>Precio</th><th>Total</th></tr></thead>
<tbody>${recordsOf(invoice.lineas).map(toRow).join('')}</tbody>
</table>
<p>Total <b>${formatCOP(toFiniteNumber(invoice.total))}</b></p>`;
}

/** The page of a document after the pressed button, if any; null for an unknown document. */
function invoicePage(tx: Transaction, alegraId: string, pressed: string | null): string | null {
  const [invoice] = tx.find(INVOICES, { where: [['alegraId', '==', alegraId]], limit: 1 });
  if (!invoice) return null;
  const { fields } = invoice;
  const isDraft = fields.estadoIntegracion === 'BORRADOR_ALEGRA';
  let withdrawal = withdrawalOf(tx, alegraId);
  // Only a draft not yet withdrawn takes a button, so the first press holds, and repeating it or
  // pressing the other changes nothing.
  if (isDraft && !withdrawal && (pressed === 'eliminar' || pressed === 'anular')) {
    tx.set(`${WITHDRAWN}/${alegraId}`, { accion: pressed, updatedAt: tx.now });
    // The note was read before this write, so the local value must follow for the page to show the
    // result.
    withdrawal = pressed;
  }
  const id = toHtml(alegraId);
  if (withdrawal === 'eliminar') {
    return toPage('Borrador eliminado', `<p>El borrador ${id} ya no existe.</p>`);
  }
  const content = toInvoiceContent(fields);
  // A voided draft keeps its content but loses the buttons.
  if (withdrawal) return toPage(`Factura ${id} anulada`, content);
  return isDraft
    ? toPage(`Borrador de factura ${id}`, content + DRAFT_BUTTONS)
    : toPage(`Factura ${toHtml(fields.numeroElectronico) || id}`, content);
}

/** The page on which the provider's own web application shows a draft. */
export const outsideServices: readonly OutsideService[] = [
  {
    path: `${EDITOR}*`,
    answer({ url, method, body, db }) {
      const alegraId = decodeURIComponent(url.pathname.slice(EDITOR.length));
      // Only a POST can press a button; with another method the page is just shown.
      const pressed = method === 'POST' ? new URLSearchParams(body).get('accion') : null;
      // Reading the earlier note and writing the new one share one transaction, so that no other
      // press comes between.
      const page = db.transaction((tx) => invoicePage(tx, alegraId, pressed));
      const contentType = 'text/html; charset=utf-8';
      if (page) return { contentType, body: page };
      const missing = toPage('Factura no encontrada', '<p>No hay una factura con este número.</p>');
      return { status: 404, contentType, body: missing };
    },
  },
];
