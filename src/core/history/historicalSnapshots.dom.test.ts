import 'fake-indexeddb/auto';
import { afterEach, expect, test, vi } from 'vitest';
import { readHistoricalSnapshot, saveHistoricalSnapshot } from '@/core/history/historicalSnapshots';
import type { Pedido } from '@/core/records/orderRecord';
import { anOrder } from '@/testing/sampleRecords';

afterEach(() => vi.restoreAllMocks());

const ORDERS = Array.from({ length: 5100 }, (_, place) => anOrder({ id: `o-${place}` }));
let savedAt = 0;

const save = (pedidos: Pedido[]) =>
  saveHistoricalSnapshot('admin', {
    ...{ version: 3, savedAt: ++savedAt, complete: {}, checkpoint: {} },
    ...{ pedidos, visitas: [], facturasCompra: [], comentarios: [] },
  });
const stored = async () => (await readHistoricalSnapshot('admin'))?.pedidos ?? [];

test.each<[string, (orders: Pedido[]) => Pedido[]]>([
  ['a new order', (orders) => [anOrder({ id: 'new' }), ...orders]],
  ['a changed order', (orders) => orders.with(3000, anOrder({ id: 'o-3000', total: 7 }))],
  ['a deleted old order', (orders) => orders.toSpliced(5000, 1)],
])('after a start, %s writes one slice at most beside the newest records', async (_, change) => {
  await save(ORDERS);
  const changed = change(await stored());
  const put = vi.spyOn(IDBObjectStore.prototype, 'put');
  await save(changed);
  expect(put.mock.calls.length).toBeLessThanOrEqual(2);
  expect(await stored()).toEqual(changed);
});

test('slices are read a few at a time, so that the role is not read behind all of them', async () => {
  await save(ORDERS);
  const { get } = IDBObjectStore.prototype;
  const requests: IDBRequest[] = [];
  let mostAtOnce = 0;
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (
    this: IDBObjectStore,
    key,
  ) {
    const request = get.call(this, key);
    requests.push(request);
    const waiting = requests.filter(({ readyState }) => readyState === 'pending');
    mostAtOnce = Math.max(mostAtOnce, waiting.length);
    return request;
  });
  expect(await stored()).toHaveLength(ORDERS.length);
  expect(mostAtOnce).toBeLessThanOrEqual(4);
});
