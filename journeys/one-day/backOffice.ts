/*
 * Holds the office's steps of the one-day story: sending out orders, settling a partial delivery,
 * paying, booking an expense and posting drafts. Each function opens its own screen and ends on a
 * message or a count, so the caller can go on once it returns.
 */
import { expect } from 'playwright/test';
import type { Person } from '../kit/person';
import { ANA, BETO, DELIVERER, SUPPLIER } from './cast';
import { fill, open, press } from './office';

export async function dispatch(laura: Person) {
  await open(laura, 'Entregas');
  await press(laura, new RegExp(`^Agregar ${ANA}`), new RegExp(`^Agregar ${BETO}`));
  await laura.page.getByLabel('Conductor').selectOption(DELIVERER.name);
  await press(laura, 'Confirmar Entrega');
  await laura.confirm('Despacho creado');
}

export async function settleIncident(laura: Person) {
  await open(laura, 'Entregas');
  await press(laura, /^Novedades/, 'Aprobar Parcial');
  await laura.confirm('¿Confirmar entrega parcial y marcar como gestionado?', 'Confirmar');
  await laura.confirm('Gestionado');
}

/**
 * The amount must be below what is owed, because the message awaited at the end reports a partial
 * payment.
 */
export async function paySupplier(laura: Person, amount: number) {
  await open(laura, 'Compras');
  await press(laura, 'Registrar pago a proveedor');
  await fill(laura, { 'Monto a pagar': amount });
  await laura.page.getByLabel('El pago sale de').selectOption('Bancos');
  await press(laura, 'Confirmar Pago');
  await laura.confirm('Estado: PARCIAL.');
}

export async function bookExpense(laura: Person, amount: number) {
  const { page } = laura;
  await open(laura, 'Gastos Generales');
  await press(laura, 'Cuenta contable');
  await page.getByRole('option', { name: 'Útiles, papelería y fotocopias' }).click();
  // Typing the name isn't enough; the supplier has to be picked from the options it brings up.
  await fill(laura, { 'Beneficiario / Proveedor': SUPPLIER });
  await page.getByRole('option', { name: SUPPLIER }).click();
  await fill(laura, { Monto: amount });
  await press(laura, 'Guardar');
  await laura.confirm('Guardado');
}

/** The oldest first; the list shows drafts only. */
export async function postDrafts(laura: Person, count: number) {
  const { page } = laura;
  const drafts = page.getByRole('button', { name: /^CC-\d+ .* BORRADOR/ });
  await open(laura, 'Contabilidad');
  await page.getByTitle('Abrir Movimientos').click();
  for (let left = count; left > 0; left--) {
    // Waits until the draft posted before has left the list, or the same one could be opened
    // twice. The count must be exact, and with 0 the loop is skipped.
    await expect(drafts).toHaveCount(left);
    await drafts.last().click();
    await press(laura, 'Contabilizar');
    await laura.confirm('Sus líneas quedarán bloqueadas.', 'Confirmar');
  }
  await expect(drafts).toHaveCount(0);
}
