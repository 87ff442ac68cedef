import 'fake-indexeddb/auto';
import { Timestamp } from 'firebase/firestore';
import { afterEach, expect, test, vi } from 'vitest';
import { readHistoricalSnapshot, saveHistoricalSnapshot } from '@/core/history/historicalSnapshots';
import { unpackRecords } from '@/core/history/packedRecords';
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

test('records come back as they were, also from slices of older releases', async () => {
  const line = { sku: 'A-1', nombre: 'Arroz', precio: 1200.5, subtotal: 2401, qty: 2 };
  const orders = Array.from({ length: 600 }, (_, place) =>
    anOrder({
      id: `o-${place}`,
      items: place % 3 ? [line, { ...line, componentes: null, bloqueado: true }] : [],
      cliente: place % 2 ? 'Tienda Ana' : { nombre: 'Ana', nit: undefined },
      ofertas_aplicadas: ['Arroz', 'A-1'],
      fechaPedido: new Date(place),
      updatedAt: new Timestamp(place, 5),
      costosUnitariosSnapshot: { 'A-1': place, 7: 0.5 },
    }),
  );
  await save(orders);
  expect(await stored()).toStrictEqual(orders);

  const { put } = IDBObjectStore.prototype;
  const asBefore = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
    this: IDBObjectStore,
    value,
    key,
  ) {
    return put.call(this, 'shapes' in value ? unpackRecords(value, String) : value, key);
  });
  await save([...orders]);
  asBefore.mockRestore();
  const older = await stored();
  expect(older).toStrictEqual(orders);
  await save(older);
  expect(await stored()).toStrictEqual(orders);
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
