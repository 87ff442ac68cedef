import 'fake-indexeddb/auto';
import { renderHook, waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import { scopedStorageKey } from '@/core/storage/scopedStorage';
import { answerIndexCommands } from '@/seller/index/answerIndexCommands';
import type { IndexCommand, IndexReply } from '@/seller/index/indexMessages';
import { readStoredIndex, saveIndex } from '@/seller/index/indexStore';
import { useVendorDataIndex, type VendorDataIndexInput } from '@/seller/index/useVendorDataIndex';
import { anOrder } from '@/testing/sampleRecords';

const living = new Set<WorkerOnPage>();

/** The worker's real work, with copied messages, on the test's own thread. */
class WorkerOnPage {
  onmessage?: (event: { data: IndexReply }) => void;
  private answer = answerIndexCommands((reply) =>
    setTimeout(() => this.onmessage?.({ data: structuredClone(reply) })),
  );
  constructor() {
    living.add(this);
  }
  postMessage(command: IndexCommand) {
    this.answer(structuredClone(command));
  }
  terminate() {
    living.delete(this);
  }
}
beforeEach(() => void vi.stubGlobal('Worker', WorkerOnPage));

const orders = (count: number): Pedido[] =>
  Array.from({ length: count }, (_, place) =>
    anOrder({ id: `p-${place}`, clienteId: `C-${place}`, fecha: '2026-06-10', total: 1 }),
  );

function open(usuarioId: string, first: Partial<VendorDataIndexInput>) {
  const input = {
    ...{ habilitado: true, datosFuenteListos: true, usuarioId, usuarioActual: undefined },
    usuarios: [],
    ...{ pedidos: [], visitas: [], clientes: [], productos: [] },
  };
  return renderHook((more) => useVendorDataIndex({ ...input, ...more }), { initialProps: first });
}

const workersEnded = () => waitFor(() => expect(living.size).toBe(0));

test('the next start has the whole index before its lists are there, and another user has none', async () => {
  const first = open('ana', { pedidos: orders(1300) });
  await waitFor(() => expect(first.result.current.listo).toBe(true));
  await workersEnded();
  const built = first.result.current.indice;
  expect([built?.allOrders.length, built?.paretoSales.length]).toEqual([1300, 1300]);
  first.unmount();

  const { result, rerender } = open('ana', { datosFuenteListos: false });
  await waitFor(() => expect(result.current.listo).toBe(true));
  expect(result.current).toEqual({ indice: built, listo: true, actualizando: false });
  rerender({ datosFuenteListos: false, usuarioId: 'eva' });
  expect(result.current.indice).toBeNull();
  await workersEnded();
  expect(result.current.indice).toBeNull();
});

test('a change during a build calls it off, and a failed build keeps the index', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { result, rerender } = open('luz', { pedidos: orders(50_000) });
  await waitFor(() => expect(result.current.actualizando).toBe(true), { interval: 1 });
  rerender({ pedidos: orders(2) });
  await waitFor(() => expect(result.current.listo).toBe(true));
  await workersEnded();
  const { indice } = result.current;
  expect(indice?.allOrders).toHaveLength(2);

  // A function can't be copied to a worker.
  rerender({ pedidos: orders(1).map((order) => Object.assign(order, { total: () => 1 })) });
  await waitFor(() =>
    expect(logged).toHaveBeenCalledWith(expect.stringContaining('[Vendedor]'), expect.anything()),
  );
  await waitFor(() => expect(result.current).toEqual({ indice, listo: true, actualizando: false }));
  expect(living.size).toBe(0);
});

test('a stored index of another version, user or shape counts as none', async () => {
  const key = scopedStorageKey('vendor-data-index-v1:sol');
  const { result } = open('sol', { pedidos: orders(1) });
  await waitFor(() => expect(result.current.listo).toBe(true));
  await workersEnded();
  const sound = await readStoredIndex(key, 'sol');
  if (!sound) throw new Error('Nothing was stored.');
  for (const damage of [{ version: 2 }, { userId: 'eva' }, { paretoSales: [{ clientId: 'C' }] }]) {
    await saveIndex(key, Object.assign({}, sound, damage));
    expect(await readStoredIndex(key, 'sol')).toBeNull();
  }
});
