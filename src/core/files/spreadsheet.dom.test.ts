import { beforeEach, expect, test, vi } from 'vitest';
import { downloadFile } from '@/core/files/downloadFile';
import {
  downloadWorkbook,
  readCellNumber,
  readSheet,
  readSheetRows,
} from '@/core/files/spreadsheet';

vi.mock('@/core/files/downloadFile', () => ({ downloadFile: vi.fn() }));
beforeEach(() => vi.mocked(downloadFile).mockClear());

const file = (...parts: BlobPart[]) => new Blob(parts);

test('what is written is read again', async () => {
  await downloadWorkbook('clientes.xlsx', [
    {
      name: 'Clientes / Neiva',
      header: ['codigo', 'saldo', 'activo'],
      rows: [
        { codigo: '=1+1', saldo: 12.5, activo: true, interno: 'x' },
        { codigo: null, saldo: Number.NaN },
        { codigo: 'Ñandú', saldo: 0, activo: undefined },
      ],
    },
    { name: 'clientes   neiva', rows: [] },
  ]);
  const [name, content] = vi.mocked(downloadFile).mock.lastCall ?? [];
  expect(name).toBe('clientes.xlsx');
  expect(await readSheetRows(content as Blob)).toEqual([
    { codigo: '=1+1', saldo: 12.5, activo: true },
    { codigo: 'Ñandú', saldo: 0 },
  ]);
});

const ascii = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0));

test.each([
  ['in UTF-8', new TextEncoder().encode('ID;nombre;lat\n001;Muñoz, Ana;4,4389\n')],
  ['in the old code page', ascii('ID;nombre;lat\r\n001;Mu\xf1oz, Ana;4,4389\r\n')],
  ['with commas', new TextEncoder().encode('\ufeffID,nombre,lat\n001,"Muñoz, Ana","4,4389"\n')],
])('the cells of a text file %s stay as they were written', async (_, bytes) => {
  expect(await readSheetRows(file(bytes))).toEqual([
    { ID: '001', nombre: 'Muñoz, Ana', lat: '4,4389' },
  ]);
});

test('an empty column still has its header', async () => {
  expect(await readSheet(file('codigo,,celular,nombre\nC-1,,,Ana\n'))).toEqual({
    headers: ['codigo', 'celular', 'nombre'],
    rows: [{ codigo: 'C-1', nombre: 'Ana' }],
  });
});

test.each([
  ['a picture', [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0, 0]],
  ['a broken workbook', [0x50, 0x4b, 3, 4, 1, 2, 3]],
])('%s is refused with a sentence', async (_, bytes) => {
  await expect(readSheetRows(file(new Uint8Array(bytes)))).rejects.toMatchObject({
    reason: 'unreadable',
    message: expect.stringContaining('hoja de cálculo'),
  });
});

test.each([
  ['$ 1.500', 1500],
  ['1.234,5', 1234.5],
  // A text file of a computer whose decimals begin with a point.
  ['5300.25', 5300.25],
  ['12.5', 12.5],
  [12.5, 12.5],
  ['-3 %', -3],
  [' $ ', undefined],
  ['mil', undefined],
  [true, undefined],
  [undefined, undefined],
])('the cell %j holds %s', (cell, value) => {
  expect(readCellNumber(cell)).toBe(value);
});
