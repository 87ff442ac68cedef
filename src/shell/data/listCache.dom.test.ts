import { afterEach, expect, test, vi } from 'vitest';
import { readCachedList } from '@/core/storage/cachedList';
import { CLIENTS_CACHE, createLongListSaves, PRODUCTS_CACHE } from '@/shell/data/listCache';

afterEach(() => vi.useRealTimers());

test('clients and products together leave room for what exists in this browser alone', async () => {
  vi.useFakeTimers();
  const rows = (count: number) => Array.from({ length: count }, () => 'x'.repeat(997));
  const clients = createLongListSaves(CLIENTS_CACHE, () => rows(1500));
  const products = createLongListSaves(PRODUCTS_CACHE, () => rows(600));
  clients.request();
  products.request();
  await vi.advanceTimersByTimeAsync(4000);
  expect(readCachedList(CLIENTS_CACHE)).toHaveLength(1500);
  expect(readCachedList(PRODUCTS_CACHE)).toEqual([]);
  clients.end();
  products.end();
});
