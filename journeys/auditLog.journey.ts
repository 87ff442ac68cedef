import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright';
import { readSheetRows } from '@/core/files/spreadsheet';
import type { Company } from './kit/company';
import { DeliveryRun } from './kit/deliveryRun';
import { expect, journey } from './kit/journey';

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).first();

const rowOf = (page: Page, text: string) =>
  page.getByRole('row').filter({ has: page.getByText(text, { exact: true }) });

async function openLog(page: Page, tab: string) {
  await button(page, /^auditoría$/i).click();
  await button(page, /BITÁCORA DE AUDITORÍA/).click();
  await button(page, tab).click();
}

const product = (sku: string, nombre: string, price: number) => ({
  [`productos/${sku}`]: {
    sku,
    nombre,
    activo: true,
    stock_disponible: 100,
    costo: 4500,
    precios: { general: { precio_base: price } },
  },
});

const order = (facturaNum: string, fecha: string) => ({
  facturaNum,
  fecha,
  hora: '08:00',
  estado: 'FACTURADO',
  clienteId: 'C-1',
  clienteNombre: 'Tienda La 15',
  ciudad: 'Ibagué',
  items: [{ sku: 'SHA-400', nombre: 'Shampoo', precio: 10_000, qty: 10, subtotal: 100_000 }],
  total: 100_000,
});

function layOutOffice(company: Company) {
  company.store({
    'configuracion/listasPrecios': { items: [{ id: 'general', nombre: 'GENERAL' }] },
    'clientes/C-1': {
      codigo: 'C-1',
      nombre: 'Ana',
      nombre_negocio: 'Tienda La 15',
      lista_precios: 'general',
    },
    ...product('SHA-400', 'Shampoo', 10_000),
    ...product('JAB-100', 'Jabón', 6000),
  });
  company.role('oficina', ['admin:full_access']);
  company.role('asistente', ['pedidos:ver']);
  company.user({ id: 'u-3', name: 'Andrés Pardo', roleId: 'asistente' });
  return company.user({ id: 'u-1', name: 'Carlos Mora', roleId: 'oficina' });
}

journey.describe(() => {
  journey.use({ startsAt: '2025-06-17 10:00' });

  journey('An auditor follows a changed cost and an edit', async ({ company, cloud, arrive }) => {
    const carlos = layOutOffice(company);
    company.store({ 'pedidos/o-20': order('FV-20', '2025-06-17') });
    const person = await arrive();
    const { page } = person;
    await person.enterAs(carlos);

    await button(page, /^inventario$/i).click();
    await button(page, 'Ajuste Manual: Jabón').click();
    await page.getByLabel('Costo Unitario').fill('4800');
    await page.getByLabel('Reseña de auditoría').fill('Alza proveedor');
    await button(page, 'Confirmar').click();
    await person.confirm('Producto JAB-100 actualizado');

    await button(page, /^pedidos$/i).click();
    await rowOf(page, 'FV-20').getByRole('button', { name: 'Editar' }).click();
    await page.getByLabel('Unidades de Shampoo').fill('7');
    await page.getByRole('textbox', { name: 'Buscar productos' }).fill('Jabón');
    await page.getByRole('option', { name: 'Jabón' }).click();
    await page.getByRole('button', { name: 'Agregar' }).first().click();
    await page.getByLabel('Unidades de Jabón').fill('2');
    await button(page, 'ACTUALIZAR').click();
    await person.confirm('Pedido FV-20 actualizado con éxito.');

    await openLog(page, 'Manuales');
    const cost = rowOf(page, 'COSTO');
    await expect(cost).toContainText('$ 4.500 ➔ $ 4.800');
    await expect(cost.locator('[data-trend="rise"]')).toBeVisible();
    await expect(cost).toContainText('Alza proveedor');
    await person.picture('manual change');
    await button(page, 'Eliminar registro').click();
    await person.confirm('¿Estás seguro de que quieres eliminar este registro?', 'Confirmar');
    await person.confirm('Registro eliminado correctamente.');
    expect(company.list('historial_cambios_inventario')).toEqual([]);
    await page.goBack();
    await button(page, /BITÁCORA DE AUDITORÍA/).click();
    await expect(page.getByText('No se han encontrado registros de cambios')).toBeVisible();

    cloud.fail({ call: 'read', path: 'auditoria_ediciones_factura', how: 'refuse' });
    await button(page, 'Ediciones').click();
    await expect(page.getByText('No fue posible cargar los registros.')).toBeVisible();
    await expect(page.getByText('No se encontraron')).toBeHidden();
    await button(page, 'Reintentar').click();
    await expect(rowOf(page, 'FV-20')).toContainText(
      'Items: 2 | Total: $ 82.000 | Movimientos detectados: 2',
    );
    await button(page, 'Ver').click();
    const edit = page.locator('td section');
    await expect(edit).toContainText('por Carlos Mora');
    await expect(edit).toContainText('$ 100.000 ➔ $ 82.000');
    await expect(edit.locator('td:last-child')).toHaveText(['-3', '+2']);
    await person.picture('edit');

    const download = page.waitForEvent('download');
    await button(page, 'Excel').click();
    const file = await download;
    expect(file.suggestedFilename()).toBe('Auditoria_Facturas_Editadas_2025-06-17.xlsx');
    expect(await readSheetRows(new Blob([await readFile(await file.path())]))).toMatchObject([
      { Factura: 'FV-20', 'Último Editor': 'Carlos Mora', Ediciones: 1 },
    ]);
    await person.confirm('Archivo Excel generado.');

    await button(page, 'Movimientos').click();
    await expect(button(page, '1 Salidas')).toBeVisible();
    await page.getByTitle('Expandir día').click();
    await expect(rowOf(page, 'Edición')).toContainText('+3');
    await button(page, 'Ver').click();
    await expect(page.getByText('Stock: 100 -> 103')).toBeVisible();
  });
});

journey.describe(() => {
  journey.use({ startsAt: '2025-06-30 20:30' });

  journey(
    'An auditor undoes a settlement of the last evening',
    async ({ company, clock, arrive }) => {
      const carlos = layOutOffice(company);
      company.role('entregador', ['entregas:registrar']);
      const jorge = company.user({ id: 'u-2', name: 'Jorge Peña', roleId: 'entregador' });
      const dispatched = new Date('2025-06-30T09:00:00-05:00');
      company.store({
        'pedidos/o-30': {
          ...order('FV-30', '2025-06-30'),
          estado: 'EN RUTA',
          manifiestoId: 'run-7',
          entregadorAsignadoId: 'u-2',
        },
        'registros_rastreo/r-1': {
          pedidoId: 'o-30',
          manifiestoId: 'run-7',
          hito: 'ASIGNADO_ENTREGADOR',
          timestamp: dispatched,
        },
        'manifiestos_entrega/run-7': {
          numeroManifiesto: 'MAN-7',
          entregadorId: 'u-2',
          entregadorNombre: 'Jorge Peña',
          estado: 'EN_CURSO',
          fecha: dispatched,
          createdAt: dispatched,
          pedidosIds: ['o-30'],
        },
      });
      const deliverer = await arrive('phone');
      await deliverer.enterAs(jorge);
      await new DeliveryRun(deliverer).sendBack('Tienda La 15');
      await expect.poll(() => company.list('registros_entregas')).toHaveLength(1);

      await clock.moveTo('2025-06-30 21:00');
      const person = await arrive();
      const { page } = person;
      const openIncidents = async () => {
        await button(page, /^entregas$/i).click();
        await button(page, /^Novedades/).click();
      };
      const approve = async () => {
        await openIncidents();
        await button(page, 'Aprobar Reenvío').click();
        await person.confirm('¿Confirmar reenvío y marcar como gestionado?', 'Confirmar');
        await person.confirm('Gestionado');
      };
      const NOTHING = 'No se encontraron gestiones de estado';
      await person.enterAs(carlos);
      // Who looks before and right after sees what is new.
      await openLog(page, 'Gestiones');
      await expect(page.getByText(NOTHING)).toBeVisible();
      const colleague = await arrive();
      await colleague.enterAs(carlos);
      await openLog(colleague.page, 'Gestiones');
      await expect(colleague.page.getByText(NOTHING)).toBeVisible();
      await approve();

      await openLog(page, 'Gestiones');
      await expect(rowOf(page, 'FV-30')).toContainText(
        /Reenvío.*FACTURADO.*Novedad: REENVIO \| Items impactados: 0 \| Modifico factura: NO/,
      );
      await button(page, 'Ver').click();
      await expect(
        page.getByRole('region', { name: /^Línea de tiempo/ }).getByRole('listitem'),
      ).toHaveText([
        /09:00.*EN RUTA.*Manifiesto MAN-7/,
        /EN TRANSITO.*Jorge Peña/,
        /08:3\d.*NO ENTREGADO.*Jorge Peña.*Reenvio/,
        /09:0\d.*FACTURADO.*Carlos Mora/,
      ]);
      await person.picture('timeline');

      // Who kept the list open reads who settled it, too.
      await button(colleague.page, 'Ver').click();
      await expect(
        colleague.page
          .getByRole('region', { name: /^Línea/ })
          .getByRole('listitem')
          .last(),
      ).toContainText('Carlos Mora');
      await button(colleague.page, 'Eliminar gestión').click();

      await button(page, 'Eliminar gestión').click();
      await person.confirm('¿Eliminar este registro de gestión?', 'Confirmar');
      await person.confirm('Gestión eliminada y novedad reabierta en Novedades.');
      await expect(page.getByText(NOTHING)).toBeVisible();
      expect(company.list('auditoria_ediciones_factura')).toEqual([]);
      await openIncidents();
      await expect(page.getByRole('listitem', { name: 'Tienda La 15' })).toContainText('#FV-30');

      // The colleague was asked about the settlement which is gone, and undoes no new one.
      await approve();
      await colleague.confirm('¿Eliminar este registro de gestión?', 'Confirmar');
      await colleague.confirm('Otra persona ya eliminó esta gestión.');
      expect(company.read('pedidos/o-30')).toMatchObject({ novedadGestionada: true });
      await expect(rowOf(colleague.page, 'FV-30')).toContainText('Reenvío');
      expect(company.list('auditoria_ediciones_factura')).toHaveLength(1);
    },
  );
});
