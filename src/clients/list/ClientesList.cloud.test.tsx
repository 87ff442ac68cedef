import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { ClientesList, type ClientesListProps } from '@/clients/list/ClientesList';
import { AlertModal } from '@/core/messages/AlertModal';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { Cliente } from '@/core/records/cliente';
import { layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['clientes:editar', 'clientes:eliminar']));
afterEach(cleanup);

const clients: Cliente[] = [
  { id: 'viejo-1', codigo: 'C-1', nombre: 'Ana', latitud: 0, gps_url: 'x' },
  { id: 'C-2', codigo: 'C-2', nombre: 'Luis', latitud: 4.1, longitud: -75, gps_url: 'x' },
  {
    id: 'P-1',
    codigo: 'P-1',
    nombre: 'Molino',
    tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
    latitud: 4.1,
    gps_url: 'x',
  },
];

function show(permissions: PermissionId[], more: Partial<ClientesListProps> = {}) {
  const host = {
    setSelectedClientId: vi.fn(),
    onEdit: vi.fn(),
    onViewClient: vi.fn(),
    onAddClient: vi.fn(),
    onImportClients: vi.fn(),
    onViewInvoices: vi.fn(),
    onViewNewWindow: vi.fn(),
    onDeleteClient: vi.fn(),
    onViewLocation: vi.fn(),
    onOpenMap: vi.fn(),
    vendedores: [],
    listasDePrecios: [],
    allVisitas: [],
    allComentarios: [],
    adminUsers: [],
    allPedidos: [],
  };
  const draw = (clientes: Cliente[]) => (
    <PermissionsProvider roleId="oficina" roles={[{ id: 'oficina', permissions }]}>
      <AlertModal />
      <ClientesList clientes={clientes} {...host} {...more} />
    </PermissionsProvider>
  );
  const { rerender } = render(draw(clients));
  return { ...host, changeClients: (clientes: Cliente[]) => rerender(draw(clientes)) };
}

const rowOf = (name: string) =>
  within(screen.getByRole('button', { name }).closest('tr') as HTMLElement);
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test('a client without a position is found and gets the one picked on the map', async () => {
  await layOut({ 'clientes/viejo-1': { codigo: 'C-1', updatedAt: 'antes' } });
  const { onOpenMap } = show(['clientes:editar', 'clientes:ver_detalle']);
  const correct = 'Corregir Ubicación (Abrir Mapa)';
  press('Detectar Clientes sin GPS');
  await screen.findByText('Detector GPS activado. 1 cliente necesita corrección.');
  expect(rowOf('Luis').queryByRole('button', { name: correct })).toBeNull();
  fireEvent.click(rowOf('Ana').getByRole('button', { name: correct }));
  expect(onOpenMap).toHaveBeenCalledWith(4.4447, -75.2424, 'edit', expect.any(Function));
  onOpenMap.mock.lastCall?.[3](4.5, -75.5);
  await waitFor(async () =>
    expect(await stored('clientes/viejo-1')).toEqual({
      codigo: 'C-1',
      updatedAt: 'antes',
      latitud: 4.5,
      gps_lat: 4.5,
      lat: 4.5,
      longitud: -75.5,
      gps_lon: -75.5,
      lng: -75.5,
      gps_url: 'https://maps.google.com/?q=4.5,-75.5',
    }),
  );
});

test('what is ticked outlives the search and is what the tools work on', async () => {
  const host = show(['clientes:eliminar', 'clientes:ver_detalle']);
  const view = screen.getByRole<HTMLButtonElement>('button', {
    name: 'Selecciona un cliente para ver',
  });
  fireEvent.click(screen.getByRole('checkbox', { name: 'Seleccionar Luis' }));
  expect(host.setSelectedClientId).not.toHaveBeenCalled();
  fireEvent.change(screen.getByLabelText('Buscar'), { target: { value: 'molino' } });
  await waitFor(() => expect(screen.queryByText('Luis')).toBeNull());
  press('Ver Cliente');
  expect(host.onViewClient).toHaveBeenCalledWith('C-2');
  fireEvent.click(screen.getByRole('checkbox', { name: 'Seleccionar Molino' }));
  expect(screen.getByRole('button', { name: 'Eliminar 2 seleccionados' })).toBeTruthy();
  expect(view.disabled).toBe(true);
  fireEvent.click(screen.getByText('Molino'));
  expect(host.setSelectedClientId).toHaveBeenCalledWith('P-1');

  host.changeClients(clients.filter(({ codigo }) => codigo !== 'C-2'));
  expect(screen.getByRole('button', { name: 'Eliminar 1 seleccionados' })).toBeTruthy();
});

test('the client ticked last is the one that is deleted, not one whose row was pressed before', () => {
  const host = show(['clientes:eliminar'], { selectedClientId: 'P-1' });
  fireEvent.click(screen.getByRole('checkbox', { name: 'Seleccionar Molino' }));
  expect(host.setSelectedClientId).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('checkbox', { name: 'Seleccionar Luis' }));
  expect(host.setSelectedClientId).toHaveBeenCalledWith(null);
});

test('going back closes what was opened for a client, and the list is as it was', async () => {
  vi.spyOn(window, 'scrollTo').mockReturnValue();
  show(['clientes:ver_seguimiento']);
  fireEvent.change(screen.getByLabelText('Buscar'), { target: { value: 'luis' } });
  await waitFor(() => expect(screen.queryByText('Ana')).toBeNull());
  press('Historial No Ventas');
  await screen.findByText('No Ventas Cliente');
  history.back();
  await screen.findByRole('button', { name: 'Luis' });
  expect(screen.queryByText('Ana')).toBeNull();
});

test('a supplier has expenses where a client has indicators, and only for who may see them', () => {
  const onViewProviderExpenses = vi.fn();
  const permissions: PermissionId[] = ['clientes:ver_kpi', 'kpi:ver_cliente', 'gastos:ver'];
  const titles = (name: string) =>
    rowOf(name)
      .getAllByRole('button')
      .slice(1)
      .map((button) => button.title);
  show(permissions, { onViewProviderExpenses });
  expect(titles('Ana')).toEqual(['Seguimiento KPI']);
  expect(titles('Molino')).toEqual(['Gastos asociados']);
  cleanup();
  show(permissions);
  expect(titles('Molino')).toEqual([]);
});
