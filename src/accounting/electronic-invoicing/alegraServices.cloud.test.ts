/*
 * Runs the invoicing services and the client-name lookup against a test project. Each test lays
 * out the documents it needs, signs in with a list of permissions, calls the services and checks
 * what they return or what ends up stored. The tests that draft or issue invoices use companies
 * and orders of their own, and where one reads the whole invoice collection it filters by its
 * order or provider id, so drafts of other tests don't matter. Two calls depend on state kept at
 * the provider: numbers are taken in sequence there, and a draft can be changed there before a
 * sync.
 */
import { expect, test } from 'vitest';
import {
  createAlegraSaleInvoiceDraft,
  getAlegraIntegration,
  getAlegraMasters,
  listAlegraSupportDocuments,
  listElectronicSaleInvoices,
  saveAlegraConfiguration,
  syncElectronicSaleInvoice,
} from '@/accounting/electronic-invoicing/alegraServices';
import {
  type ClientNamedRecord,
  enrichOrdersWithClientNames,
} from '@/accounting/electronic-invoicing/clientNames';
import { buildSettings } from '@/core/cloud/buildSettings';
import { layOut, signInWith, stored, storedIn } from '../../../local-cloud/testing/testProject';

test("a company's link to the provider and its invoices, newest first", async () => {
  // Holds just what the list query uses: the company it filters by and the moment it sorts by.
  // Months count from 0, so 5 is June.
  const invoice = (companyId: string, day: number) => ({
    companyId,
    createdAt: new Date(2026, 5, day),
  });
  // Invoice c belongs to another company and is dated between a and b, so a query without the
  // company filter would give b, c, a.
  await layOut({
    'integraciones_alegra/co-9001234567': { numberTemplate: { id: '7', name: 'Principal' } },
    'facturas_venta_electronicas/a': invoice('co-9001234567', 1),
    'facturas_venta_electronicas/b': invoice('co-9001234567', 3),
    'facturas_venta_electronicas/c': invoice('co-800123', 2),
  });
  await signInWith(['facturas_venta_electronicas:ver']);

  const link = await getAlegraIntegration('co-9001234567');
  expect(link?.numberTemplate?.id).toBe('7');
  // This company has an invoice but no link document, so the answer must be null.
  expect(await getAlegraIntegration('co-800123')).toBeNull();
  const invoices = await listElectronicSaleInvoices('co-9001234567');
  expect(invoices.map(({ id }) => id)).toEqual(['b', 'a']);
  expect(await listElectronicSaleInvoices('co-1')).toEqual([]);
});

/**
 * No link is laid out for this company, which the check after the rejected saves relies on.
 */
const CO = 'co-9012345678';
const CONFIGURE = 'documentos_electronicos:configurar_resoluciones';
const SYNC = 'facturas_venta_electronicas:sincronizar';

test('only usable resolutions are linked, and an empty id leaves its link alone', async () => {
  await signInWith(['documentos_electronicos:ver_facturas_venta']);
  // The calls are wrapped in functions so that each one starts inside the loop, where its
  // rejection is awaited at once.
  for (const call of [
    () => getAlegraMasters(CO),
    () => saveAlegraConfiguration(CO, '11', '', '3'),
    () => listAlegraSupportDocuments(CO),
    () => syncElectronicSaleInvoice('a'),
  ]) {
    await expect(call()).rejects.toThrow('No tienes permiso');
  }

  await signInWith([CONFIGURE]);
  // Each call has one fault of its own: an expired numbering, an unknown one, an unknown tax, and
  // a company id with slashes. Id 12 fails here as a sales numbering yet is accepted below as a
  // support numbering, so the two kinds are told apart.
  await expect(saveAlegraConfiguration(CO, '7', '', '3')).rejects.toThrow('está vencida');
  await expect(saveAlegraConfiguration(CO, '12', '', '3')).rejects.toThrow('no existe');
  await expect(saveAlegraConfiguration(CO, '11', '', '99')).rejects.toThrow('El impuesto');
  await expect(saveAlegraConfiguration('co/1/x', '11', '', '3')).rejects.toThrow('inválido');
  // A rejected save must not leave part of a link behind.
  expect(await getAlegraIntegration(CO)).toBeNull();

  await saveAlegraConfiguration(CO, '11', '', '3');
  // Sends only the support numbering. The check below still finds the sales numbering and the tax
  // from the save before, so the empty ids erased nothing.
  await saveAlegraConfiguration(CO, '', '12', '');
  expect(await getAlegraIntegration(CO)).toMatchObject({
    numberTemplate: { prefix: 'FEQ', nextInvoiceNumber: 1043 },
    supportDocumentNumberTemplate: { prefix: 'DS' },
    tax: { percentage: 19 },
  });
});

test('an awaited invoice becomes a draft, and is issued once under a linked resolution', async () => {
  const companyId = 'co-8001112223';
  // The total includes the VAT: 119000 - 19000 gives the base of 100000 expected on the order at
  // the end.
  const invoice = {
    companyId,
    estadoIntegracion: 'ESPERANDO_VINCULACION',
    total: 119000,
    ivaTotal: 19000,
  };
  // The orphan points to an order that is not laid out, to show that issuing works without it.
  await layOut({
    'pedidos/p': { total: 119000 },
    'facturas_venta_electronicas/first': { ...invoice, pedidoId: 'p' },
    'facturas_venta_electronicas/orphan': { ...invoice, pedidoId: 'gone' },
  });
  await signInWith([CONFIGURE, SYNC]);
  // The first sync only turns the awaited invoice into a draft and needs no resolution. The second
  // would issue it, so it is refused until one is linked, and the draft state must survive that
  // refusal.
  await syncElectronicSaleInvoice('first');
  await expect(syncElectronicSaleInvoice('first')).rejects.toThrow('Vincula la resolución');
  expect(await stored('facturas_venta_electronicas/first')).toMatchObject({
    estadoIntegracion: 'BORRADOR_ALEGRA',
    alegraId: '5401',
  });

  await saveAlegraConfiguration(companyId, '11', '', '3');
  // The first invoice is already a draft: its first pass issues it as FEQ-1043 and its second must
  // change nothing. The orphan needs both passes, one to become a draft and one to be issued. Had
  // the repeated sync taken a number, the orphan would get 1045 instead of 1044.
  for (const id of ['first', 'first', 'orphan', 'orphan']) await syncElectronicSaleInvoice(id);
  expect(await stored('pedidos/p')).toMatchObject({
    estadoFacturacionElectronica: 'EMITIDA',
    facturasElectronicasIds: ['first'],
    facturasElectronicasNumeros: ['FEQ-1043'],
    facturaElectronicaBaseTotal: 100000,
  });
  expect((await stored('facturas_venta_electronicas/orphan'))?.numeroElectronico).toBe('FEQ-1044');
  // Issuing must not create the order that was missing.
  expect(await stored('pedidos/gone')).toBeUndefined();
});

test.each(['eliminar', 'anular'])(
  'after "%s" at the provider the order is free again',
  async (accion) => {
    // The action's name doubles as the order's id, so the two runs don't share an order.
    await layOut({
      [`pedidos/${accion}`]: { items: [{ sku: 'A', precio: 100, qty: 1, subtotal: 100 }] },
    });
    await signInWith(['facturas_venta_electronicas:crear_borrador', SYNC]);
    // Order and quantity stay the same between calls; only the request id differs, so the second
    // call is a new request and not a repeat of the first.
    const makeDraft = (requestId: string) =>
      createAlegraSaleInvoiceDraft('co-700123', accion, [{ sku: 'A', cantidad: 1 }], requestId);
    const { alegraId } = await makeDraft('one');
    // Posts the provider's own form, as a person working there would. The stored invoice learns of
    // it only through the sync below.
    const page = `${buildSettings.invoicingProviderUrl}/invoice/edit/id/${alegraId}`;
    await fetch(page, { method: 'POST', body: new URLSearchParams({ accion }) });

    // The draft call answers with the provider's id, while the sync needs the stored document's
    // id, so the document is looked up by the former.
    const draft = (await storedIn('facturas_venta_electronicas')).find(
      (one) => one.alegraId === alegraId,
    );
    await syncElectronicSaleInvoice(String(draft?.id));
    expect((await stored(`facturas_venta_electronicas/${draft?.id}`))?.estadoIntegracion).toBe(
      'ANULADA',
    );
    // The order holds a single unit, which the first draft took. A second draft can only succeed
    // once that unit is free, and its different id shows that the old draft isn't reused.
    expect((await makeDraft('two')).alegraId).not.toBe(alegraId);
  },
);

test('an invoice bears the VAT of its goods, and no more of them than the order', async () => {
  // Prices include VAT: 1050 at 5 % is 1000 plus 50.
  const aLine = (sku: string, qty: number) => ({ sku, precio: 1050, qty, subtotal: 1050 * qty });
  // The received purchase gives PAN its rate of 5 %. TV has no purchase, which leaves it at 19 %.
  // PAN stands on two order lines, so its limit is their sum, 10 + 2 = 12.
  await layOut({
    'facturas_compra/f': {
      estado: 'Recibida',
      mercanciaRecibida: true,
      fecha: '2026-01-05',
      lineas: [{ sku: 'PAN', cantidad: 1, precio: 1, ivaPorcentaje: 5 }],
    },
    'pedidos/vat': { items: [aLine('PAN', 10), aLine('PAN', 2), aLine('TV', 1)] },
  });
  await signInWith(['facturas_venta_electronicas:crear_borrador']);
  const draft = (...cantidades: number[]) =>
    createAlegraSaleInvoiceDraft(
      'co-700124',
      'vat',
      [...cantidades.map((cantidad) => ({ sku: 'PAN', cantidad })), { sku: 'TV', cantidad: 1 }],
      'one',
    );
  await expect(draft(1_000_000)).rejects.toThrow('El pedido tiene 12 unidades de PAN');
  // The quantities of a repeated SKU are added up before the check: 10 + 3 = 13 against 12, though
  // neither line alone exceeds it.
  await expect(draft(10, 3)).rejects.toThrow('la factura pide 13');
  await draft(10, 2);
  const [invoice] = (await storedIn('facturas_venta_electronicas')).filter(
    ({ pedidoId }) => pedidoId === 'vat',
  );
  // 12 PAN and 1 TV at 1050 make 13650. The VAT within is 12600 × 5 / 105 = 600 for PAN and 1050 ×
  // 19 / 119 = 167.6, rounded to 168, for TV.
  expect(invoice).toMatchObject({ total: 13_650, ivaTotal: 600 + 168 });
});

test('an invoice of a partial delivery costs what the client has, also of combos and gifts', async () => {
  // Both combos share one SKU at different prices, and the gift shares PAN's at price 0, so the
  // SKU alone doesn't settle what a unit costs.
  const items = [
    { sku: 'COMBO', nombre: 'Desayuno', precio: 9000, qty: 1, subtotal: 9000 },
    { sku: 'COMBO', nombre: 'Aseo', precio: 4000, qty: 1, subtotal: 4000 },
    { sku: 'PAN', nombre: 'Pan', precio: 1000, qty: 10, subtotal: 10_000 },
    { sku: 'PAN', nombre: 'Pan', precio: 0, qty: 1, subtotal: 0 },
  ];
  const taken = [1, 0, 4, 1];
  // The delivery record keeps the order's lines in their order, but with asked and delivered
  // quantities in place of qty and subtotal.
  const delivered = items.map(({ subtotal, qty, ...line }, index) => ({
    ...{ ...line, cantidadSolicitada: qty, cantidadEntregada: taken[index] },
  }));
  await layOut({
    'pedidos/partial': {
      items,
      registroEntrega: { estadoFinal: 'ENTREGADO_PARCIAL', items: delivered },
    },
  });
  await signInWith(['facturas_venta_electronicas:crear_borrador']);
  const lines = [
    { sku: 'COMBO', cantidad: 1 },
    { sku: 'PAN', cantidad: 5 },
  ];
  await createAlegraSaleInvoiceDraft('co-700125', 'partial', lines, 'one');
  const drafts = await storedIn('facturas_venta_electronicas');
  // Delivered were one Desayuno at 9000, no Aseo, four PAN at 1000 and the free one: 9000 + 4000 +
  // 0 = 13000. The five PAN invoiced are the four paid and the gift.
  expect(drafts.find(({ pedidoId }) => pedidoId === 'partial')?.total).toBe(13_000);
});

test('names come from the client, found by its id or its code', async () => {
  // The second client can only be found by its code, since a code with a slash can't be a
  // document's id.
  await layOut({
    'clientes/C-1': { nombre: ' Ana ', nombre_negocio: 'Tienda Ana' },
    'clientes/other': { codigo: 'C/2', nombre: 'Luis' },
  });
  const named = await enrichOrdersWithClientNames<ClientNamedRecord>([
    { clienteId: ' C-1 ', clienteNombre: 'Copia' },
    { clienteId: 'C-1', clienteContactoNombre: 'Propio' },
    { clienteId: 'C/2' },
    { clienteId: 'C/2', clienteNombre: 'Copia' },
    { clienteId: 'C-9', clienteNombre: 'Copia' },
  ]);
  // Luis has no business name: his own name fills in when the record has none, but the record's
  // "Copia" goes before it. C-9 has no client at all, so both names come from the record.
  expect(named.map((row) => `${row.clienteContactoNombre} | ${row.clienteNegocioNombre}`)).toEqual([
    'Ana | Tienda Ana',
    'Propio | Tienda Ana',
    'Luis | Luis',
    'Luis | Copia',
    'Copia | Copia',
  ]);
});
