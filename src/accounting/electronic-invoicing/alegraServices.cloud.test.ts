import { expect, test } from 'vitest';
import {
  getAlegraIntegration,
  listElectronicSaleInvoices,
} from '@/accounting/electronic-invoicing/alegraServices';
import { layOut, signInWith } from '../../../local-cloud/testing/testProject';

test("a company's link to the provider and its invoices, newest first", async () => {
  const invoice = (companyId: string, day: number) => ({
    companyId,
    createdAt: new Date(2026, 5, day),
  });
  await layOut({
    'integraciones_alegra/co-9001234567': { numberTemplate: { id: '7', name: 'Principal' } },
    'facturas_venta_electronicas/a': invoice('co-9001234567', 1),
    'facturas_venta_electronicas/b': invoice('co-9001234567', 3),
    'facturas_venta_electronicas/c': invoice('co-800123', 2),
  });
  await signInWith(['facturas_venta_electronicas:ver']);

  const link = await getAlegraIntegration('co-9001234567');
  expect(link?.numberTemplate?.id).toBe('7');
  expect(await getAlegraIntegration('co-800123')).toBeNull();
  const invoices = await listElectronicSaleInvoices('co-9001234567');
  expect(invoices.map(({ id }) => id)).toEqual(['b', 'a']);
  expect(await listElectronicSaleInvoices('co-1')).toEqual([]);
});
