import { act, renderHook } from '@testing-library/react';
import { Timestamp } from 'firebase/firestore';
import { expect, test } from 'vitest';
import type { HistoricalDocument } from '@/core/history/historicalRecords';
import { useCommentsStore } from '@/core/history/useCommentsStore';
import { useOrdersStore } from '@/core/history/useOrdersStore';
import { useVisitsStore } from '@/core/history/useVisitsStore';
import type { Pedido } from '@/core/records/orderRecord';

const at = (minute: number) => Timestamp.fromMillis(Date.UTC(2026, 5, 10) + minute * 60_000);
const order = (id: string, minute: number, more: object = {}): HistoricalDocument => ({
  id,
  data: { createdAt: at(minute), updatedAt: at(minute), ...more },
});
const asIs = <T,>(records: T[]) => records;
const ids = (records: readonly { id: string }[]) => records.map(({ id }) => id).join(' ');

const openOrders = async (documents: HistoricalDocument[]) => {
  const { result } = renderHook(useOrdersStore);
  await act(() => result.current.aplicarDocumentosPedidos(documents, asIs));
  return result;
};

test('orders are listed newest first and stay so through live changes', async () => {
  const store = await openOrders([order('a', 1), order('c', 3), order('b', 2)]);
  expect(ids(store.current.pedidos)).toBe('c b a');

  act(() => {
    store.current.aplicarCambiosPedidos(
      [
        { ...order('d', 4), type: 'added' },
        { ...order('b', 2, { total: 900 }), type: 'modified' },
        { ...order('a', 9), type: 'modified' },
        { ...order('c', 3), type: 'removed' },
      ],
      asIs,
    );
  });
  expect(ids(store.current.pedidos)).toBe('a d b');
  expect(store.current.obtenerPedidoPorIdLocal(' b ')?.total).toBe(900);
  expect(store.current.obtenerPedidoPorIdLocal('c')).toBeUndefined();
});

test('a changed order keeps its place among those of its moment, and is found after every kind of change', async () => {
  const store = await openOrders([order('a', 3), order('b', 2), order('c', 2), order('d', 2)]);
  const change = (document: HistoricalDocument) =>
    act(() => void store.current.aplicarCambiosPedidos([{ ...document, type: 'modified' }], asIs));
  const noteOf = (id: string) => store.current.obtenerPedidoPorIdLocal(id)?.notas;

  change(order('c', 2, { notas: 'uno' }));
  expect([ids(store.current.pedidos), noteOf('c')]).toEqual(['a b c d', 'uno']);
  change(order('b', 2, { notas: 'dos' }));
  expect([ids(store.current.pedidos), noteOf('b')]).toEqual(['a b c d', 'dos']);
  change(order('e', 4));
  change(order('d', 3, { notas: 'tres' }));
  expect([ids(store.current.pedidos), noteOf('d')]).toEqual(['e a d b c', 'tres']);
});

test('a transform that loses an order changes nothing', async () => {
  const store = await openOrders([order('a', 1)]);
  const before = store.current.referenciaPedidos.current;
  expect(() =>
    store.current.aplicarCambiosPedidos([{ ...order('b', 2), type: 'added' }], () => []),
  ).toThrow('La transformación incremental de pedidos alteró la cantidad de documentos.');
  expect(store.current.referenciaPedidos.current).toBe(before);
});

test('what is changed while a long list loads is not overwritten by it', async () => {
  const documents = Array.from({ length: 500 }, (_, place) => order(`p${place}`, place));
  const store = await openOrders(documents);
  await act(async () => {
    const loading = store.current.aplicarDocumentosPedidos(
      documents.map((document) =>
        document.id === 'p7' ? order('p7', 7, { updatedAt: at(999), total: 7 }) : document,
      ),
      asIs,
    );
    store.current.eliminarPedidosLocales(['p3']);
    store.current.establecerPedidos((current) => [
      { id: 'nuevo', clienteId: 'C-1', items: [], total: 1, createdAt: at(1000) },
      // Every order is a new object, as when names are filled in; the server's later state still wins.
      ...current.map((held): Pedido => ({ ...held, vendedorNombre: 'Ana' })),
    ]);
    await loading;
  });
  const { pedidos, obtenerPedidoPorIdLocal } = store.current;
  expect(pedidos).toHaveLength(500);
  expect(pedidos[0]?.id).toBe('nuevo');
  expect(obtenerPedidoPorIdLocal('p3')).toBeUndefined();
  expect(obtenerPedidoPorIdLocal('p7')?.total).toBe(7);
  expect(obtenerPedidoPorIdLocal('p8')?.vendedorNombre).toBe('Ana');
});

test('a restored list has real timestamps again and is sorted only when it has to be', () => {
  const { result } = renderHook(useOrdersStore);
  const copy = (id: string, minute: number) => {
    const { seconds, nanoseconds } = at(minute);
    return { id, clienteId: '', items: [], total: 0, createdAt: { seconds, nanoseconds } };
  };
  const sorted = [copy('b', 2), copy('a', 1)];
  act(() => {
    expect(result.current.restaurarPedidosDesdeCache(sorted)).toBe(sorted);
  });
  expect(result.current.pedidos[0]?.createdAt).toEqual(at(2));
  act(() => {
    result.current.restaurarPedidosDesdeCache([copy('a', 1), copy('b', 2)]);
  });
  expect(ids(result.current.pedidos)).toBe('b a');
});

test('a visit that changes comes first, whatever its day', async () => {
  const { result } = renderHook(useVisitsStore);
  const visit = (id: string, fecha: string) => ({ id, data: { fecha, clienteCodigo: 'C-1' } });
  await act(() =>
    result.current.aplicarDocumentosVisitas(
      [visit('old', '2026-01-01'), visit('new', '2026-06-10')],
      asIs,
    ),
  );
  expect(ids(result.current.visitas)).toBe('new old');
  act(() => {
    result.current.upsertVisitaLocal({ id: 'old', clienteCodigo: 'C-1', fecha: '2026-01-01' });
    result.current.upsertVisitaLocal({ id: '', clienteCodigo: 'C-1', fecha: '2026-01-01' });
  });
  expect(ids(result.current.visitas)).toBe('old new');
  act(() => {
    result.current.aplicarCambiosVisitas(
      [
        { ...visit('new', '2026-06-11'), type: 'modified' },
        { ...visit('old', ''), type: 'removed' },
      ],
      asIs,
    );
  });
  expect(result.current.visitas).toMatchObject([{ id: 'new', fecha: '2026-06-11' }]);
});

test('an own comment stands at once and becomes the stored one when that arrives', () => {
  const { result } = renderHook(useCommentsStore);
  act(() => {
    result.current.upsertComentarioLocal({
      id: 'k1',
      comentario: 'Hola',
      fecha: new Date().toISOString(),
    });
    result.current.aplicarCambiosComentarios([
      { id: 'k0', data: { comentario: 'Antes', createdAt: at(1) }, type: 'added' },
      { id: 'k1', data: { comentario: 'Hola', createdAt: at(5) }, type: 'modified' },
    ]);
  });
  expect(result.current.comentarios).toMatchObject([{ id: 'k1', createdAt: at(5) }, { id: 'k0' }]);
});
