import type { Company, Content } from './kit/company';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-03-20 12:00' });

function storeRoute(company: Company, id: string, fields: Content, clients: string[] = []) {
  const summary = {
    estado: 'asignada',
    activa: true,
    vendedor_asignado: 'jperez',
    vendedor_id: 'u-1',
    zona_barrio: 'Centro',
    fecha_vigencia: '2026-03-23',
    fecha_creacion: new Date('2026-03-19'),
    metricas: { total_clientes: clients.length, km_totales: 10.4 },
    ...fields,
  };
  const entries = clients.map((code, place) => ({ id: code, codigo: code, orden: place + 1 }));
  company.store({
    [`rutas_optimizadas/${id}`]: { ...summary, clientes_ordenados: entries },
    [`rutas_optimizadas_resumen/${id}`]: summary,
  });
}

function storeClients(company: Company, clients: Record<string, Content>) {
  for (const [codigo, fields] of Object.entries(clients)) {
    company.store({ [`clientes/${codigo}`]: { codigo, nombre: `Tienda ${codigo}`, ...fields } });
  }
}

function hireAdministrator(company: Company) {
  company.role('administrador', ['admin:full_access']);
  return company.user({ id: 'laura', name: 'Laura Gómez', roleId: 'administrador' });
}

journey('A route is changed on a phone and deleted', async ({ company, arrive }) => {
  const onRoute = { ruta: 'SALADO', vendedor: 'jperez', vendedor_id: 'u-1', frecuencia_dias: 30 };
  storeClients(company, {
    P: {
      ...onRoute,
      ticket_promedio: 400_000,
      ultimo_visita: '2026-02-08',
      canal: 'ESPECIALIZADO',
      canal_origen: 'MANUAL',
    },
    Q: { ...onRoute, ticket_promedio: 150_000, ultimo_visita: '2026-03-10' },
    R: { ticket_promedio: 80_000 },
    S: { ruta: 'SIN RUTA' },
    Cerrada: { activo: false },
    Proveedora: { tipo_contacto: 'BENEFICIARIO_PROVEEDOR' },
  });
  storeRoute(company, 'r-1', { nombre_ruta: 'SALADO' }, ['P', 'Q']);
  const person = await arrive('phone');
  const { page } = person;
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  const figures = page.getByRole('region', { name: 'Cifras de la ruta' });
  await person.enterAs(hireAdministrator(company));
  await person.chooseInSideMenu('VISITAS');
  await expect(page.getByText('2 asignados')).toBeVisible();
  await person.picture('list');
  await press(/^Salado/);

  await press('Agregar');
  await expect(page.getByRole('dialog').getByText(/^Tienda/)).toHaveText(['Tienda R', 'Tienda S']);
  await press('Agregar Tienda R');
  await press('Agregar Tienda S');
  await person.picture('adding');
  await press('Agregar (2)');
  await expect(page.getByText('2 clientes agregados a la ruta exitosamente.')).toBeVisible();
  await expect(figures).toContainText(/\$\s442\.750/);
  await person.picture('detail');

  // The seller adds a client of whom this screen knows nothing.
  const stops = ['P', 'Q', 'R', 'S', 'T'].map((id, place) => ({ id, orden: place + 1 }));
  company.change('rutas_optimizadas/r-1', { clientes_ordenados: stops });
  await press('Quitar Tienda Q de la ruta');
  await expect(page.getByText('Tienda Q fue quitado de la ruta.')).toBeVisible();
  await person.picture('clients');
  expect(company.read('clientes/Q')).toMatchObject({ ruta: 'SIN RUTA', vendedor: 'SIN VENDEDOR' });
  expect(company.read('rutas_optimizadas_resumen/r-1')).toMatchObject({
    venta_proyectada: 442_750,
    metricas: { total_clientes: 4 },
  });

  await page.getByTitle('Filtrar por Especializado').click();
  await page.reload();
  await person.chooseInSideMenu('VISITAS');
  await expect(page.getByText('1 clientes · Especializado')).toBeVisible();
  await page.goBack();
  await press(/^Salado/);
  await expect(page.getByText('Gestión asignados')).toBeVisible();

  // The first try to free a client who is gone is refused.
  person.expectErrors(/404.*documents:commit/);
  company.remove('clientes/R');
  company.change('clientes/S', { nombre: 'Tienda Mudada', ruta: 'OTRA', vendedor: 'mruiz' });
  await expect(page.getByText('Tienda Mudada')).toBeVisible();
  await press('Ruta');
  await press('Eliminar');
  await expect(page.getByText('Ruta eliminada y clientes liberados exitosamente')).toBeVisible();
  await expect(page.getByText('Aún no has creado ninguna ruta')).toBeVisible();
  expect(company.read('clientes/P')).toMatchObject({ ruta: 'SIN RUTA' });
  expect(company.read('clientes/S')).toMatchObject({ ruta: 'OTRA', vendedor: 'mruiz' });
  expect(company.read('kpi_ruta_diaria/u-1_2026-03-23')).toMatchObject({ routeName: 'SALADO' });
});

journey('Routes show their effectiveness and follow a colleague', async ({ company, arrive }) => {
  for (let day = 1; day < 250; day++) {
    const fecha_creacion = new Date(2025, 0, day);
    storeRoute(company, `old-${day}`, { nombre_ruta: `RUTA ${day}`, fecha_creacion });
  }
  const fecha = '2026-03-10';
  const north = { nombre_ruta: 'RUTA NORTE', fecha_vigencia: fecha, vendedor_id: 'u-7' };
  storeRoute(company, 'north', north, ['C1', 'C2', 'C5']);
  storeClients(company, {
    C1: { lat: 4.44, lng: -75.23, barrio: 'Salado', nombre_negocio: 'La Esquina' },
    C2: { lat: 4.43, lng: -75.24 },
    C5: { lat: 4.45, lng: -75.22, ruta: 'RUTA NORTE', ultimo_visita: fecha },
  });
  const sale = { fecha, estado: 'FACTURADO', total: 1000, items: [] };
  company.store({
    'pedidos/1': { ...sale, clienteId: 'C1', ruta: 'Ruta norte' },
    'pedidos/2': { ...sale, clienteId: 'C1', ruta: 'Ruta norte' },
    'pedidos/3': { ...sale, clienteId: 'C2', vendedorId: 'u-7' },
    'pedidos/4': { ...sale, clienteId: 'C3', ruta: 'Ruta norte', estado: 'ANULADO' },
    'clientes_visitas/1': { fecha, clienteCodigo: 'C3', ruta: 'RUTA NORTE', tipo: 'NO VENTA' },
    'clientes_visitas/2': { fecha, clienteCodigo: 'C4', ruta: 'RUTA NORTE', estado: 'Programada' },
  });
  const person = await arrive();
  const { page } = person;
  const press = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: true }).first().click();
  await person.enterAs(hireAdministrator(company));
  await press(/^visitas$/i);
  await expect(page.getByRole('definition').first()).toContainText('250');
  await expect(page.getByTitle('2 compras / 4 visitas realizadas · reconstruido')).toContainText(
    '50%',
  );
  await person.picture('list');

  company.store({
    'kpi_ruta_diaria/u-7_2026-03-10': {
      uid: 'u-7',
      fecha,
      visitasRealizadas: 6,
      clientesCompraron: 1,
    },
  });
  await page.reload();
  await press(/^visitas$/i);
  await expect(page.getByTitle('2 compras / 6 visitas realizadas · cierre diario')).toContainText(
    '33%',
  );

  await press(/^Ruta norte/);
  await press('Historial No Ventas');
  await press('Cerrar vista');
  await expect(page.getByText('La Esquina')).toBeVisible();
  await person.picture('detail');
  await press('Mapa');
  await expect(page.getByRole('dialog')).toContainText('min');
  await person.picture('map');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Cerrar/ })
    .first()
    .click();
  await press('Editar');
  await page.getByLabel('Nombre de la Ruta').fill('RUTA ALTA');
  company.remove('rutas_optimizadas_resumen/old-249');
  company.change('rutas_optimizadas/north', { zona_barrio: 'Norte' });
  await person.picture('editor');
  await press('Guardar');
  await expect(page.getByText('Ruta y clientes actualizados exitosamente')).toBeVisible();
  await expect(page.getByRole('definition').first()).toContainText('249');
  expect(company.read('rutas_optimizadas/north')).toMatchObject({
    nombre_ruta: 'RUTA ALTA',
    zona_barrio: 'Norte',
  });
  expect(company.read('clientes/C5')).toMatchObject({ ruta: 'RUTA ALTA', vendedor_id: 'u-7' });
  await press(/^Ruta 248/);
  await expect(page.getByRole('heading', { name: 'Ruta 248' })).toBeVisible();
  await page.goBack();
  await expect(page.getByPlaceholder('Buscar')).toBeVisible();

  // Too old to be followed: that it was deleted shows when somebody opens it.
  company.remove('rutas_optimizadas/old-55');
  company.remove('rutas_optimizadas_resumen/old-55');
  await page.getByPlaceholder('Buscar').fill('ruta 55');
  await press(/^Ruta 55/);
  await expect(page.getByText('Error al abrir la ruta: La ruta ya no existe.')).toBeVisible();
  await expect(page.getByText('No hay rutas')).toBeVisible();
  await expect(page.getByRole('definition').first()).toContainText('248');
});
