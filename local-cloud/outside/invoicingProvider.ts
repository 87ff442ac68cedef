import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { textOf } from '../access/person';
import { recordsOf } from '../callables/orders/fieldReaders';
import type { Fields, OutsideService, Value } from '../contract';

const EDITOR = '/invoice/edit/id/';

const ENTITIES = new Map([
  ['&', '&amp;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
  ['"', '&quot;'],
]);

const toHtml = (value: Value | undefined) =>
  String(value ?? '').replace(/[&<>"]/g, (sign) => ENTITIES.get(sign) ?? sign);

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
</style>
</head>
<body>
<h1>${title}</h1>
${content}
</body>
</html>`;

const toRow = ({ sku, nombre, cantidad, precio, subtotal }: Fields) =>
  `<tr><td>${toHtml(sku)}</td><td>${toHtml(nombre)}</td><td>${toHtml(cantidad)}</td><td>${formatCOP(toFiniteNumber(precio))}</td><td>${formatCOP(toFiniteNumber(subtotal))}</td></tr>`;

/** The page on which the provider's own web application shows a draft. */
export const outsideServices: readonly OutsideService[] = [
  {
    path: `${EDITOR}*`,
    answer({ url, db }) {
      const alegraId = decodeURIComponent(url.pathname.slice(EDITOR.length));
      const [invoice] = db.transaction((tx) =>
        tx.find('facturas_venta_electronicas', {
          where: [['alegraId', '==', alegraId]],
          limit: 1,
        }),
      );
      const contentType = 'text/html; charset=utf-8';
      if (!invoice) {
        const body = toPage('Factura no encontrada', '<p>No hay una factura con este número.</p>');
        return { status: 404, contentType, body };
      }
      const { fields } = invoice;
      const client = textOf(fields.clienteNegocioNombre) || textOf(fields.clienteNombre);
      const content = `<p><b>${toHtml(client)}</b><br>NIT ${toHtml(fields.clienteNit)}<br>Remisión ${toHtml(fields.remisionNumero)}</p>
<table>
<thead><tr><th>Código</th><th>Producto</th><th>Cantidad</th><th>Precio</th><th>Total</th></tr></thead>
<tbody>${recordsOf(fields.lineas).map(toRow).join('')}</tbody>
</table>
<p>Total <b>${formatCOP(toFiniteNumber(fields.total))}</b></p>`;
      return { contentType, body: toPage(`Borrador de factura ${toHtml(alegraId)}`, content) };
    },
  },
];
