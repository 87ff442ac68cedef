import { expect, test, vi } from 'vitest';
import { normalizePurchaseInvoice } from '@/core/history/historicalRecords';
import {
  blankPurchaseForm,
  loadPurchaseForm,
} from '@/purchasing/screens/invoice-form/purchaseFormState';
import { purchaseLineLabel } from '@/purchasing/screens/invoice-form/purchaseLineLabel';
import { withPhotoReading } from '@/purchasing/screens/invoice-form/readInvoicePhoto';
import { submitPurchaseInvoice } from '@/purchasing/screens/invoice-form/submitPurchaseInvoice';
import { vatOfNewestPurchase } from '@/purchasing/screens/invoice-form/vatOfNewestPurchase';

vi.mock('@/core/files/photoReader', () => ({}));

const AWAITED = { mercanciaRecibida: false };

test.each<[string, object, number, string, [processInventory: boolean, total: number] | null]>([
  ['older lines without VAT keep what is owed', {}, 2, 'editar', [false, 2001]],
  ['a receipt needs no change', AWAITED, 2, 'recibir_mercancia', [true, 2001]],
  [
    'a voided invoice is never received',
    { ...AWAITED, estado: 'ANULADO' },
    2,
    'recibir_mercancia',
    [false, 2001],
  ],
  ['who only receives edits no received invoice', {}, 2, 'recibir_mercancia', null],
  ['received goods change only with the right to receive', {}, 3, 'editar pagar', null],
  ['the total changes only with the right to pay', {}, 3, 'editar recibir_mercancia', null],
  ['changed goods move the stock', {}, 3, 'editar recibir_mercancia pagar', [true, 3000]],
])('%s', async (_, fields, cantidad, rights, expected) => {
  const invoice = normalizePurchaseInvoice({
    id: 'FC-1',
    proveedorContactoId: 'P',
    total: 2001,
    items: [{ sku: 'a', qty: 2, precio: 1000, ivaPorcentaje: 0 }],
    ...fields,
  });
  const form = loadPurchaseForm(invoice, []);
  let saved = null;
  await submitPurchaseInvoice({
    form: { ...form, lineas: form.lineas.map((line) => ({ ...line, cantidad })) },
    facturaAEditar: invoice,
    draftId: '',
    saveId: 's',
    has: (key) => rights.split(' ').includes(key.replace('compras:', '')),
    async saveFacturaCompra({ total }, { processInventory }) {
      saved = [processInventory, total];
    },
  });
  expect(saved).toEqual(expected);
});

test('a photo leaves a chosen supplier, and an impossible date is passed over', () => {
  const form = { ...blankPurchaseForm(new Date()), proveedorContactoId: 'P', proveedor: 'Andina' };
  const reading = { proveedor: 'Otra', nit: '9', numeroFactura: 'F-1', fecha: '2026-02-30' };
  expect(withPhotoReading(form, reading)).toEqual({ ...form, numeroFactura: 'F-1' });
});

test.each(['ACEITE', 'ACEITE • 500 ML • 500ml', ''])('"%s" names its presentation once', (text) => {
  expect(purchaseLineLabel(text, 'ACEITE', '500 ML')).toBe('ACEITE • 500 ML');
});

test('A picked product bears the VAT of its newest purchase', () => {
  const bought = (fechaCreacion: string, ivaPorcentaje: number, fields = {}) =>
    normalizePurchaseInvoice({
      id: `FC-${fechaCreacion}`,
      fechaCreacion,
      lineas: [{ sku: 'pan', ivaPorcentaje }],
      ...fields,
    });
  const invoices = [
    bought('2026-08-02', 0),
    bought('2026-07-01', 5),
    bought('2026-09-01', 19, { estado: 'ANULADO' }),
  ];
  expect(vatOfNewestPurchase('PAN', invoices)).toBe(0);
  expect(vatOfNewestPurchase('ARROZ', invoices)).toBe(19);
});
