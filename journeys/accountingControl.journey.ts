import type { Page } from 'playwright/test';
import { buildAccountingActivation } from '@/accounting/services/companyActivation';
import { activateCompany } from '../local-cloud/callables/ledger/activation';
import { toFields } from '../local-cloud/demo/records';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-09-17 10:00' });

const NIT = '901.234.567-8';
const CO = 'co-9012345678';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });
const openSection = (page: Page, name: string) => page.getByTitle(`Abrir ${name}`).click();

async function openList(page: Page, name: string) {
  await openSection(page, 'Control');
  await page.getByLabel('Listas de control contable').getByRole('button', { name }).click();
}

journey('Operations reach the books, and a month is closed', async ({ company, cloud, arrive }) => {
  company.role('administrador', ['admin:full_access']);
  company.store({
    'configuracion/ajustesApp': { settings: { companyName: 'Sol', companyNit: NIT } },
  });
  const activation = buildAccountingActivation({
    nombreEmpresa: 'Sol',
    nit: NIT,
    marco: 'GRUPO_3',
    fechaInicio: '2026-01-01',
    propietarioId: 'u-1',
    revisionContadorConfirmada: true,
  });
  cloud.data.database.transaction((tx) => activateCompany(tx, toFields(activation), 'u-1'));
  const createdAt = new Date('2026-09-16T15:00:00Z');
  company.store({
    'pedidos/p-1': {
      facturaNum: 'REM-13',
      clienteId: 'C-1',
      clienteNombre: 'Miscelánea Los Alpes',
      fecha: '2026-09-16',
      createdAt,
      estado: 'ENTREGADO',
      total: 119000,
      costoMercanciaSnapshot: 83300,
      items: [{ sku: 'A', nombre: 'Arroz', precio: 11900, qty: 10, subtotal: 119000 }],
      entregaInfo: { fechaEntrega: createdAt },
      registroEntrega: {
        estadoFinal: 'ENTREGADO_TOTAL',
        recaudo: { monto: 119000, montoEfectivo: 69000, montoTransferencia: 50000 },
      },
    },
    'facturas_venta_electronicas/e-1': {
      companyId: CO,
      pedidoId: 'p-1',
      remisionNumero: 'REM-13',
      estadoIntegracion: 'BORRADOR_ALEGRA',
      alegraId: '5302',
      total: 119000,
      createdAt,
    },
    'facturas_compra/c-1': {
      numeroFactura: 'FC-77',
      proveedor: 'Molinos Andina',
      fechaCreacion: '2026-09-02',
      createdAt,
      total: 833000,
      lineas: [{ sku: 'A', cantidad: 100, precioUnitario: 7000, ivaPorcentaje: 19 }],
    },
    'gastos_generales/g-1': {
      fecha: '2026-09-15',
      monto: 45000,
      codigoCuentaContable: '519530',
      cuentaContable: 'Útiles, papelería y fotocopias',
      beneficiario: 'Papelería Central',
    },
  });
  const person = await arrive('desk');
  const { page } = person;
  const expectLines = async (...lines: [account: string, amount: string][]) => {
    for (const [account, amount] of lines) {
      await expect(
        page.getByRole('row').filter({ has: page.getByTitle(account, { exact: true }) }),
      ).toContainText(amount);
    }
  };
  // Which company it is stands in the settings: nothing is said of its books before they have come.
  let bringSettings = () => {};
  const until = new Promise<void>((resolve) => {
    bringSettings = resolve;
  });
  const settings = { call: 'read', path: 'configuracion/ajustesApp' };
  cloud.fail({ ...settings, how: 'late', until, times: Number.POSITIVE_INFINITY });
  await person.enterAs(company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'administrador' }));
  await page
    .getByRole('button', { name: /^contabilidad$/i })
    .first()
    .click();
  await expect(page.getByText('Cargando...')).toBeVisible();
  await expect(page.getByText('La contabilidad aún no está inicializada')).toBeHidden();
  bringSettings();

  await openSection(page, 'Movimientos');
  await expect(page.getByText('Recaudo en borrador')).toHaveCount(1);
  await page.getByRole('button', { name: /Remisión REM-13/ }).click();
  await expectLines(
    ['1305', '119.000'],
    ['4135', '100.000'],
    ['240899', '19.000'],
    ['6135', '70.000'],
    ['1435', '70.000'],
  );

  await openList(page, 'Compras');
  await expect(row(page, 'FC-77')).toContainText('Borrador listo');
  await button(page, 'Ver borrador').click();
  await expectLines(['1435', '700.000'], ['240810', '133.000'], ['2205', '833.000']);
  await button(page, 'Contabilizar').click();
  await person.confirm('¿Confirmas contabilizar', 'Confirmar');
  await openList(page, 'Compras');
  await button(page, 'Ver asiento').click();
  await button(page, 'Reversar').click();
  await person.confirm('comprobante inverso', 'Confirmar');
  await openList(page, 'Compras');
  await expect(row(page, 'FC-77')).toContainText('REVERSADO');
  await page.getByLabel('Seleccionar FC-77').check();
  await button(page, 'Reprocesar').click();
  await expect(row(page, 'FC-77').getByText('Borrador listo', { exact: true })).toBeVisible();
  await expect(page.getByLabel('Seleccionar FC-77')).not.toBeChecked();
  await person.picture('purchases');

  await expect(page.getByTitle('Hay incidencias abiertas')).toBeVisible();
  await openList(page, 'Incidencias');
  const incident = row(page, 'Papelería Central');
  await expect(incident).toContainText('El pago no tiene definida la cuenta contable de salida.');
  await openSection(page, 'Configuración');
  await button(page, '1105 · Caja').click();
  await person.withoutSignal(async () => {
    await button(page, 'Guardar').click();
    await expect(page.getByText('No hay conexión con el servidor.')).toBeVisible();
  });
  await button(page, 'Guardar').click();
  await expect.poll(() => company.read(`empresas/${CO}`)?.automatizacionContable).toBeDefined();
  await openList(page, 'Incidencias');
  await incident.getByRole('button', { name: 'Reprocesar' }).click();
  await expect(
    page.getByText('No hay incidencias abiertas con los filtros actuales.'),
  ).toBeVisible();
  expect(company.read(`empresas/${CO}/comprobantes_contables/GASTO_1_g-1`)).toMatchObject({
    status: 'BORRADOR',
    lines: [{ accountId: '519530' }, { accountId: '1105', credit: 45000 }],
  });

  await openList(page, 'Períodos');
  await row(page, '2026-08').getByRole('button', { name: 'Iniciar cierre' }).click();
  await person.confirm('¿Iniciar el cierre del período 2026-08?', 'Confirmar');
  await button(page, 'Cerrar período').click();
  await person.confirm('¿Cerrar definitivamente el período 2026-08?', 'Confirmar');
  await expect(page.getByText('Período 2026-08: CERRADO.')).toBeVisible();
  await expect(row(page, '2026-08').getByRole('button')).toHaveCount(0);

  await openSection(page, 'Documentos electrónicos');
  await expect(page.getByText('No vinculada')).toBeVisible();
  await button(page, 'Validar en Alegra').click();
  await expect(page.getByText('Conexión validada con facturacion@quorvel.example.')).toBeVisible();
  await button(page, 'Actualizar').click();
  await expect(row(page, 'FEQ-1043')).toContainText('Emitida');
  await expect(page.getByText('Siguiente 1044')).toBeVisible();
  expect(company.read('pedidos/p-1')?.facturaElectronicaNumeroPrincipal).toBe('FEQ-1043');
});
