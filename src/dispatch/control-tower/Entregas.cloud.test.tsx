import { cleanup, render, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { setLogLevel } from 'firebase/firestore';
import { afterEach, expect, test, vi } from 'vitest';
import { AlertModal } from '@/core/messages/AlertModal';
import { PermissionsProvider } from '@/core/permissions/PermissionsProvider';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { Pedido } from '@/core/records/orderRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import { Entregas } from '@/dispatch/control-tower/Entregas';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import { optimizeRoute } from '@/routes/services/routeOrdering';
import { aClient } from '@/testing/sampleRecords';
import {
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

// The refusals that the tests provoke need no second report.
setLogLevel('silent');
vi.mock('@/routes/services/routeOrdering', () => ({ optimizeRoute: vi.fn() }));
afterEach(cleanup);

const PERMISSIONS: PermissionId[] = ['entregas:crear_manifiesto', 'entregas:configurar_tarifas'];
const URBAN_SCHEME = 'configuracion/esquemaTarifasEntrega';

const clientIn = (codigo: string, ciudad: string) =>
  aClient({ codigo, ciudad, nombre: `Tienda ${codigo}` });
const clientes = [clientIn('C1', 'Girardot'), clientIn('C2', 'Melgar'), clientIn('C3', 'Ibagué')];
const orders = clientes.map(({ codigo, ciudad }) => ({
  id: `P-${codigo}`,
  facturaNum: `FV-${codigo}`,
  clienteId: codigo,
  ciudad,
  estado: 'FACTURADO',
  total: 100_000,
  items: [],
})) as unknown as Pedido[];

async function openTower() {
  const { id } = await signInWith(PERMISSIONS);
  await layOut(Object.fromEntries(orders.map(({ id, ...order }) => [`pedidos/${id}`, order])));
  const users = [
    { id, username: 'Laura', roleId: 'oficina' },
    { id: 'u-2', username: 'Jorge', roleId: 'entregador' },
  ] as AdminUser[];
  render(
    <PermissionsProvider roleId="oficina" roles={[{ id: 'oficina', permissions: PERMISSIONS }]}>
      <Entregas
        catalogo={[]}
        allPedidos={orders}
        users={users}
        clientes={clientes}
        currentUser={users[0]}
      />
      <AlertModal />
    </PermissionsProvider>,
  );
}

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
const chooseDeliverer = () => userEvent.selectOptions(screen.getByLabelText('Conductor'), 'Jorge');

async function readAlert(text: string) {
  const alert = await screen.findByRole('alertdialog');
  await within(alert).findByText(text);
  // Tests are quicker than people: a press right after that on another alert counts as a double one.
  await waitFor(async () => {
    await userEvent.click(within(alert).getByRole('button', { name: 'Entendido' }));
    expect(screen.queryByRole('alertdialog')).toBeNull();
  });
}

test('A travelling dispatch takes the figures of the orders that go out', async () => {
  const carro = {
    baseType: 'CARRO',
    enabled: true,
    reglas: singlePercentRule(3),
    reglasKm: singleKmRule(350),
  };
  await layOut({
    'configuracion/esquemaTarifasViajero': {
      reglas: { vehicleProfiles: [carro], selectedVehicleProfileId: 'carro-default' },
    },
  });
  let letAnswer = () => {};
  const released = new Promise<void>((resolve) => {
    letAnswer = resolve;
  });
  vi.mocked(optimizeRoute).mockImplementation(async (clients) => {
    await released;
    // The way to the first client alone no longer counts.
    const km_totales = clients.length > 1 ? 204 : 999;
    return { clientes_ordenados: clients, metricas: { km_totales } } as never;
  });
  await openTower();
  await press('Viajero');
  await press('Agregar Tienda C1');
  await press('Agregar Tienda C2');
  await chooseDeliverer();
  await waitFor(() => expect(vi.mocked(optimizeRoute).mock.lastCall?.[0]).toHaveLength(2));
  await press('Confirmar Entrega');
  expect(screen.getByRole('button', { name: 'Procesando...' })).toHaveProperty('disabled', true);
  expect(screen.getByRole('button', { name: 'Quitar Tienda C1' })).toHaveProperty('disabled', true);

  letAnswer();
  await readAlert('Despacho creado');
  const [manifest] = await storedIn('manifiestos_entrega');
  expect(manifest).toMatchObject({
    tipoDespacho: 'VIAJERO',
    tarifaBase: 77_400,
    tarifaCantidad: 6000,
    tarifaKm: 71_400,
    valorKm: 350,
    kmRuta: 204,
    gastoGasolina: 97_866,
    costoPeajes: 63_800,
    ciudadRuta: 'GIRARDOT - MELGAR',
  });
});

test('A dispatch without any pay says that its run could not be closed', async () => {
  await layOut({
    [URBAN_SCHEME]: { reglas: { bonoDispersion: 5000 } },
    'configuracion/esquemaTarifasViajero': {
      reglas: { formulaPago: 'RECAUDO_KM', reglas: singlePercentRule(3) },
    },
  });
  await openTower();
  await press('Agregar Tienda C3');
  const warning = () => screen.queryByText(/^Sin un pago configurado/);
  await waitFor(() => expect(warning()).not.toBeNull());
  await userEvent.click(screen.getByLabelText('Aplicar bono de dispersión'));
  expect(warning()).toBeNull();
  await press('Viajero');
  expect(warning()).toBeNull();
});

test('Rates that could not be read are neither frozen nor saved over', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const reglas = { reglas: singlePercentRule(2.5), pagoBase: 20_000 };
  await layOut({ [URBAN_SCHEME]: { reglas } });
  await fail({
    call: 'read',
    path: URBAN_SCHEME,
    how: 'refuse',
    status: 'PERMISSION_DENIED',
    times: 2,
  });
  await openTower();
  await screen.findByRole('button', { name: 'Reintentar' });
  await press('Agregar Tienda C3');
  await chooseDeliverer();
  await press('Confirmar Entrega');
  await readAlert('Error al despachar: No tienes permiso para hacer esta operación.');
  expect(await stored('pedidos/P-C3')).toMatchObject({ estado: 'FACTURADO' });

  await press('Configurar');
  expect(screen.queryByLabelText('Base fija por manifiesto')).toBeNull();
  await press('Reintentar');
  const base = await screen.findByLabelText('Base fija por manifiesto');
  expect(base).toHaveProperty('value', '20000');
  await userEvent.clear(base);
  await userEvent.type(base, '25000');
  const save = async () => {
    const buttons = screen.getAllByRole('button', { name: 'Configurar' });
    await userEvent.click(buttons.at(-1) as HTMLElement);
  };
  await fail({ call: 'write', path: URBAN_SCHEME, how: 'refuse', status: 'PERMISSION_DENIED' });
  await save();
  await readAlert('Error guardando');
  expect(base).toHaveProperty('value', '25000');
  await save();
  await screen.findByRole('heading', { name: 'Entrega Urbana' });
  expect(await stored(URBAN_SCHEME)).toMatchObject({ reglas: { pagoBase: 25_000 } });
});
