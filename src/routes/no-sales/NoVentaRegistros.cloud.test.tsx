import { cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { NoVentaRegistros } from '@/routes/no-sales/NoVentaRegistros';
import { layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

afterEach(cleanup);

const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

const visit = (id: string, motivo: string): VisitaCliente =>
  ({
    id,
    tipo: 'No Venta',
    motivo,
    comentario: 'Vuelve el lunes',
    clienteCodigo: 'C-1',
    clienteNombre: 'Tienda La Pola',
    vendedorNombre: 'Diana Salas',
    fecha: '2026-05-09',
  }) as VisitaCliente;

const asOffice = (children: ReactNode) => (
  <PermissionsProvider
    roleId="oficina"
    roles={[{ id: 'oficina', permissions: ['visitas:editar', 'visitas:eliminar'] }]}
  >
    <AlertModal />
    {children}
  </PermissionsProvider>
);

test('a record is corrected, and a deleted one lifts the mark of its client', async () => {
  const visits = [visit('v-1', 'CERRADO'), visit('v-2', 'SIN DINERO')];
  await layOut({
    // An older client, whose document isn't named by its code.
    'clientes/doc-1': { codigo: 'C-1', nombre: 'Tienda La Pola', last_order_status: 'Sin venta' },
    'configuracion/maestroMotivosNoVenta': { items: [{ id: 'mnv-1', nombre: 'SIN TIEMPO' }] },
    'clientes_visitas/v-1': { ...visits[0] },
    'clientes_visitas/v-2': { ...visits[1] },
  });
  await signInWith(['visitas:editar', 'visitas:eliminar']);
  const { unmount } = render(asOffice(<NoVentaRegistros allVisitas={visits} />));
  const row = async (text: string) =>
    within((await screen.findByText(text, { selector: 'td *' })).closest('tr') as HTMLElement);

  fireEvent.click((await row('CERRADO')).getByRole('button', { name: 'Editar' }));
  await screen.findByRole('option', { name: 'SIN TIEMPO' });
  const reason = screen.getByLabelText<HTMLSelectElement>('Motivo');
  expect(reason.value).toBe('CERRADO');
  fireEvent.change(reason, { target: { value: 'SIN TIEMPO' } });
  fireEvent.change(screen.getByLabelText('Comentario'), { target: { value: 'Mañana' } });
  await press('Guardar');
  await screen.findByText('Registro actualizado.');
  expect(await stored('clientes_visitas/v-1')).toEqual({
    ...visits[0],
    motivo: 'SIN TIEMPO',
    comentario: 'Mañana',
    comentarioRegistro: 'Mañana',
    updatedAt: expect.any(Date),
  });

  fireEvent.click((await row('SIN DINERO')).getByRole('button', { name: 'Eliminar' }));
  await press('Confirmar');
  await vi.waitFor(async () =>
    expect(await stored('clientes/doc-1')).toMatchObject({ last_order_status: 'OK' }),
  );
  expect(await stored('clientes_visitas/v-2')).toBeUndefined();

  // The shared list learns of the deletion later than the person who comes back.
  unmount();
  render(asOffice(<NoVentaRegistros allVisitas={[...visits]} />));
  await row('CERRADO');
  expect(screen.queryByText('SIN DINERO')).toBeNull();
});
