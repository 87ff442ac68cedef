import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { alertModalRef } from '@/core/messages/alertService';
import { printHtmlInHiddenFrame } from '@/core/printing/printFrame';
import type { Pedido } from '@/core/records/orderRecord';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { downloadReceiptPicture } from '@/orders/documents/receiptImage';
import {
  type OrderDocumentAction,
  type OrderDocumentsInput,
  useOrderDocuments,
} from '@/orders/documents/useOrderDocuments';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';

vi.mock('@/core/printing/printFrame', () => ({ printHtmlInHiddenFrame: vi.fn(() => true) }));
vi.mock('@/orders/documents/receiptImage', async (original) => ({
  ...(await original<object>()),
  downloadReceiptPicture: vi.fn(async () => {}),
}));

const order = {
  ...{ id: '1', facturaNum: 'FV-1', clienteId: 'C-9', clienteNombre: 'Ana', total: 0 },
  items: [{ sku: 'abc-1 ', nombre: 'Arroz', precio: 1, subtotal: 1 }],
} as Pedido;
const official = (facturaElectronicaPdf: string) => ({ ...order, facturaElectronicaPdf });
const appSettings = { printSettings: { receipt: {}, letter: {} } } as AjustesApp;

const show = vi.fn();
const tab = { opener: window, location: { href: '' } };
const open = vi.spyOn(window, 'open');

const use = (input: Partial<OrderDocumentsInput> = {}) =>
  renderHook(() =>
    useOrderDocuments({
      ...{ pedidos: [order], clientes: [], clientIndex: buildOrderClientIndex([]) },
      catalogo: [{ id: 'ABC-1', sku: 'ABC-1', nombre: 'Arroz', presentacion: ' x 500 g ' }],
      ...{ appSettings, formasDePago: [], selection: ['1'], canPrint: true },
      ...input,
    }),
  ).result;

beforeEach(() => {
  vi.clearAllMocks();
  alertModalRef.current = { show, confirm: vi.fn() };
  open.mockReturnValue(tab as unknown as Window);
});

test.each<
  [
    what: string,
    input: Partial<OrderDocumentsInput>,
    order: Pedido,
    action: OrderDocumentAction,
    outcome: string,
  ]
>([
  [
    'without the right',
    { canPrint: false },
    order,
    'print',
    'No tienes permiso para imprimir o descargar pedidos.',
  ],
  [
    'with an official PDF',
    {},
    official('https://facturas.example/1.pdf'),
    'download',
    'https://facturas.example/1.pdf',
  ],
  ['with an address that is no link', {}, official('javascript:alert(1)'), 'print', 'asks'],
  ['as a picture', { autoDownloadAsImage: true }, order, 'download', 'picture'],
  ['as a receipt at once', { autoDownloadFormat: '80mm' }, order, 'download', 'picture'],
  ['as a letter at once', { autoDownloadFormat: 'carta' }, order, 'download', 'prints'],
  ['printed where downloads are pictures', { autoDownloadAsImage: true }, order, 'print', 'asks'],
  [
    'before the settings are loaded',
    { appSettings: undefined, autoDownloadFormat: '80mm' },
    order,
    'download',
    'Aún no están cargados los ajustes de impresión.',
  ],
])('A document %s', (_, input, asked, action, outcome) => {
  const documents = use(input);
  act(() => documents.current.handleOrderDocumentAction(asked, action));
  const outcomes = [
    show.mock.lastCall?.[0],
    open.mock.calls.length && tab.opener === null && tab.location.href,
    documents.current.formatChooser.order && 'asks',
    vi.mocked(downloadReceiptPicture).mock.calls.length && 'picture',
    vi.mocked(printHtmlInHiddenFrame).mock.calls.length && 'prints',
  ];
  expect(outcomes.filter(Boolean)).toEqual([outcome]);
});

test('A blocked tab is told, and a page that could not be written too', () => {
  open.mockReturnValue(null);
  vi.mocked(printHtmlInHiddenFrame).mockReturnValueOnce(false);
  const documents = use();
  act(() => documents.current.handleOrderDocumentAction(official('https://x.example'), 'print'));
  act(() => documents.current.printSelectedBatch('carta'));
  expect(show.mock.calls.map(([text]) => text)).toEqual([
    'El navegador bloqueó el PDF oficial de Alegra.',
    'No se pudo preparar el lote para imprimirlo.',
  ]);
});

test('Lines without a presentation print the one of the catalogue', () => {
  const documents = use();
  act(() => documents.current.handleOrderDocumentAction(order, 'print'));
  act(() => documents.current.formatChooser.choose('80mm'));
  expect(vi.mocked(printHtmlInHiddenFrame).mock.lastCall?.[0]).toContain('- x 500 g');
  expect(documents.current.formatChooser.order).toBeNull();
});
