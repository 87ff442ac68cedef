import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { disableNetwork, enableNetwork, setLogLevel } from 'firebase/firestore';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AwaitedListsContext, NOTHING_AWAITED } from '@/controls/app/awaitedLists';
import { db } from '@/core/cloud/cloudClient';
import { normalizePurchaseInvoice } from '@/core/history/historicalRecords';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import {
  readConfirmedOrders,
  readDraftOrder,
} from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';
import { SaludInventario } from '@/intelligence/inventory-health/SaludInventario';
import { aProduct } from '@/testing/sampleRecords';
import { layOut, leave, signInWith } from '../../../local-cloud/testing/testProject';

setLogLevel('silent');

const screenWith = (props: Partial<SaludInventarioProps>) => (
  <SaludInventario catalogo={[]} allPedidos={[]} allFacturasCompra={[]} clientes={[]} {...props} />
);
const rowOf = (text: string) => screen.getByText(text).closest('tr')?.textContent;

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(window, 'scrollTo').mockImplementation(() => {});
  await signInWith(['admin:full_access']);
});
afterEach(async () => {
  cleanup();
  await leave();
});

test('no verdict before all orders are there; the host may change the tab, and its goal may be 0', async () => {
  const { rerender } = render(
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, orders: true }}>
      {screenWith({})}
    </AwaitedListsContext>,
  );
  screen.getByText('Cargando el historial de ventas...');
  const goal = () =>
    screen.getByLabelText<HTMLInputElement>('META MENSUAL').value.replace(/\D/g, '');
  rerender(screenWith({ initialModule: 'GOAL' }));
  await screen.findByLabelText('META MENSUAL');
  expect(goal()).toBe('50000000');
  rerender(screenWith({ initialModule: 'GOAL', monthlyGoal: 0 }));
  expect(goal()).toBe('0');
  screen.getByText('Superávit Proyectado');
});

test('no verdict on a catalogue that has not come, nor on quotas that are not known', async () => {
  const awaiting = (products: boolean) => (
    <AwaitedListsContext value={{ ...NOTHING_AWAITED, products, quotas: true }}>
      {screenWith({ initialModule: 'GOAL', monthlyGoal: 0 })}
    </AwaitedListsContext>
  );
  const { rerender } = render(awaiting(true));
  await expect(screen.findByLabelText('META MENSUAL', {}, { timeout: 300 })).rejects.toThrow();
  rerender(awaiting(false));
  const goal = await screen.findByLabelText('META MENSUAL');
  expect(screen.queryByText('Superávit Proyectado')).toBeNull();
  fireEvent.change(goal, { target: { value: '900' } });
  expect(screen.getByRole('region', { name: 'Faltante para Meta' }).textContent).toContain('$900');
});

test('a damaged draft keeps its sound lines, and is confirmed with those of 0 units', () => {
  writeScopedJson('iid_draft_order', [
    null,
    { nombre: 'Sin SKU' },
    { sku: 'A', nombre: 'Arroz', presentacion: '1 kg', costo: 100, cantidadAPedir: 3, stock: 'x' },
    { sku: 'B', nombre: 'Sal & más', costo: 250, cantidadAPedir: -2 },
  ]);
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  render(screenWith({ initialModule: 'PEDIDO' }));
  fireEvent.click(screen.getByText('Confirmar Pedido'));
  fireEvent.click(screen.getByText('WhatsApp'));

  const [order] = readConfirmedOrders();
  expect(readDraftOrder()).toEqual([]);
  expect(new URL(String(open.mock.lastCall?.[0])).searchParams.get('text')).toBe(
    `*Pedido ${order?.id}*\nFecha: ${order?.date}\n\n- Arroz (1 kg) x3\n- Sal & más x0\n\n*Total: $300*`,
  );
});

test('the cost audit weighs purchases, believes a VAT of 0 and lists only what matters', async () => {
  const onSelectProduct = vi.fn();
  const lineas = [
    { sku: 'A', cantidad: 10, precioUnitario: 100, descuentoPorcentaje: 10, ivaPorcentaje: 0 },
    { sku: 'a', qty: 10, precio: 200 },
    { sku: 'A', cantidad: 0, qty: 99, precio: 1 },
    { sku: 'B', cantidad: 1, precioUnitario: 2000, ivaPorcentaje: 0 },
  ];
  render(
    screenWith({
      initialModule: 'COST_AUDIT',
      catalogo: [aProduct({ costo: 246 }), aProduct({ sku: 'B', costo: 2060 })],
      allFacturasCompra: [
        { ...normalizePurchaseInvoice({ id: 'f', numeroFactura: 'F-1' }), lineas },
      ],
      onSelectProduct,
    }),
  );
  await screen.findByText('Producto A');
  expect(rowOf('Producto A')).toContain('$246$164+$82 (50%)2 / 20 udsF-1');
  fireEvent.click(screen.getByRole('button', { name: 'Revisar' }));
  expect(onSelectProduct).toHaveBeenCalledWith('A');
});

test('the costing lists tell a failed read from an empty one', async () => {
  await layOut({
    'costeo_salidas_negativas/s-1': {
      createdAt: new Date(),
      facturaNum: 'FV-1',
      sku: 'A',
      cantidadPendiente: 'x',
      cantidadResuelta: 4,
      estado: 'resuelto',
    },
  });
  await disableNetwork(db);
  render(screenWith({ initialModule: 'COSTEO' }));
  await expect.poll(() => screen.queryAllByText('Reintentar').length).toBe(2);
  expect(screen.queryByText(/No hay/)).toBeNull();

  await enableNetwork(db);
  for (const button of screen.getAllByText('Reintentar')) fireEvent.click(button);
  await screen.findByText('No hay ajustes de costeo registrados.');
  await screen.findByText('Cantidad resuelta 4');
  expect(rowOf('FV-1')).toContain('0$0RESUELTO');
});

test('the CRM opens inside the screen', async () => {
  render(
    <PermissionsProvider
      roleId="gerencia"
      roles={[{ id: 'gerencia', permissions: ['admin:full_access'] }]}
    >
      {screenWith({ initialModule: 'CRM' })}
    </PermissionsProvider>,
  );
  await screen.findByText('Tareas de la Empresa');
});
