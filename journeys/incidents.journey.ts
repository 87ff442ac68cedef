import type { Company } from './kit/company';
import { DeliveryRun } from './kit/deliveryRun';
import { expect, journey } from './kit/journey';

const order = (facturaNum: string, clienteId: string, total: number, qty: number) => ({
  facturaNum,
  clienteId,
  clienteNombre: `Tienda ${facturaNum}`,
  ciudad: 'Ibagué',
  estado: 'EN RUTA',
  manifiestoId: 'run-7',
  entregadorAsignadoId: 'u-2',
  fecha: '2026-06-09',
  hora: '10:00',
  items: [{ sku: 'AR-1', nombre: 'Arroz', precio: total / qty, qty, subtotal: total }],
  total,
});

/** The run MAN-7 with three orders of two clients, as the dispatch leaves it. */
function layOutRun(company: Company) {
  company.store({
    'productos/AR-1': { sku: 'AR-1', nombre: 'Arroz', stock_disponible: 100 },
    'pedidos/A': order('FV-4', 'C1', 120_000, 1),
    'pedidos/B': order('FV-3', 'C1', 80_000, 10),
    'pedidos/C': order('FV-2', 'C2', 150_500, 1),
    'manifiestos_entrega/run-7': {
      numeroManifiesto: 'MAN-7',
      entregadorId: 'u-2',
      entregadorNombre: 'Jorge Peña',
      estado: 'ASIGNADO',
      fecha: new Date('2026-06-10T13:00:00Z'),
      createdAt: new Date('2026-06-10T13:00:00Z'),
      pedidosIds: ['A', 'B', 'C'],
      tipoDespacho: 'URBANO',
      pagoBase: 20_000,
      porcentajeRecaudo: 2.5,
      tarifaCantidad: 8763,
      valorKm: 1500,
      tarifaKm: 8000,
      puntosEntrega: 2,
      bonoDispersionAplicado: 5000,
      tarifaBase: 36_763,
      gastosPagados: false,
    },
  });
  company.role('oficina', ['admin:full_access']);
  company.role('entregador', ['entregas:registrar']);
  return {
    jorge: company.user({ id: 'u-2', name: 'Jorge Peña', roleId: 'entregador' }),
    laura: company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' }),
  };
}

journey('What went wrong on a run is settled, and the pay stays', async ({ company, arrive }) => {
  const { jorge, laura } = layOutRun(company);
  const office = await arrive();
  const { page } = office;
  await office.enterAs(laura);
  await page.getByRole('button', { name: /^entregas$/i }).click();
  const tab = page.getByRole('button', { name: /^Novedades/ });
  await expect(tab).toHaveText('Novedades');

  const deliverer = await arrive('phone');
  const run = new DeliveryRun(deliverer);
  await deliverer.enterAs(jorge);
  await run.start();
  await run.open('Tienda FV-4');
  await run.press('Transfer', 'Nequi');
  await run.collect('$120.000');
  await run.open('Tienda FV-3');
  await deliverer.page.getByLabel('Cantidad de Arroz').fill('6');
  await run.press('Efectivo');
  await run.collect('$48.000');
  await run.sendBack('Tienda FV-2');
  await run.close();
  expect(company.read('manifiestos_entrega/run-7')).toMatchObject({
    recaudoTotal: 168_000,
    recaudoEfectivoTotal: 48_000,
    recaudoTransferenciaTotal: 120_000,
    efectividadPct: 50,
    puntualidadPct: 100,
    parcialesDescuento: 32_000,
    reenviosValor: 150_500,
    tarifaCantidad: 4200,
    tarifaBase: 32_200,
  });
  const pay = {
    monto: 32_200,
    observacion:
      'Manifiesto MAN-7 | Ruta Urbana | Base: $20.000 | Recaudo 2,5%: $4.200 | Puntos 2: $3.000 | Dispersión: $5.000',
  };
  const bookedPay = 'gastos_generales/manifiesto_run-7_PAGO_ENTREGADOR';
  expect(company.read(bookedPay)).toMatchObject(pay);

  await expect(tab).toHaveText('Novedades2');
  await tab.click();
  const resent = page.getByRole('listitem', { name: 'Tienda FV-2' });
  await expect(resent).toContainText('#FV-2 · Manifiesto MAN-7');
  await office.picture('incidents');
  await resent.getByRole('button', { name: 'Aprobar Reenvío' }).click();
  await office.confirm('¿Confirmar reenvío y marcar como gestionado?', 'Confirmar');
  await office.confirm('Gestionado');
  await expect(resent).toBeHidden();
  expect(company.read('pedidos/C')).toMatchObject({
    estado: 'FACTURADO',
    manifiestoId: null,
    entregadorAsignadoId: null,
  });

  await page.getByRole('button', { name: 'Aprobar Parcial' }).click();
  await office.confirm('¿Confirmar entrega parcial y marcar como gestionado?', 'Confirmar');
  await office.confirm('Gestionado');
  await expect(page.getByText('No hay novedades pendientes')).toBeVisible();
  expect(company.read('productos/AR-1')).toMatchObject({ stock_disponible: 104 });

  expect(company.read(bookedPay)).toMatchObject(pay);
  await page.getByRole('button', { name: 'Historial' }).click();
  const card = page.getByRole('article', { name: 'MAN-7' });
  await expect(card.getByText('Pago Entregador').locator('xpath=following-sibling::dd')).toHaveText(
    '$32.200',
  );
  await page.getByRole('button', { name: 'Urbano' }).click();
  await expect(page.getByRole('button', { name: 'Agregar Tienda FV-2' })).toBeVisible();
});

journey(
  'Some of the selected incidents fail and the rest is done once',
  async ({ company, cloud, arrive }) => {
    const { laura } = layOutRun(company);
    // C was on both runs, and failed on the second.
    company.store({
      'manifiestos_entrega/run-3': { numeroManifiesto: 'MAN-3', pedidosIds: ['B', 'C'] },
    });
    for (const [id, manifiestoId] of Object.entries({ B: 'run-3', C: 'run-7' })) {
      company.change(`pedidos/${id}`, {
        estado: 'NO ENTREGADO',
        manifiestoId,
        entregaInfo: { status: 'NO_ENTREGADO', manifiestoId, fechaEntrega: new Date() },
      });
    }
    const person = await arrive('phone');
    const { page } = person;
    person.expectErrors(/No se pudo gestionar la novedad/);
    await person.enterAs(laura);
    await expect(page.getByRole('region', { name: 'Mes' })).toBeVisible();
    await person.chooseInSideMenu('ENTREGAS');
    await page.getByRole('button', { name: /^Novedades/ }).click();

    const second = page.getByRole('listitem', { name: 'Tienda FV-2' });
    await expect(second).toContainText('Manifiesto MAN-7');
    const select = page.getByRole('button', { name: 'Seleccionar novedad', exact: true });
    await select.first().click();
    await select.first().click();
    await person.picture('selected');
    cloud.fail({ call: 'actualizarEstadoPedidoSeguro', how: 'refuse' });
    await page.getByRole('button', { name: 'Reprogramar (2)' }).click();
    await person.confirm('¿Reprogramar 2 pedidos?', 'Confirmar');
    await person.confirm('Error');
    await page.getByRole('button', { name: 'Reprogramar (2)' }).click();
    await person.confirm('¿Reprogramar 2 pedidos?', 'Confirmar');
    await person.confirm('2 reprogramados');

    await expect(page.getByRole('heading', { name: 'Entrega Urbana' })).toBeVisible();
    expect(cloud.calls('actualizarEstadoPedidoSeguro')).toHaveLength(3);
    const milestones = company.list('registros_rastreo').map(({ pedidoId }) => pedidoId);
    expect(milestones.toSorted()).toEqual(['B', 'C']);
  },
);
