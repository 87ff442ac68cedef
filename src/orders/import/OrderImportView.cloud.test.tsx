import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { OrderImportView } from '@/orders/import/OrderImportView';
import { processOrderImportBatch } from '@/orders/import/orderImportBatch';
import { fail, signInWith, storedIn } from '../../../local-cloud/testing/testProject';

const products: Producto[] = [{ id: 'A', sku: 'A', nombre: 'Arroz', costo: 900 }];

const readAlert = async (text: string) => {
  await screen.findByText(text);
  await waitFor(async () => {
    await userEvent.click(screen.getByRole('button', { name: 'Entendido' }));
    expect(screen.queryByText(text)).toBeNull();
  });
};

test('A sheet becomes orders; after a failure only those that are missing are sent again', async () => {
  const { id } = await signInWith(['cargue:pedidos']);
  const user = { id, username: 'marta', displayName: 'Marta' } as AdminUser;
  const onBack = vi.fn();
  render(
    <>
      <OrderImportView
        onBack={onBack}
        existingProducts={products}
        onProcessFullBatch={(lines, onProgress) =>
          processOrderImportBatch(lines, onProgress, {
            catalogo: products,
            currentUser: user,
            adminUsers: [user],
            clientes: [{ id: 'C-1', codigo: 'C-1', nombre: 'Rosa' } as Cliente],
            formasDePago: [],
          })
        }
      />
      <AlertModal />
    </>,
  );
  const rows = Array.from({ length: 60 }, (_, index) => `P-${index},C-1,marta,A,2`);
  const sheet = ['Pedido,Cliente,Vendedor,SKU,Cantidad', 'P-0,C-1,marta,B,1', ...rows].join('\n');
  await userEvent.upload(screen.getByLabelText(/Arrastra tu archivo/), new File([sheet], 'p.csv'));
  await readAlert('Análisis completo: 60 items listos.');
  screen.getByText('Vista Previa (61 líneas)');
  screen.getByText('Producto no existe');
  screen.getByText('1 fila no se cargará: fila 2 (Producto no existe).');

  // The first call takes 50 orders.
  await fail({ call: 'importarPedidosMasivosSeguro', how: 'late', delay: 1 });
  await fail({ call: 'importarPedidosMasivosSeguro', how: 'refuse', message: 'Sin espacio.' });
  const confirm = () =>
    userEvent.click(screen.getByRole('button', { name: 'Confirmar Importación' }));
  await confirm();
  await readAlert('Sin espacio.');
  screen.getByText('Vista Previa (11 líneas)');
  expect(await storedIn('pedidos')).toHaveLength(50);

  await confirm();
  await screen.findByText('100% Completado');
  await waitFor(() => expect(onBack).toHaveBeenCalledOnce());
  const stored = await storedIn('pedidos');
  expect(new Set(stored.map(({ facturaNum }) => facturaNum)).size).toBe(60);
  expect(stored).toHaveLength(60);
  expect(stored[0]).toMatchObject({ clienteNombre: 'Rosa', vendedorId: id, total: 1800 });
});
