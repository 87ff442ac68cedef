import { expect, journey } from './kit/journey';

journey('A cost that strays from its purchases', async ({ company, arrive }) => {
  company.role('auditor', [
    'reportes:ver',
    'auditoria:ver',
    'compras:ver',
    'productos:editar_costos',
  ]);
  const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'auditor' });
  const invoice = (day: string, cantidad: number, precioConIva: number) => ({
    ...{ numeroFactura: `F-${day}`, proveedor: 'Andina', estado: 'PENDIENTE', fechaCreacion: day },
    createdAt: new Date(`${day}T10:00:00-05:00`),
    lineas: [{ sku: 'SH-001', cantidad, precioConIva }],
  });
  company.store({
    'productos/SH-001': { sku: 'SH-001', nombre: 'Shampoo', costo: 1250 },
    'productos/GA-002': { sku: 'GA-002', nombre: 'Galletas', costo: 300, stock_disponible: -2 },
    'facturas_compra/FC-1': invoice('2026-05-02', 10, 1000),
    'facturas_compra/FC-2': invoice('2026-06-02', 30, 1100),
    'historial_cambios_inventario/l1': {
      ...{ sku: 'SH-001', tipoCambio: 'COSTO', valorAnterior: 1000, valorNuevo: 1250 },
      ...{ usuario: 'Luis', detalle: 'Ajuste manual. Reseña: Error de digitación' },
      createdAt: new Date('2026-06-05T09:05:00-05:00'),
    },
  });
  const person = await arrive('desk');
  const { page } = person;
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await person.enterAs(marta);
  await page
    .getByRole('button', { name: /^auditoría$/i })
    .first()
    .click();
  await page.getByRole('button', { name: /AUDITORÍA DE COSTOS/ }).click();
  await expect(page.getByRole('row', { name: /Shampoo/ })).toContainText('+$\u00a0175 (16%)');

  await button('Editar').click();
  await button('Rastreo de Galletas').click();
  await expect(page.getByText('Anomalia moderada en GA-002')).toBeVisible();
  // There is nothing to make it equal to.
  await expect(button('Igualar costo')).toBeHidden();

  await button('Rastreo de Shampoo').click();
  await expect(page.getByText('Error de digitación', { exact: true })).toBeVisible();
  await person.picture('trace');
  await button('Igualar costo').click();
  await person.confirm('La reseña es obligatoria para igualar el costo.');
  await page.getByLabel('Reseña del ajuste').fill('Promedio de compras');
  await button('Igualar costo').click();
  await person.confirm('Costo igualado y reseña registrada.');
  expect(company.read('productos/SH-001')).toMatchObject({ costo: 1075 });
  expect(company.list('historial_cambios_inventario')).toContainEqual(
    expect.objectContaining({ valorAnterior: 1250, valorNuevo: 1075, usuarioId: 'u-20' }),
  );

  await button('Fecha').click();
  await page.getByRole('dialog').getByText('3', { exact: true }).click();
  await expect(page.getByText('No hay desvíos de costos para mostrar.')).toBeVisible();
  await button('Limpiar').click();
  await button('Listo').click();
  await expect(page.getByRole('row', { name: /Shampoo/ })).toContainText('+$\u00a00 (0%)');
});
