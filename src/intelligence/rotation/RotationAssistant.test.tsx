import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import type { Producto } from '@/core/records/producto';
import { aProduct } from '@/testing/sampleRecords';
import { usePurchaseForm } from './usePurchaseForm';
import { useRotationPlan } from './useRotationPlan';

const shampoo = aProduct({ costo: 7000, precio: 10_000, stock_disponible: 12 });
const NO_RECORDS = { clientes: [], allPedidos: [], ofertas: [] };

function openOnShampoo({ awaitsOrders = false } = {}) {
  let orders = awaitsOrders;
  const { result, rerender } = renderHook(
    (catalogo) => {
      const form = usePurchaseForm(catalogo);
      return { form, ...useRotationPlan(form, { ...NO_RECORDS, catalogo }) };
    },
    {
      initialProps: [shampoo],
      wrapper: ({ children }) => (
        <AwaitedListsContext value={{ ...NOTHING_AWAITED, orders }}>{children}</AwaitedListsContext>
      ),
    },
  );
  act(() => result.current.form.pick(shampoo));
  const receive = (changes: Partial<Producto>) => {
    orders = false;
    rerender([{ ...shampoo, ...changes }]);
  };
  return { result, receive };
}

test('a typed cost and price outlast a sale, and give way only to their own new value or a pick', () => {
  const { result, receive } = openOnShampoo();
  act(() => result.current.form.change({ unitCost: 6500, unitPrice: 9500 }));
  receive({ stock_disponible: 11 });
  expect(result.current.form.values).toMatchObject({ unitCost: 6500, unitPrice: 9500 });
  receive({ precio: 11_000 });
  expect(result.current.form.values).toMatchObject({ unitCost: 6500, unitPrice: 11_000 });
  act(() => result.current.form.pick({ ...shampoo, precio: 11_000 }));
  expect(result.current.form.values).toMatchObject({ unitCost: 7000, unitPrice: 11_000 });
});

test('there is no plan to add to the order until the product’s own demand is known from all orders', async () => {
  const { result, receive } = openOnShampoo({ awaitsOrders: true });
  expect(result.current).toMatchObject({ planned: null, awaitsHistory: true });
  receive({});
  await waitFor(() => expect(result.current.planned?.plan.investment).toBe(84_000));

  const soap = aProduct({ sku: 'SOAP' });
  receive(soap);
  act(() => result.current.form.pick(soap));
  expect(result.current.planned).toBeNull();
  await waitFor(() => expect(result.current.planned?.product.sku).toBe('SOAP'));
});
