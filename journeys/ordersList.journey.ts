import type { Page } from 'playwright';
import type { Company } from './kit/company';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-03-07 10:00' });

/** Four orders of ten units each, one of them annulled, and what is left of the product. */
function layOutOrders(company: Company) {
  company.role('oficina', ['admin:full_access']);
  const order = (facturaNum: string, fecha: string, estado = 'FACTURADO') => ({
    facturaNum,
    fecha,
    hora: '10:30',
    estado,
    clienteId: 'C-1',
    clienteNombre: 'Tienda La 15',
    vendedorId: 'u-1',
    items: [{ sku: 'SH-001', nombre: 'Shampoo', precio: 5000, qty: 10, subtotal: 50_000 }],
    total: 50_000,
  });
  company.store({
    'configuracion/ajustesApp': { settings: { companyNit: '901.234.567-1' } },
    'clientes/C-1': { codigo: 'C-1', nombre: 'Ana Torres', nombre_negocio: 'Tienda La 15' },
    'productos/SH-001': { sku: 'SH-001', nombre: 'Shampoo', stock_disponible: 100 },
    'pedidos/o-9': order('FV-9', '2026-03-04', 'ANULADO'),
    'pedidos/o-10': order('FV-10', '2026-03-05'),
    'pedidos/o-13': order('FV-13', '2026-03-05T15:20:00'),
    'pedidos/o-120': order('FV-120', '2026-03-06'),
  });
  return company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' });
}

/** The numbers that the list shows, in its order. */
const numbers = (page: Page) => page.locator('tbody td:nth-child(2)');
const rowOf = (page: Page, number: string) =>
  page.getByRole('row').filter({ has: page.getByText(number, { exact: true }) });

const openOrders = (page: Page) => page.getByRole('button', { name: /^pedidos$/i }).click();

journey(
  'The office finds orders, writes notes on them and invoices one',
  async ({ company, arrive }) => {
    const laura = layOutOrders(company);
    const person = await arrive();
    const { page } = person;
    await person.enterAs(laura);
    await openOrders(page);
    await expect(numbers(page)).toHaveCount(4);

    const search = page.getByPlaceholder('Buscar');
    await search.fill('fv-1');
    await expect(numbers(page)).toHaveText(['FV-120', 'FV-13', 'FV-10']);
    await search.fill('');
    await page.getByRole('button', { name: 'Filtrar por fecha' }).click();
    await page.getByRole('button', { name: /\b5 de marzo/ }).click();
    await page.getByRole('button', { name: 'Listo' }).click();
    await expect(numbers(page)).toHaveCount(2);
    await expect(numbers(page).filter({ hasText: /^FV-1[03]$/ })).toHaveCount(2);
    await page.getByRole('button', { name: 'Filtrar por fecha' }).click();
    await page.getByRole('button', { name: 'Limpiar' }).click();
    await page.getByRole('button', { name: 'Listo' }).click();

    const invoice = rowOf(page, 'FV-10').getByRole('button', { name: /Abrir nueva factura/ });
    await invoice.click();
    const opened = page.waitForEvent('popup');
    await person.confirm('¿Deseas crear en Alegra un borrador', 'Confirmar');
    const draft = await opened;
    await expect(draft.getByText('Tienda La 15')).toBeVisible();
    await expect(draft.getByRole('row', { name: /SH-001 Shampoo 10/ })).toBeVisible();
    await person.confirm('Alegra abrió el borrador');
    await expect(invoice).toBeDisabled();

    const comments = rowOf(page, 'FV-120').getByRole('button', { name: 'Comentarios' });
    const note = page.getByPlaceholder('Escribe un comentario');
    const writeNote = async (text: string) => {
      await comments.click();
      await note.fill(text);
      await page.getByRole('button', { name: 'Guardar Comentario' }).click();
      await person.confirm('Comentario guardado correctamente');
    };
    const ownEntries = () =>
      company
        .list('clientes_comentarios')
        .filter(({ origen }) => origen === 'COMENTARIO_FACTURA')
        .map(({ comentario }) => comentario);
    await writeNote(' Llamar antes ');
    expect(company.read('pedidos/o-120')).toMatchObject({ notas: ' Llamar antes ' });
    expect(ownEntries()).toEqual(['Llamar antes']);
    company.store({
      'clientes_comentarios/novedad': {
        pedidoId: 'o-120',
        origen: 'ENTREGAS_MANAGER',
        comentario: 'Local cerrado',
      },
    });
    await writeNote('Llamar después');
    expect(ownEntries()).toEqual(['Llamar después']);
    await writeNote('');
    await page.reload();
    await openOrders(page);
    await expect(numbers(page)).toHaveCount(4);
    // The list begins with what the device had stored, and the newest changes follow.
    await expect(async () => {
      await comments.click();
      const text = await note.inputValue();
      await page.getByRole('button', { name: 'Cancelar' }).click();
      expect(text).toBe('');
    }).toPass({ timeout: 30_000 });
    await person.picture('orders');
  },
);

journey(
  'Selected orders are annulled and give back their goods once',
  async ({ company, arrive }) => {
    const laura = layOutOrders(company);
    const person = await arrive();
    const { page } = person;
    await person.enterAs(laura);
    await openOrders(page);

    const search = page.getByPlaceholder('Buscar');
    for (const number of ['FV-9', 'FV-10', 'FV-13']) {
      await search.fill(number);
      await expect(numbers(page)).toHaveText([number]);
      await page.getByLabel('Seleccionar pedido').check();
    }
    await page.getByRole('button', { name: 'Cambiar Estado', exact: true }).click();
    await page.getByRole('combobox', { name: 'Estado' }).selectOption('Anulado');
    await page.getByPlaceholder('Comentario obligatorio').fill('Doble digitación');
    await person.picture('new state');
    await page.getByRole('button', { name: 'Confirmar' }).click();
    await person.confirm('Se actualizaron 2 pedidos y 1 fallaron.');
    await expect(page.getByRole('button', { name: 'Imprimir Tirillas' })).toBeDisabled();
    expect(company.read('productos/SH-001')).toMatchObject({ stock_disponible: 120 });

    await page.getByLabel('Seleccionar todos los pedidos').check();
    await page.getByRole('button', { name: 'Eliminar Pedidos Seleccionados' }).click();
    await page.getByRole('button', { name: 'Eliminar', exact: true }).click();
    await person.confirm('Se eliminaron 1 pedidos correctamente.');
    expect(company.list('pedidos').map(({ id }) => id)).toEqual(['o-10', 'o-120', 'o-9']);
  },
);
