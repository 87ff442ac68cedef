/*
 * Renders the invoice screen without any callbacks and walks through its own detail dialog: open a
 * full order, close it, open one without lines, then take that order away. The steps build on each
 * other within one rendered screen.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { anOrder } from '@/testing/sampleRecords';
import { ClientInvoiceHistory } from './ClientInvoiceHistory';

const cliente = { id: 'C-1', codigo: 'C-1', nombre: 'Ana', barrio: 'Centro' } as Cliente;
const order = (id: string, more: object = {}) =>
  anOrder({ id, fecha: '2026-06-01', total: 900, ...more });

test('without a host that shows orders the screen does, for as long as the order exists', async () => {
  const user = userEvent.setup();
  const items = [{ sku: 'A', nombre: 'Arroz', unidades: 3, precio: 300, subtotal: 900 }];
  const orders = [order('o-1', { items, notas: 'Llamar' }), order('o-2')];
  const { rerender } = render(
    <ClientInvoiceHistory adminUsers={[]} cliente={cliente} allPedidos={orders} />,
  );
  // `queryByRole` gives null where `getByRole` would throw, so absence can be checked.
  expect(screen.queryByRole('button', { name: 'Eliminar Factura' })).toBeNull();

  const [first, second] = screen.getAllByRole('button', { name: 'Ver Detalle' });
  await user.click(first as HTMLElement);
  const dialog = screen.getByRole('dialog', { name: 'Detalle de Factura' });
  for (const text of ['Arroz', 'Llamar', 'Centro']) expect(dialog.textContent).toContain(text);
  await user.click(screen.getByRole('button', { name: 'Cerrar' }));

  await user.click(second as HTMLElement);
  const emptyOrder = screen.getByRole('dialog').textContent;
  expect(emptyOrder).toContain('Esta factura no tiene líneas cargadas.');
  // `\s` also matches a no-break space, which currency formats often put after the sign.
  expect(emptyOrder).toMatch(/TOTAL:\$\s900/);
  // Only `o-1` is left, so the open id finds no order and the dialog goes without being closed.
  rerender(
    <ClientInvoiceHistory adminUsers={[]} cliente={cliente} allPedidos={orders.slice(0, 1)} />,
  );
  expect(screen.queryByRole('dialog')).toBeNull();
});
