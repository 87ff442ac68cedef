import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';
import { ShownMap } from './kit/map';
import type { Person } from './kit/person';

journey.use({ startsAt: '2026-03-20 12:00' });

const PLANNER = [
  'visitas:ver',
  'visitas:crear',
  'visitas:editar',
  'clientes:ver',
  'clientes:editar',
  'clientes:ver_seguimiento',
  'ajustes:editar_maestros',
];

function hire(company: Company, permissions = PLANNER) {
  company.role('oficina', permissions);
  return company.user({ id: 'u-20', name: 'Marta Rojas', roleId: 'oficina' });
}

function storeClients(company: Company, clients: Record<string, Record<string, unknown>>) {
  for (const [codigo, fields] of Object.entries(clients)) {
    company.store({
      [`clientes/${codigo}`]: { codigo, nombre: codigo, ciudad: 'Ibagué', ...fields },
    });
  }
}

const button = ({ page }: Person, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true });

const names = ({ page }: Person) => page.locator('tbody strong');

async function openCreator(person: Person, isPhone = false) {
  if (isPhone) await person.chooseInSideMenu('Visitas');
  else
    await button(person, /^visitas$/i)
      .first()
      .click();
  await button(person, /Crear Ruta/).click();
  await expect(person.page.getByRole('heading', { name: 'Creador de Rutas' })).toBeVisible();
}

journey('The planner sees who buys what', async ({ company, arrive }) => {
  storeClients(company, {
    'C-1': { ticket_promedio: 400_000, lat: 4.44, lng: -75.23 },
    'C-2': { ticket_promedio: 300_000, ultimo_visita: '2025-09-10', lat: 4.45, lng: -75.22 },
    'C-3': { ticket_promedio: 60_000 },
    'C-4': { ruta: 'RUTA VIEJA' },
    'C-5': { ruta: 'SIN RUTA' },
    'C-6': { activo: false },
    'C-7': { tipo_contacto: 'BENEFICIARIO_PROVEEDOR' },
  });
  const order = (fecha: string, total: number, estado = 'ENTREGADO') => ({
    clienteId: 'C-1',
    fecha,
    total,
    estado,
    items: [],
  });
  company.store({
    'pedidos/p-1': order('2026-03-01', 200_000),
    'pedidos/p-2': order('2026-03-10', 100_000),
    'pedidos/p-3': order('2026-03-15', 900_000, 'anulado'),
    'rutas_optimizadas/r-1': { estado: 'asignada', clientes_ordenados: [{ id: 'C-5' }] },
    'clientes_visitas/v-1': {
      tipo: 'No Venta',
      motivo: 'CERRADO',
      clienteCodigo: 'C-1',
      fecha: '2026-03-18',
    },
    'configuracion/maestroMotivosNoVenta': { items: [{ id: 'mnv-1', nombre: 'SIN TIEMPO' }] },
    'zonas_distribucion/z-1': { nombre: 'Centro', clientes_incluidos: ['C-1', 'C-2'] },
  });
  const marta = hire(company);
  const desk = await arrive();
  const { page } = desk;
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  const totals = page.getByRole('list', { name: 'Totales' });
  await desk.enterAs(marta);
  await openCreator(desk);

  await expect(names(desk)).toHaveText(['C-1', 'C-2', 'C-3']);
  await expect(row('C-1')).toContainText(/\$\s150\.000.*11 Días.*POTENCIAL/);
  await expect(row('C-1').getByTitle('Calculado')).toBeVisible();
  await expect(row('C-2')).toContainText(/\$\s300\.000.*6 Meses.*RECUPERAR/);
  await expect(row('C-3')).toContainText(/\$\s0.*Sin Datos.*LINK ROTO.*INACTIVO/);
  await expect(totals).toContainText(
    /Potencial1.*Recuperar1.*Inactivo1.*Activo1.*Ticket Prom\.\$\s170\.000.*Total Lista3/,
  );
  await desk.picture('list');
  await page.getByPlaceholder('Pegar Link...').fill('4.43,-75.24');
  await page.keyboard.press('Enter');
  await expect(row('C-3')).toContainText('OK (Corregido)');

  await button(desk, 'Seleccionar C-1').click();
  await expect(totals).toContainText('Total Ruta1');
  await button(desk, 'Ver no ventas de C-1').click();
  await expect(button(desk, 'Cerrar vista')).toBeVisible();
  await button(desk, 'Editar').click();
  await page.getByLabel('Motivo', { exact: true }).selectOption('SIN TIEMPO');
  await desk.withoutSignal(async () => {
    await button(desk, 'Guardar').click();
    await desk.confirm('Error al actualizar.');
  });
  await desk.picture('no sales');
  await button(desk, 'Guardar').click();
  await desk.confirm('Registro actualizado.');
  expect(company.read('clientes_visitas/v-1')).toMatchObject({ motivo: 'SIN TIEMPO' });
  await page.goBack();
  await expect(button(desk, 'PROCESAR (1)')).toBeEnabled();

  await button(desk, 'Mostrar asignados').click();
  await expect(names(desk)).toHaveText(['C-1', 'C-2', 'C-3', 'C-4', 'C-5']);
  await expect(button(desk, 'PROCESAR')).toBeDisabled();

  await button(desk, 'Reglas Canal').click();
  await page.getByLabel('Ticket desde').first().fill('150000');
  await expect(row('C-1')).toContainText('ESPECIALIZADO');
  await desk.picture('rules');
  await button(desk, 'Guardar').click();
  await expect(page.getByText('Configuración de canales guardada correctamente')).toBeVisible();
  expect(company.read('configuracion/reglas_canales')).toMatchObject({
    rules: [{ channel: 'ESPECIALIZADO', minTicket: 150_000 }, {}, {}, {}],
  });

  await desk.withoutSignal(async () => {
    await button(desk, 'Inactivar C-4').click();
    await desk.confirm('¿Deseas inactivar a C-4?', 'Confirmar');
    await expect(page.getByText('No se pudo inactivar el cliente: No hay conexión')).toBeVisible();
  });
  await button(desk, 'Inactivar C-4').click();
  await desk.confirm('¿Deseas inactivar a C-4?', 'Confirmar');
  await expect(page.getByText('Cliente inactivado correctamente.')).toBeVisible();
  expect(company.read('clientes/C-4')).toMatchObject({ activo: false, ruta: 'SIN RUTA' });

  const phone = await arrive('phone');
  await phone.enterAs(marta);
  await openCreator(phone, true);
  await button(phone, /^3\. Zona/).tap();
  await phone.page.getByLabel('Centro').tap();
  await phone.picture('zones');
  await button(phone, 'Confirmar (1)').tap();
  await expect(button(phone, 'PROCESAR (2)')).toBeVisible();
  await button(phone, /^1\. Canal/).tap();
  await button(phone, 'Múltiples').tap();
  await phone.page.getByRole('checkbox', { name: 'RECUPERAR' }).tap();
  await phone.page.getByRole('checkbox', { name: 'ESPECIALIZADO' }).tap();
  await phone.picture('channels');
  await button(phone, 'Aplicar').tap();
  await expect(button(phone, '1. Canal: 2 Canales')).toBeVisible();
  await names(phone).getByText('C-2').tap();
  await phone.picture('picked');
  await button(phone, 'PROCESAR (1)').tap();
  await button(phone, 'Borrador').tap();
  await expect
    .poll(() => company.list('rutas_optimizadas', { where: [['estado', '==', 'borrador']] }))
    .toMatchObject([
      { zona_barrio: 'Centro', vendedor_id: '0', clientes_ordenados: [{ id: 'C-1' }] },
    ]);
});

const SHOPS = {
  K01: [4.44, -75.23],
  K02: [4.441, -75.226],
  K03: [4.43, -75.26],
  K04: [4.429, -75.264],
  K05: [4.442, -75.222],
  K06: [4.428, -75.268],
  K07: [4.436, -75.2465],
  K08: [4.443, -75.218],
  K09: [4.431, -75.272],
  K10: [4.437, -75.225],
  K11: [4.433, -75.258],
};

journey(
  'A route is ordered, looked at and published',
  async ({ company, cloud, clock, arrive }) => {
    for (const [code, [lat, lng]] of Object.entries(SHOPS))
      storeClients(company, { [code]: { lat, lng } });
    company.change('clientes/K03', {
      ticket_promedio: 400_000,
      ultimo_visita: '2026-02-08',
      canal: 'POTENCIAL',
      canal_origen: 'MANUAL',
    });
    company.role('vendedor', []);
    company.user({ id: 'u-1', name: 'jperez', roleId: 'vendedor' });
    const desk = await arrive();
    const { page } = desk;
    await desk.enterAs(hire(company));
    await openCreator(desk);

    cloud.fail({ call: '/trip/v1/driving/*', how: 'refuse' });
    await expect(names(desk)).toHaveCount(11);
    await button(desk, 'Seleccionar todo').click();
    await button(desk, 'PROCESAR (11)').click();
    await expect(page.getByText('12.75 km')).toBeVisible();
    await expect(names(desk)).toHaveText('K01 K02 K05 K08 K10 K07 K11 K03 K04 K06 K09'.split(' '));
    await button(desk, 'Cerrar / Editar').click();

    await clock.moveTo('2026-03-20 12:05');
    await page.getByLabel('6. Nombre Ruta').fill('SALADO LUNES');
    await page.getByLabel('5. Vendedor').selectOption('u-1');
    await button(desk, /2026/).click();
    await page.getByRole('dialog').getByText('23', { exact: true }).last().click();
    await button(desk, 'PROCESAR (11)').click();
    await expect(page.getByText('16.69 km')).toBeVisible();
    await expect(names(desk)).toHaveText('K07 K11 K03 K04 K06 K09 K01 K02 K05 K08 K10'.split(' '));
    await desk.picture('ordered');

    await button(desk, 'Ver Mapa').click();
    await expect(page.getByRole('dialog')).toContainText(/3h 15min.*12\.8 km/);
    await expect(page.getByRole('dialog')).toContainText(
      'Desglose: 30min viaje + 2h 45min gestión (15 min/cliente)',
    );
    expect(await new ShownMap(page).markers()).toHaveLength(11);
    await desk.picture('map');
    await button(desk, 'Cerrar Mapa').click();

    company.change('clientes/K05', { activo: false });
    // The panel doesn't show that the change has arrived; the device's copy of the clients does.
    await page.waitForFunction(() =>
      Object.entries(localStorage).some(
        ([key, copy]) => key.includes('cached_clientes') && copy.includes('"activo":false'),
      ),
    );
    cloud.fail({ call: 'write', path: 'rutas_optimizadas', how: 'loseAnswer' });
    await button(desk, 'Publicar').dblclick();
    await expect(page.getByText('Ruta guardada: SALADO LUNES')).toBeVisible();
    await expect(button(desk, /Crear Ruta/)).toBeVisible();
    await expect(page.getByText('SALADO LUNES')).toHaveCount(1);

    expect(company.list('rutas_optimizadas')).toMatchObject([
      {
        estado: 'asignada',
        ciclo: 2,
        metricas: { total_clientes: 10, tiempo_estimado_minutos: 205 },
        asignacion_ruta_id: expect.stringMatching(
          /^salado-lunes\|ibague\|2026-03-23\|u-1\|ciclo-2\|./,
        ),
      },
    ]);
    const moved = company
      .list('clientes')
      .filter(({ ruta, vendedor_id }) => ruta === 'SALADO LUNES' && vendedor_id === 'u-1');
    expect(moved).toHaveLength(10);
    expect(company.read('clientes/K03')).toMatchObject({ canal: 'ESPECIALIZADO' });
    await expect
      .poll(() => company.read('kpi_ruta_diaria/u-1_2026-03-23'))
      .toMatchObject({ totalVisitas: 10 });
  },
);

journey(
  'Clients of deleted routes are freed, but not without the server',
  async ({ company, cloud, arrive }) => {
    const routes = [...Array(5).fill('BORRADA'), 'SIN RUTA', 'SIN RUTA', 'TERMINADA'];
    for (const [place, ruta] of routes.entries())
      storeClients(company, { [`C-${place}`]: { ruta } });
    storeClients(company, { P: { ruta: 'NADA', tipo_contacto: 'BENEFICIARIO_PROVEEDOR' } });
    company.store({ 'rutas_optimizadas/r-1': { nombre_ruta: 'TERMINADA', estado: 'completada' } });
    const stored = () => company.list('clientes').map(({ ruta }) => ruta);
    const desk = await arrive();
    const { page } = desk;
    await desk.enterAs(hire(company));
    await openCreator(desk);
    await expect(names(desk)).toHaveCount(2);

    await button(desk, 'Limpiar clientes huérfanos').click();
    desk.expectErrors(/Error loading rules/);
    await cloud.goAway();
    await button(desk, 'Confirmar Limpieza').click();
    await expect(page.getByText(/^Error en limpieza: .*conexión/i)).toBeVisible({
      timeout: 40_000,
    });
    await cloud.comeBack();
    expect(stored()).toEqual([...routes, 'NADA']);

    // The page finds the server again after a pause of its own.
    const reloaded = page.waitForEvent('load', { timeout: 90_000 });
    await expect(async () => {
      await button(desk, 'Limpiar clientes huérfanos').click({ timeout: 2000 });
      await button(desk, 'Confirmar Limpieza').click();
      await expect(page.getByText(/^(Limpieza completada|Error en limpieza)/)).toBeVisible();
      expect(
        await page.getByText('Limpieza completada: 7 clientes liberados. Recargando...').count(),
      ).toBe(1);
    }).toPass({ timeout: 60_000 });
    await reloaded;
    expect(stored()).toEqual([...Array(7).fill('Sin Ruta'), 'TERMINADA', 'NADA']);
  },
);

journey(
  'Who may only look at routes plans none and reaches no zone',
  async ({ company, arrive }) => {
    storeClients(company, { 'C-1': {} });
    const desk = await arrive();
    await desk.enterAs(hire(company, ['visitas:ver']));
    await openCreator(desk);
    await expect(names(desk)).toHaveCount(1);
    await expect(
      button(desk, /PROCESAR|Dibujar Zonas|Reglas Canal|Seleccionar|Inactivar|Limpiar/),
    ).toHaveCount(0);

    await desk.page.evaluate(() =>
      history.pushState({ ...history.state, __organizadorRutasSubview: 'ZONE_MANAGER' }, ''),
    );
    await desk.page.goBack();
    await desk.page.goForward();
    await button(desk, 'Mostrar asignados').click();
    await expect(button(desk, 'Ocultar asignados')).toBeVisible();
  },
);
