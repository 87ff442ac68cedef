import { Timestamp } from 'firebase/firestore';
import { describe, expect, test } from 'vitest';
import {
  getCommentSortMillis,
  getOrderSortMillis,
  getPurchaseInvoiceSortMillis,
  getVisitSortMillis,
  normalizeHistoricalComment,
  normalizeHistoricalOrder,
  normalizeHistoricalVisit,
  normalizePurchaseInvoice,
} from '@/core/history/historicalRecords';

const afternoon = Timestamp.fromDate(new Date(2026, 5, 10, 14, 5));

describe('orders', () => {
  test('an empty document has everything that the screens read', () => {
    expect(normalizeHistoricalOrder({ id: 'p1' })).toEqual({
      id: 'p1',
      clienteId: '',
      fecha: '',
      hora: '',
      _dateObj: expect.any(Date),
      items: [],
      comentario: '',
      notas: '',
      total: 0,
      creadoPor: 'Sistema',
      estado: 'Facturado',
      formaDePago: 'fp-1',
      formaDePagoNombre: 'N/A',
    });
  });

  test('older names, the server time and the document id fill what is missing', () => {
    const order = normalizeHistoricalOrder({
      id: 'p1',
      codigo_cliente: 'C-7',
      nit: '900',
      comentario: 'Dejar en portería',
      createdAt: afternoon,
      vendedorId: 'u-1',
      items: 'nada',
    });
    expect(order).toMatchObject({ clienteId: 'C-7', fecha: '2026-06-10', hora: '14:05' });
    expect(order).toMatchObject({ notas: 'Dejar en portería', vendedorId: 'u-1', items: [] });
    expect(order._dateObj).toEqual(new Date(2026, 5, 10, 12));
  });

  test.each([
    ['05:07', [5, 7, 0]],
    ['9:30:15', [9, 30, 15]],
    ['2:05 p. m.', [14, 5, 0]],
    ['12:10 a.m.', [0, 10, 0]],
    ['12:10 PM', [12, 10, 0]],
    ['25:00', [0, 0, 0]],
    ['13:00 pm', [0, 0, 0]],
    ['', [0, 0, 0]],
  ] as const)(
    'without a server time, an order of %j stands at that time of its day',
    (hora, time) => {
      const order = normalizeHistoricalOrder({ id: 'p1', fecha: '2026-06-10', hora });
      expect(getOrderSortMillis(order)).toBe(new Date(2026, 5, 10, ...time).getTime());
    },
  );

  test('the server time goes before day and time', () => {
    const order = { id: 'p1', fecha: '2020-01-01', hora: '08:00', createdAt: afternoon };
    expect(getOrderSortMillis(normalizeHistoricalOrder(order))).toBe(afternoon.toMillis());
  });
});

describe('purchase invoices', () => {
  test.each([
    [
      { estado: 'PAGADO', total: 500 },
      { montoPagado: 500, saldoPendiente: 0 },
    ],
    [
      { total: 500, montoPagado: 200 },
      { estado: 'PENDIENTE', saldoPendiente: 300 },
    ],
    [{ total: 500, montoPagado: 700 }, { saldoPendiente: 0 }],
    [{ tipoPago: 'Crédito' }, { tipoPago: 'CREDITO' }],
    [{ condicionPago: ' contado ' }, { tipoPago: 'CONTADO' }],
    [{ tipoPago: 'Trueque' }, { tipoPago: undefined }],
    [{ mercanciaRecibida: '0' }, { mercanciaRecibida: false }],
    [{ mercanciaRecibida: 'quizás' }, { mercanciaRecibida: undefined }],
    [{ items: [{ sku: 'A' }] }, { lineas: [{ sku: 'A' }] }],
    [{ updatedBy: ' Ana ' }, { creadoPor: 'Ana', updatedBy: 'Ana' }],
  ])('%j', (document, expected) => {
    expect(normalizePurchaseInvoice({ id: 'FC-1', ...document })).toMatchObject(expected);
  });

  test('fields that belong to no record are dropped', () => {
    const invoice = normalizePurchaseInvoice({ id: 'FC-1', costeoPendiente: true, clave: 'x' });
    expect(Object.keys(invoice)).toHaveLength(26);
    expect(getPurchaseInvoiceSortMillis({ ...invoice, updatedAt: afternoon })).toBe(
      afternoon.toMillis(),
    );
  });
});

test('a visit keeps its fields; its day comes from the server time when it has none', () => {
  const visit = normalizeHistoricalVisit({ id: 'v1', motivo: 'Cerrado', createdAt: afternoon });
  expect(visit).toEqual({
    id: 'v1',
    motivo: 'Cerrado',
    createdAt: afternoon,
    fecha: '2026-06-10',
  });
  expect(getVisitSortMillis({ ...visit, hora: '08:30' })).toBe(
    new Date(2026, 5, 10, 8, 30).getTime(),
  );
});

test('a comment with fields of the wrong kind holds nothing that a screen cannot draw', () => {
  const comment = normalizeHistoricalComment({ id: 'k1', comentario: { a: 1 }, facturaNum: 7 });
  expect(comment).toMatchObject({ comentario: '', facturaNum: '7' });
});

test('a comment without a readable moment keeps its text and comes last', () => {
  const comment = normalizeHistoricalComment({ id: 'k1', fecha: 'ayer', comentario: 'Llamar' });
  expect(comment).toMatchObject({ fecha: 'ayer', usuario: 'Sistema', comentario: 'Llamar' });
  expect(getCommentSortMillis(comment)).toBe(0);
  const dated = normalizeHistoricalComment({ id: 'k2', fecha: 'ayer', createdAt: afternoon });
  expect(dated.fecha).toBe(afternoon.toDate().toISOString());
  const ofDay = normalizeHistoricalComment({ id: 'k3', fecha: '2026-06-08' });
  expect(new Date(ofDay.fecha ?? '').getDate()).toBe(8);
});
