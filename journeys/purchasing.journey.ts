import { expect, journey } from './kit/journey';

const PESOS = (amount: string) => `$\u00a0${amount}`;
const PRODUCT = 'productos/ACEITE-500';
const CATALOGUE = {
  'clientes/P-1': {
    codigo: 'P-1',
    nombre: 'Aceites Doravela',
    nit: '900111222',
    tipo_contacto: 'BENEFICIARIO_PROVEEDOR',
  },
  [PRODUCT]: {
    sku: 'ACEITE-500',
    nombre: 'Aceite',
    presentacion: '500 ML',
    stock_disponible: 5,
    costo: 9000,
    precios: { GENERAL: { precio_base: 15000 }, MAYOR: 13500 },
  },
};

journey(
  'A purchase is entered once, edited, paid and deleted',
  async ({ company, cloud, arrive }) => {
    company.store(CATALOGUE);
    company.role(
      'compras',
      ['ver', 'crear', 'editar', 'recibir_mercancia', 'pagar', 'eliminar'].map(
        (key) => `compras:${key}`,
      ),
    );
    const person = await arrive('desk');
    const { page } = person;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const open = (name: RegExp) => page.getByRole('button', { name }).first().click();
    person.expectErrors(/Failed to load resource|net::ERR|RestConnection|Firestore|save failed/);
    await person.enterAs(company.user({ id: 'u-1', name: 'Marta Rojas', roleId: 'compras' }));

    await open(/^mercancia$/i);
    await page.getByLabel('Proveedor', { exact: true }).fill('dora');
    await page.getByRole('listbox').getByRole('option').click();
    await page.getByLabel('Nº factura').fill('F-1002');
    await page.getByLabel('Producto', { exact: true }).fill('aceite');
    await page.keyboard.press('Enter');
    await page.getByLabel('Costo', { exact: true }).fill('10.000');
    await page.getByLabel('Desc.').fill('10');
    await page.getByLabel('Cant.').fill('12');
    await expect(page.getByRole('definition')).toHaveText(
      ['108.000', '12.000', '20.520', '128.520'].map(PESOS),
    );
    await person.picture('form');
    await button('+ Agregar línea').click();
    await expect(page.getByLabel('Producto', { exact: true }).last()).toBeFocused();
    await button('Quitar línea').last().click();
    cloud.fail({ call: 'write', path: 'facturas_compra', how: 'loseAnswer' });
    await button('Cargar mercancía').dblclick();
    await person.confirm('Factura de Compra No. F-1002 guardada con éxito.');
    expect(company.list('facturas_compra')).toMatchObject([
      { total: 128520, costeoPendiente: false },
    ]);
    expect(company.list('inventoryLogs')).toMatchObject([
      { cantidad: 12, detalle: 'Ingreso por factura compra F-1002' },
    ]);
    expect(company.read(PRODUCT)).toMatchObject({
      stock_disponible: 17,
      costo: 10710,
      precios: { GENERAL: { margen: 28.6 }, MAYOR: { precio_base: 13500, margen: 20.67 } },
    });

    await open(/^compras$/i);
    await button('Editar Factura').click();
    await expect(button('Guardar')).toBeDisabled();
    await page.getByLabel('Cant.').fill('15');
    await person.saveInVain(button('Guardar'));
    await button('Guardar').click();
    await person.confirm('guardada con éxito.');
    await expect(page.getByLabel('Cant.')).toHaveValue('15');
    expect(company.read(PRODUCT)).toMatchObject({ stock_disponible: 20 });
    await button('Editar factura').click();
    await open(/^compras$/i);
    await expect(button('Ver Detalle')).toBeVisible();
    await open(/^mercancia$/i);
    await expect(page.getByLabel('Nº factura')).toHaveValue('');

    await open(/^compras$/i);
    await button('Registrar pago a proveedor').click();
    await page.getByLabel('Monto a pagar').fill('60.000');
    await page.getByLabel('El pago sale de').selectOption('Bancos');
    // Lost in the browser: on a line that the server breaks, it would send the call again by itself.
    await page.route(
      /registrarPagoCompraSeguro/,
      async (route) => {
        await route.fetch();
        await route.abort();
      },
      { times: 1 },
    );
    await button('Confirmar Pago').click();
    await person.confirm('El servidor no respondió.');
    await button('Confirmar Pago').click();
    await person.confirm(/Pago registrado: \$\s60\.000\. Estado: PARCIAL\./);
    expect(company.list('pagos_proveedores')).toHaveLength(1);
    await expect(page.getByRole('cell', { name: 'PARCIAL' })).toBeVisible();
    await button('Registrar pago a proveedor').click();
    await expect(page.getByLabel('Monto a pagar')).toHaveValue('100.650');
    await page.getByLabel('El pago sale de').selectOption('Caja');
    await person.picture('payment');
    await page.getByLabel('Monto a pagar').press('Enter');
    await person.confirm('Estado: PAGADO.');
    await expect(button('Registrar pago a proveedor')).toBeHidden();
    await button('Ver').click();
    await expect(page.getByRole('cell').getByRole('listitem')).toHaveText([
      /Factura creada/,
      /Abono registrado/,
      /Pago registrado/,
    ]);
    await person.picture('report');

    await button('Eliminar Factura').click();
    await person.confirm(/¿Eliminar Factura No\. F-1002\? Ya se pagaron \$\s160\.650/, 'Confirmar');
    await expect(page.getByText('No hay facturas', { exact: true })).toBeVisible();
    expect(company.read(PRODUCT)).toMatchObject({ stock_disponible: 5 });
  },
);

journey('The goods of a purchase are received later, on a phone', async ({ company, arrive }) => {
  company.store({
    ...CATALOGUE,
    'facturas_compra/FC-1': {
      proveedorContactoId: 'P-1',
      proveedor: 'Aceites Doravela',
      numeroFactura: 'F-7',
      total: 100000,
      mercanciaRecibida: false,
      updatedAt: new Date('2026-06-09T15:00:00Z'),
      lineas: [{ sku: 'ACEITE-500', cantidad: 10, precioUnitario: 10000, ivaPorcentaje: 0 }],
    },
  });
  company.role('bodega', ['compras:ver', 'compras:recibir_mercancia']);
  const person = await arrive('phone');
  const { page } = person;
  await person.enterAs(company.user({ id: 'u-2', name: 'Óscar Tafur', roleId: 'bodega' }));
  await person.chooseInSideMenu('COMPRAS');
  await page.getByTitle('Ver línea de tiempo').click();
  await person.picture('report');
  await page.getByTitle('Recibir mercancía').click();
  await expect(page.getByLabel('Cant.')).toHaveValue('10');
  await person.picture('form');
  await page.getByRole('button', { name: 'Guardar', exact: true }).click();
  await person.confirm('Factura de Compra No. F-7 guardada con éxito.');
  expect(company.read(PRODUCT)).toMatchObject({ stock_disponible: 15, costo: 10000 });
  expect(company.list('inventoryLogs')).toMatchObject([{ origen: 'COMPRA', cantidad: 10 }]);
});
