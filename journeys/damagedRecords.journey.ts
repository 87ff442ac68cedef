import { expect, journey } from './kit/journey';

const junk = { a: 1 };
const spoilt = (...fields: string[]) => Object.fromEntries(fields.map((field) => [field, junk]));

journey('Damaged records stop no screen of the office', async ({ company, arrive }) => {
  const line = { sku: 'AR-1', nombre: 'Arroz', precio: 2000, qty: 1, subtotal: 2000, tag: 7 };
  const order = { clienteId: 'C-1', fecha: '2026-06-10', estado: 'FACTURADO', total: 2000 };
  const damagedList = { items: [null, 5, { id: 'a', nombre: junk }, { id: 'b', nombre: 12 }] };
  const lists = ['Empaques', 'Segmentos', 'FormasPago', 'Canales', 'Categorias', 'PedidosStatuses'];
  company.store({
    'pedidos/A': {
      ...order,
      facturaNum: 'FV-1',
      ciudad: 'Ibagué',
      items: [null, line, { ...line, sku: junk }],
    },
    'pedidos/B': {
      ...order,
      ...spoilt('facturaNum', 'ciudad', 'vendedorNombre', 'clienteNombre', 'items'),
      estado: 'ENTREGADO',
      manifiestoId: 'm-1',
      entregaInfo: { status: 'ENTREGADO_PARCIAL', manifiestoId: 'm-1' },
      registroEntrega: { items: [null], recaudo: 'x' },
    },
    'clientes/C-1': {
      nombre: 'Tienda Ana',
      barrio: 7,
      lista_precios: 2,
      ...spoilt('nit', 'canal'),
    },
    'clientes/C-2': spoilt('nombre', 'nombre_negocio', 'celular', 'direccion'),
    'productos/AR-1': { nombre: 'Arroz', empaquePredeterminado: 12, precios: { b: null } },
    'productos/AZ-1': spoilt('sku', 'nombre', 'categoria', 'stock_disponible'),
    'manifiestos_entrega/m-1': {
      ...spoilt('numeroManifiesto', 'entregadorNombre'),
      estado: 'FINALIZADO',
      fecha: new Date('2026-06-10T13:00:00Z'),
      pedidosIds: [null, 'B'],
    },
    'configuracion/listasPrecios': damagedList,
    ...Object.fromEntries(lists.map((name) => [`configuracion/maestro${name}`, damagedList])),
  });
  company.role('oficina', ['admin:full_access']);
  const person = await arrive();
  const { page } = person;
  await person.enterAs(company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' }));
  const rail = page.getByRole('navigation', { name: 'Pantallas' });

  await page.getByRole('button', { name: /^contactos$/i }).click();
  await expect(page.getByText('Tienda Ana').first()).toBeVisible();
  for (const [screen, shown] of [
    [/^pedidos$/i, 'FV-1'],
    [/^productos$/i, 'AZ-1'],
    [/^inventario$/i, 'AZ-1'],
    [/^entregas$/i, 'FV-1'],
  ] as const) {
    await rail.getByRole('button', { name: screen }).click();
    await expect(page.getByText(shown).first()).toBeVisible();
  }
  await page.getByRole('button', { name: 'Historial' }).click();
  await expect(page.getByRole('article')).toHaveCount(1);
  expect(company.read('clientes/C-1')).toMatchObject({ barrio: 7, nit: junk });

  // The device's own copy of the damaged manifest is drawn first.
  await page.goto('about:blank');
  company.change('manifiestos_entrega/m-1', { numeroManifiesto: 'MAN-1' });
  await person.goTo();
  await page.getByRole('button', { name: /^entregas$/i }).click();
  await page.getByRole('button', { name: 'Historial' }).click();
  await expect(page.getByRole('article', { name: 'MAN-1' })).toBeVisible();
});
