import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { useProductCosts } from '@/products/costing/useProductCosts';
import { layOut, signInWith } from '../../../local-cloud/testing/testProject';

const NO_INVOICES: FacturaCompra[] = [];

test('a screen shows the stored cost, then the logged one, and keeps a saved one when the catalogue changes', async () => {
  await signInWith(['productos:ver']);
  const createdAt = new Date(2026, 0, 1);
  await layOut({
    'historial_cambios_inventario/1': { sku: 'A', tipoCambio: 'COSTO', valorNuevo: 7, createdAt },
  });
  const product: Producto = { id: 'A', sku: 'a', nombre: 'Café', costo: 5 };
  const { result, rerender } = renderHook(
    (catalogo: Producto[]) => useProductCosts(catalogo, NO_INVOICES, 'inventario'),
    { initialProps: [product] },
  );
  expect(result.current.costOf(product)).toBe(5);
  await waitFor(() => expect(result.current.costOf(product)).toBe(7));

  act(() => result.current.rememberLocally([['A', { value: 9, millis: Date.now() }]]));
  expect(result.current.costOf(product)).toBe(9);
  rerender([{ ...product, stock_disponible: 1 }]);
  expect(result.current.costOf(product)).toBe(9);
});
