/*
 * Plays one long journey through the inventory screen: which cost a product shows, and what a
 * manual adjustment of cost, price and stock leaves in the database. The data are laid out first,
 * then one user signs in, and the later steps build on the stock, prices and log left by the steps
 * before them, so moving a step changes the numbers expected after it. Screen checks alternate
 * with direct reads of the stored documents. Writes through `company` while the page is open play
 * the part of changes made elsewhere, and the last part repeats an adjustment after one of its
 * writes was refused.
 */
import { expect, journey } from './kit/journey';

/**
 * Takes the amount already grouped, with dots for thousands; a non-breaking space follows the
 * sign.
 */
const PESOS = (amount: string) => `$\u00a0${amount}`;

journey(
  'The cost in effect of a product, and its adjustment',
  async ({ company, cloud, arrive }) => {
    company.role('inventario', [
      'inventario:ver',
      'inventario:ajustar_stock',
      'productos:ver_costos',
      'productos:editar_costos',
      'productos:ver_precios',
      'productos:editar_precios',
      'compras:ver',
    ]);
    const marta = company.user({ id: 'u-20', name: 'Marta Cárdenas', roleId: 'inventario' });
    // `line` is spread last, so a case can add a price, discount or tax to the line, or replace
    // its defaults. `updatedAt` is given because `store` would otherwise fill in the server's time
    // instead of the invoice's own day.
    const invoice = (day: string, line: Record<string, number>) => ({
      numeroFactura: `F-${day}`,
      proveedor: 'Distribuidora Andina',
      fechaCreacion: day,
      estado: 'PENDIENTE',
      createdAt: new Date(`${day}T10:00:00-05:00`),
      updatedAt: new Date(`${day}T10:00:00-05:00`),
      lineas: [{ sku: 'SH-001', cantidad: 10, ...line }],
    });
    company.store({
      'configuracion/listasPrecios': { items: [{ id: 'GENERAL', nombre: 'GENERAL' }] },
      'productos/SH-001': {
        sku: 'SH-001',
        nombre: 'Shampoo',
        presentacion: 'BOTELLA',
        stock_disponible: 5,
        validar_stock: true,
        costo: 900,
        precios: { GENERAL: { precio_base: 1500 } },
      },
      'productos/GA-002': { sku: 'GA-002', nombre: 'Galletas', stock_disponible: 3 },
      'facturas_compra/FC-1': invoice('2026-05-02', { precioUnitario: 2000 }),
      'facturas_compra/FC-2': invoice('2026-06-02', {
        precioUnitario: 1000,
        descuentoPorcentaje: 10,
      }),
    });
    const person = await arrive('desk');
    const { page } = person;
    const button = (name: string) => page.getByRole('button', { name, exact: true });
    const row = page.getByRole('row').filter({ hasText: 'Shampoo' });
    await person.enterAs(marta);
    await page
      .getByRole('button', { name: /^inventario$/i })
      .first()
      .click();
    // 1.071 comes from FC-2, the later invoice: 1000 less 10 % is 900, and 19 % tax makes 1071
    // although the line names no tax. Neither the product's own `costo` of 900 nor the 2000 of
    // FC-1 shows.
    await expect(row).toContainText(PESOS('1.071'));

    await button('Ajuste Manual: Shampoo').click();
    // A locator searches anew at each use, so this one also serves when the form is opened again
    // further down.
    const form = page.getByRole('form', { name: 'Ajuste: Shampoo' });
    await expect(button('Ajuste Manual: Galletas')).toBeDisabled();
    await form.getByLabel('Costo Unitario').fill('1100');
    // The dot groups thousands: the log below has this price as 1600.
    await form.getByLabel('GENERAL').fill('1.600');
    // The next press breaks two rules at once, as stock validation is still on and the review is
    // empty. The message about negative stock has to come first.
    await form.getByLabel('Stock Físico').fill('-3');
    await button('Confirmar').click();
    await person.confirm(
      'Para dejar el inventario en negativo debes desactivar "Validar stock al vender".',
    );
    await form.getByLabel('Activo').uncheck();
    await button('Confirmar').click();
    await person.confirm('La reseña es obligatoria para cambiar costo o listas de precio.');
    await form.getByLabel('Reseña de auditoría').fill('Conteo');
    await button('Confirmar').click();
    await person.confirm('Producto SH-001 actualizado y 4 cambios auditados.');
    await expect(row).toContainText(PESOS('1.100'));

    const log = () => company.list('historial_cambios_inventario');
    const change = (tipoCambio: string, valorAnterior: number, valorNuevo: number) =>
      expect.objectContaining({ tipoCambio, valorAnterior, valorNuevo, usuarioId: 'u-20' });
    // The log is read once, without retries, so this must follow the message that confirms the
    // save. The length matters because `arrayContaining` alone would let extra entries pass.
    expect(log()).toHaveLength(4);
    expect(log()).toEqual(
      expect.arrayContaining([
        change('VALIDA_STOCK', 1, 0),
        change('STOCK', 5, -3),
        change('COSTO', 1071, 1100),
        change('PRECIO (GENERAL)', 1500, 1600),
      ]),
    );
    // Stock of -3 leaves 3 units to be costed, at the 1071 in effect before the adjustment and not
    // at the 1100 entered with it.
    expect(company.list('costeo_salidas_negativas')).toEqual([
      expect.objectContaining({ cantidadPendiente: 3, costoProvisionalUnitario: 1071 }),
    ]);

    // This invoice displaces the 1100 set by hand: 333.33 plus 19 % is 396.6627, shown as 397 in
    // the table and 396,66 in the form. `updatedAt` stands after the spread because it has to
    // replace the 10:00 set by `invoice`.
    company.store({
      'facturas_compra/FC-3': {
        ...invoice('2026-06-10', { precioUnitario: 333.33, ivaPorcentaje: 19 }),
        updatedAt: new Date('2026-06-10T23:00:00-05:00'),
      },
    });
    await expect(row).toContainText(PESOS('397'));

    // Two are sold while the form is open.
    await button('Ajuste Manual: Shampoo').click();
    await expect(form.getByLabel('Costo Unitario')).toHaveValue('396,66');
    await form.getByLabel('GENERAL').fill('1700');
    await form.getByLabel('Reseña de auditoría').fill('Nueva lista');
    // Stock goes from -3 to -5 under the open form, which must take it over and keep the price
    // already typed. Confirming the old -3 would undo the sale.
    company.change('productos/SH-001', { stock_disponible: -5 });
    await expect(form.getByLabel('Stock Físico')).toHaveValue('-5');
    await person.picture('adjustment');
    await button('Confirmar').click();
    await person.confirm('Producto SH-001 actualizado y 1 cambios auditados.');
    // The stored cost moves from 1100 to 396.66 without a log entry of its own; only the price
    // counts as a change, so the log grows from 4 to 5. The new price is expected under both
    // spellings of the list.
    expect(company.read('productos/SH-001')).toMatchObject({
      stock_disponible: -5,
      costo: 396.66,
      precios: { GENERAL: { precio_base: 1700 }, general: { precio_base: 1700 } },
    });
    expect(log()).toHaveLength(5);

    // The product is stored and its costing isn't: the next press makes up for it.
    person.expectErrors(/Error al guardar el producto/);
    // Only the next write to this collection is refused, so the second press below gets through.
    cloud.fail({
      call: 'write',
      path: 'costeo_salidas_negativas',
      how: 'refuse',
      status: 'PERMISSION_DENIED',
    });
    await button('Ajuste Manual: Shampoo').click();
    await form.getByLabel('Stock Físico').fill('-9');
    await button('Confirmar').click();
    await person.confirm('No tienes permiso para hacer esta operación.');
    // One more unit goes between the two presses, from -9 to -10. The form has to follow, or the
    // repeated press would write -9 over it.
    company.change('productos/SH-001', { stock_disponible: -10 });
    await expect(form.getByLabel('Stock Físico')).toHaveValue('-10');
    await button('Confirmar').click();
    await person.confirm('Producto SH-001 actualizado y 1 cambios auditados.');
    expect(company.read('productos/SH-001')).toMatchObject({ stock_disponible: -10 });
    // The 3 dates from the first adjustment. Order is left open, and further entries would pass.
    expect(
      company.list('costeo_salidas_negativas').map(({ cantidadPendiente }) => cantidadPendiente),
    ).toEqual(expect.arrayContaining([3, 6]));
  },
);
