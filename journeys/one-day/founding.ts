/*
 * Sets up an empty company through the office's own screens, from its name and numberings to
 * staff, books, products, clients and the first purchase. Steps wait for the office's answer
 * before the next one begins. The order counts: users choose from the roles, the seller's pay
 * chooses from the users, the books ask back with the company's name, and the purchase looks up
 * the imported products. Several steps expect an empty list, so they work once per company.
 */
import { expect } from 'playwright/test';
import type { Person } from '../kit/person';
import {
  ANA,
  BETO,
  CELIA,
  type Employee,
  NO_SALE_REASON,
  PASSWORD,
  SELLER,
  SUPPLIER,
} from './cast';
import { expectToRead, fill, open, pesos, press } from './office';

/**
 * The card is found by the beginning of its name, so more text may follow the title. The title
 * goes into a pattern unescaped and must hold no characters that are special there.
 */
async function openSetting(laura: Person, card: string) {
  await open(laura, 'Ajustes');
  await press(laura, new RegExp(`^${card}`));
}

/**
 * activateTheBooks waits for a question that contains this company name, so both places change
 * together.
 */
export async function enterTheCompany(laura: Person) {
  await openSetting(laura, 'DATOS DE EMPRESA');
  await fill(laura, { 'Nombre de la Empresa': 'Distribuciones Sol', NIT: '901.234.567-8' });
  await press(laura, 'Guardar Cambios');
  await laura.confirm('Datos guardados.');
}

export async function enterNumberings(laura: Person) {
  await openSetting(laura, 'NUMERACIÓN FACTURAS');
  // Both tabs must still be empty. Only the prefix is entered here, and the first invoice of the
  // street is expected as REM-1.
  for (const [tab, prefix] of Object.entries({ Remisiones: 'REM-', Manifiestos: 'MAN-' })) {
    await press(laura, tab);
    await expect(laura.page.getByText('No hay numeraciones creadas.')).toBeVisible();
    await fill(laura, { Prefijo: prefix });
    await press(laura, 'Crear Numeración');
    await laura.confirm('Numeración creada correctamente.');
  }
}

async function addToList(laura: Person, card: string, name: string) {
  const { page } = laura;
  await openSetting(laura, card);
  await expect(page.getByText('No hay ítems creados.')).toBeVisible();
  await page.getByPlaceholder('NUEVO ITEM').fill(name);
  await page.keyboard.press('Enter');
  // This form is not followed by a confirmation, so the new entry in the list is the sign that it
  // was taken.
  await expect(page.getByRole('listitem').filter({ hasText: name })).toBeVisible();
}

/**
 * The name comes back in the price column of the product sheet, precio_general.
 */
export const enterPriceList = (laura: Person) => addToList(laura, 'LISTAS DE PRECIOS', 'GENERAL');

/**
 * recordNoSale later taps this same text on the seller's phone, and the report of the evening
 * looks for it again.
 */
export const enterNoSaleReason = (laura: Person) =>
  addToList(laura, 'MOTIVOS NO VENTA', NO_SALE_REASON);

export async function enterDeliveryPay(laura: Person) {
  await open(laura, 'Entregas');
  await press(laura, 'Configurar');
  // These three make up the deliverer's pay of the day: 10,000 for the run, 2.5 % of the 299,880
  // collected, which is 7,497, and 2 × 1,500 for the shops, together 20,497.
  await fill(laura, {
    'Base fija por manifiesto': 10_000,
    'Porcentaje de pago': '2.5',
    'Pago por punto de entrega': 1500,
  });
  // The button that opened the form has the same name as the one that saves it. press takes the
  // first match, so the saving one is picked as the last.
  await laura.page.getByRole('button', { name: 'Configurar' }).last().click();
  await laura.confirm('Configuración actualizada');
}

export async function createRoles(laura: Person, staff: Employee[]) {
  const { page } = laura;
  await openSetting(laura, 'ROLES Y PERMISOS');
  for (const { role, rights } of staff) {
    await fill(laura, { 'Nombre del Rol': role });
    await press(laura, 'Crear Rol');
    await laura.confirm('Rol creado exitosamente');
    // A role is created with its name alone, and the rights are ticked afterwards in its editor.
    // The filter looks for a part of the text, so no role's name may be contained in another's
    // entry.
    await page.getByRole('listitem').filter({ hasText: role }).getByTitle('Editar').click();
    // Without the exact match, a label that is part of a longer one would find two boxes, and
    // check would fail.
    for (const right of rights) await page.getByLabel(right, { exact: true }).check();
    await press(laura, 'Guardar Cambios');
    await laura.confirm('Rol guardado correctamente.');
  }
}

/**
 * The roles must exist by now, since each user picks one by its label. All of them get the same
 * password, with which the phones sign in afterwards.
 */
export async function createUsers(laura: Person, staff: Employee[]) {
  await openSetting(laura, 'GESTION DE USUARIOS');
  for (const { name, role } of staff) {
    await fill(laura, { 'Nombre de Usuario': name, Contraseña: PASSWORD });
    await laura.page.getByLabel('Asignar Rol').selectOption({ label: role });
    await press(laura, 'Crear Usuario');
    await laura.confirm('Usuario creado exitosamente.');
  }
}

export async function enterSellersPay(laura: Person) {
  const { page } = laura;
  await open(laura, 'Incentivos');
  await page.getByLabel('Añadir Colaborador').selectOption({ label: SELLER.name });
  await press(laura, '+');
  // The row exists only after the plus button has added the seller. The fields are looked up
  // inside it, which keeps them apart from those of other rows.
  const rule = page.getByRole('row', { name: SELLER.name });
  await rule.getByLabel('SUELDO BASE').fill('1.800.000');
  // The quota comes back in the evening as the goal of 1,000,000 on the KPI screen. The 5 % below
  // it makes the commission of 16,779 on 335,580.
  await rule.getByLabel('CUOTA VENTA').fill('1.000.000');
  await rule.getByLabel('COMISIÓN %').fill('5');
  await press(laura, 'Guardar Cambios');
  await laura.confirm('GUARDADO CORRECTAMENTE');
}

export async function designSalesCard(laura: Person) {
  const { page } = laura;
  await openSetting(laura, 'CONFIGURACIÓN VISTA KPI');
  await press(laura, 'Editar');
  await page.getByRole('group', { name: 'Edición' }).getByText('KPI').click();
  await page.getByLabel('Métrica Principal').selectOption('Ventas Totales');
  await press(laura, 'Guardar Tarjeta');
  await laura.confirm('Indicador Guardado');
}

export async function activateTheBooks(laura: Person) {
  const { page } = laura;
  await open(laura, 'Contabilidad');
  await press(laura, 'Ir a Configuración', 'Inicio del 2026', 'Inicializar contabilidad');
  await laura.confirm('de Distribuciones Sol desde 2026-01-01?', 'Confirmar');
  await expect(page.getByText('Contabilidad inicializada.')).toBeVisible();
  await page.getByTitle('Abrir Configuración').click();
  // Makes the till the account for expenses. That is why the evening expects 1105 at 119,203:
  // 154,700 in cash less expenses of 35,497.
  await press(laura, '1105 · Caja', 'Guardar');
  await expect(page.getByText('Los gastos y pagos usarán Caja.')).toBeVisible();
}

/**
 * The sheet is built in memory, so no file has to lie on the disk. The first line holds the column
 * names, and a value must contain no comma because nothing here quotes it.
 */
const chooseSheet = ({ page }: Person, lines: string[]) =>
  page.locator('input[type=file]').setInputFiles({
    name: 'hoja.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from(lines.join('\n')),
  });

/**
 * The prices include VAT: 3,000 and 10,000 plus 19 % are 3,570 and 11,900. The SKUs come back in
 * the audit log's movements.
 */
export async function importProducts(laura: Person) {
  await open(laura, 'Productos');
  await press(laura, 'Carga masiva');
  await chooseSheet(laura, ['SKU,Nombre,precio_general', 'ARZ,Arroz,3570', 'ACE,Aceite,11900']);
  await laura.confirm('filas detectadas.');
  await press(laura, /Subir 2 productos/);
  await laura.confirm('2 productos subidos');
}

/**
 * The three positions lie inside the polygon that drawZone draws later, which counts on finding
 * exactly these three clients.
 */
export async function importClients(laura: Person) {
  await open(laura, 'Contactos');
  await press(laura, 'Cargar Clientes');
  await chooseSheet(laura, [
    'codigo,nombre,direccion,ciudad,latitud,longitud',
    `C-1,${ANA},Calle 15 # 3-20,Ibagué,4.436,-75.244`,
    `C-2,${BETO},Carrera 5 # 28-10,Ibagué,4.440,-75.240`,
    `C-3,${CELIA},Calle 37 # 4-55,Ibagué,4.444,-75.236`,
  ]);
  await laura.confirm('3 registros listos.');
  await press(laura, /^Importar/);
  await laura.confirm('3 clientes guardados correctamente.');
}

export async function buyGoods(laura: Person, total: number) {
  const { page } = laura;
  await open(laura, 'Mercancia');
  await press(laura, 'Crear beneficiario o proveedor');
  await fill(laura, { 'NIT o cédula': '800111222', 'Nombre o razón social': SUPPLIER });
  await press(laura, 'Crear');
  await laura.confirm(/./);
  // The new supplier must already stand in the invoice, since it is not chosen again below.
  await expect(page.getByLabel('Proveedor', { exact: true })).toHaveValue(SUPPLIER);
  await fill(laura, { 'Nº factura': 'F-77' });
  // On credit the whole purchase stays owed, so that a part of it can be paid later in the day.
  await page.getByLabel('Tipo de pago').selectOption('Crédito');
  const enterLine = async (product: string, units: number, cost: number) => {
    // The line being entered is the last row of the table. A second product therefore needs its
    // new line first, or it would overwrite the one before.
    const line = page.getByRole('row').last();
    await line.getByLabel('Producto', { exact: true }).fill(product);
    await page.getByRole('option', { name: product }).click();
    await line.getByLabel('Costo').fill(String(cost));
    await line.getByLabel('Cant.').fill(String(units));
  };
  await enterLine('Arroz', 100, 2000);
  await press(laura, '+ Agregar línea');
  await enterLine('Aceite', 50, 8000);
  // Costs are typed without VAT and the total includes it: 100 × 2,000 + 50 × 8,000 = 600,000, and
  // 19 % more is 714,000.
  await expectToRead(laura, `Total ${pesos(total)}`);
  await press(laura, 'Cargar mercancía');
  await laura.confirm('Factura de Compra No. F-77 guardada con éxito.');
}
