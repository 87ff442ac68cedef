import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';

const order = (facturaNum: string, clienteId: string, total: number, onRun: boolean) => ({
  facturaNum,
  clienteId,
  clienteNombre: `Tienda ${facturaNum}`,
  ciudad: 'Ibagué',
  estado: onRun ? 'EN RUTA' : 'FACTURADO',
  manifiestoId: onRun ? 'run-7' : null,
  entregadorAsignadoId: onRun ? 'u-2' : null,
  fecha: '2026-06-09',
  hora: '10:00',
  items: [{ sku: 'AR-1', nombre: 'Arroz', precio: 8000, qty: 1, subtotal: total }],
  total,
});

function layOutRun(company: Company) {
  company.store({
    'pedidos/A': order('FV-4', 'C1', 120_000, true),
    'pedidos/B': order('FV-3', 'C1', 80_000, true),
    'pedidos/C': order('FV-2', 'C2', 150_500, true),
    'pedidos/D': order('FV-1', 'C3', 99_500, false),
    'manifiestos_entrega/run-7': {
      numeroManifiesto: 'MAN-7',
      entregadorId: 'u-2',
      entregadorNombre: 'Jorge Peña',
      estado: 'ASIGNADO',
      fecha: new Date('2026-06-10T13:00:00Z'),
      pedidosIds: ['A', 'B', 'C'],
      totalValorOriginal: 350_500,
      tipoDespacho: 'URBANO',
      pagoBase: 20_000,
      porcentajeRecaudo: 2.5,
      valorKm: 1500,
      bonoDispersionAplicado: 5000,
      tarifaBase: 36_763,
      gastosPagados: false,
    },
  });
  company.role('oficina', ['admin:full_access']);
  return company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' });
}

journey('The orders of a manifest change, and the pay follows', async ({ company, arrive }) => {
  const person = await arrive();
  const { page } = person;
  await person.enterAs(layOutRun(company));
  await page.getByRole('button', { name: /^entregas$/i }).click();
  await page.getByRole('button', { name: 'Historial' }).click();
  const edit = page.getByRole('button', { name: 'Editar pedidos del manifiesto' });
  await edit.click();

  await page.getByRole('button', { name: 'Quitar Tienda FV-2' }).click();
  await page.getByRole('button', { name: 'Agregar Tienda FV-1' }).click();
  await expect(page.getByText('3 pedidos seleccionados • Total: $299.500')).toBeVisible();
  await person.picture('edited');
  const save = page.getByRole('button', { name: 'Guardar cambios' });
  await save.click();
  await person.confirm('Manifiesto actualizado (pago recalculado)');
  await expect(page.getByRole('heading', { name: 'Historial de Manifiestos' })).toBeVisible();
  const saved = {
    pedidosIds: ['A', 'B', 'D'],
    totalValorDeclarado: 299_500,
    totalValorOriginal: 350_500,
    tarifaCantidad: 7488,
    tarifaBase: 35_488,
  };
  expect(company.read('manifiestos_entrega/run-7')).toMatchObject(saved);
  expect(company.read('pedidos/C')).toMatchObject({
    estado: 'FACTURADO',
    manifiestoId: null,
    entregadorAsignadoId: null,
  });
  expect(company.read('pedidos/D')).toMatchObject({ estado: 'EN RUTA', manifiestoId: 'run-7' });

  await edit.click();
  for (const invoice of ['FV-4', 'FV-3', 'FV-1']) {
    await page.getByRole('button', { name: `Quitar Tienda ${invoice}` }).click();
  }
  await save.click();
  await person.confirm('Debe dejar al menos un pedido en el manifiesto');
  expect(company.read('manifiestos_entrega/run-7')).toMatchObject(saved);
});
