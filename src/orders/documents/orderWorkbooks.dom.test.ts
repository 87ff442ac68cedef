import { read, utils } from '@e965/xlsx';
import { beforeEach, expect, test, vi } from 'vitest';
import { downloadFile } from '@/core/files/downloadFile';
import type { Pedido } from '@/core/records/orderRecord';
import { exportInvoiceSummary, exportOrdersWorkbook } from '@/orders/documents/orderWorkbooks';

vi.mock('@/core/files/downloadFile', () => ({ downloadFile: vi.fn() }));
beforeEach(() => vi.setSystemTime('2026-03-06T02:00:00Z'));

const lookup = {
  clientOf: ({ clienteId }: Pedido) =>
    clienteId === 'C-1' ? { id: 'C-1', codigo: 'C-1', nombre: 'Ana', canal: 'TAT' } : undefined,
  sellerOf: () => 'Carlos',
};
const order = { id: '1', clienteId: 'C-1', canal: 'WEB', total: 12_500, items: [] } as Pedido;
const line = { sku: '=1+1', nombre: 'Arroz', unidades: 4, precio: 500, subtotal: 2000 };

/** The sheets of the file that was last offered, each as its rows. */
async function savedSheets() {
  const [name, content] = vi.mocked(downloadFile).mock.lastCall ?? [];
  const { Sheets } = read(await (content as Blob).arrayBuffer());
  const rows = Object.entries(Sheets).map(([sheet, cells]) => [sheet, utils.sheet_to_json(cells)]);
  return { name, sheets: Object.fromEntries(rows) };
}

test('The summary has one row an order and ends with the total', async () => {
  await exportInvoiceSummary([order, { ...order, id: '2', clienteId: 'C-2' }], lookup);
  const { name, sheets } = await savedSheets();
  expect(name).toBe('Resumen_Facturas_2026-03-05.xlsx');
  expect(sheets['Resumen Facturas']).toEqual([
    expect.objectContaining({ FACTURA: '1', CANAL: 'WEB', TOTAL: '$\u00a012.500' }),
    expect.not.objectContaining({ 'NOMBRE DEL CLIENTE': 'Ana' }),
    { BARRIO: 'TOTAL GENERAL:', TOTAL: '$\u00a025.000' },
  ]);
});

test('The workbook holds the lines, when there are any', async () => {
  const discounted = { ...line, descuento: 10, subtotal: 1800 };
  await exportOrdersWorkbook([order, { ...order, id: '2', items: [discounted] }], lookup);
  const { name, sheets } = await savedSheets();
  expect(name).toBe('Pedidos_2026-03-05.xlsx');
  expect(sheets.Pedidos).toMatchObject([
    { Canal: 'TAT', Total: 12_500 },
    { 'Cantidad Items': 1, Subtotal: 2000, Descuento: 200 },
  ]);
  expect(sheets['Detalle Items']).toMatchObject([{ Factura: '2', SKU: '=1+1', Cantidad: 4 }]);

  await exportOrdersWorkbook([], lookup);
  expect((await savedSheets()).sheets).toEqual({ Pedidos: [] });
});
