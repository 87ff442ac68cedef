import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import { showErrorAlert } from '@/core/messages/alertService';
import { uploadProducts } from '@/products/import/uploadProducts';
import { useProductImport } from '@/products/import/useProductImport';

vi.mock('@/core/messages/alertService');
vi.mock('@/products/import/uploadProducts');

test('prices wait for the price lists, under whose ids they are sold', async () => {
  let priceLists = true;
  const wrapper = ({ children }: { children: ReactNode }) => (
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, priceLists }}>{children}</AwaitedListsContext>
  );
  const target = { catalogo: [], listasDePrecios: [], actor: { id: 'u-1', name: 'Laura' } };
  const { result, rerender } = renderHook(() => useProductImport(target, vi.fn()), { wrapper });
  act(() => void result.current.readFile(new File(['sku,nombre,precio_ibague\nA,Uno,5'], 'a.csv')));
  await waitFor(() => expect(result.current.sheet?.rows).toHaveLength(1));
  await act(() => result.current.upload());
  expect(showErrorAlert).toHaveBeenCalledWith(expect.stringContaining('listas de precios'));
  expect(uploadProducts).not.toHaveBeenCalled();

  priceLists = false;
  rerender();
  await act(() => result.current.upload());
  expect(uploadProducts).toHaveBeenCalledOnce();
});
