import { expect, test } from 'vitest';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { findUnnamedSellers, selectNoSaleRecords } from '@/routes/no-sales/noSaleRecords';
import {
  createReasonThemes,
  filterNoSales,
  rankReasons,
  rankSellers,
} from '@/routes/no-sales/noSaleSummary';

const now = new Date(2026, 5, 10, 12);

const visits = [
  {
    id: 'no-reason',
    tipo: 'No Venta',
    fecha: '2026-05-09',
    usuario: 'Laura',
    vendedorNombre: 'u-1',
    notas: 'cerrado',
  },
  { id: 'short-reason', tipo: 'Mercaderista', motivo: ' x ', fecha: '2026-05-09' },
  {
    id: 'merchandiser',
    tipo: 'Mercaderista',
    motivo: 'Sin dinero',
    fecha: '2026-05-10',
    hora: '20:30',
    clienteCodigo: 'C-1',
    vendedorNombre: 'Diana',
  },
  { id: 'unreadable', tipo: 'NO_VENTA', motivo: 'SIN DINERO', fecha: 'ayer', usuario: 'u-9' },
  {
    id: 'timestamp',
    motivo: 'Cerrado',
    fecha: { seconds: 1_767_225_600 },
    clienteCodigo: 'C-1',
    usuario: 'Carlos',
  },
] as unknown as VisitaCliente[];

const select = (clientCode: string | null) =>
  selectNoSaleRecords(visits, clientCode, new Map([['u-1', 'Ana']]), now);

test('visits without a sale, newest first', () => {
  expect(findUnnamedSellers(visits)).toEqual(['u-1', 'u-9']);
  const records = select(null);
  expect(records.map(({ id }) => id)).toEqual([
    'unreadable',
    'merchandiser',
    'no-reason',
    'timestamp',
  ]);
  expect(records[0]?.fechaObj).toEqual(now);
  expect(records[2]).toMatchObject({ vendedorNombre: 'Ana', comentarioReal: 'cerrado' });
  expect(select('C-1').map(({ id }) => id)).toEqual(['merchandiser', 'timestamp']);
  // A client without a code has the visits without one.
  expect(select('').map(({ id }) => id)).toEqual(['unreadable', 'no-reason']);
});

test('rankings count what the filter leaves', () => {
  const all = filterNoSales(select(null), { search: '', start: '', end: '' });
  const reasons = rankReasons(all);
  expect(reasons.map(({ label }) => label)).toEqual(['SIN DINERO', 'Sin dinero', 'Cerrado']);
  expect(createReasonThemes(reasons)('sin dinero ')).toMatchObject({ text: '#15803d' });
  expect(rankSellers(all).map(({ label }) => label)).toEqual(['u-9', 'Diana', 'Ana', 'Carlos']);

  const ids = (search: string, start: string, end: string) =>
    filterNoSales(select(null), { search, start, end }).map(({ id }) => id);
  expect(ids('DINERO', '', '')).toEqual(['unreadable', 'merchandiser']);
  expect(ids('', '2026-05-09', '2026-05-10')).toEqual(['merchandiser', 'no-reason']);
  expect(ids('', '2026-05-11', '2026-05-31')).toEqual([]);
});
