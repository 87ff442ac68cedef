/*
 * Plans the day in the office: a zone around the shops, the seller's route through it, an offer
 * and a visit for the merchandiser. drawZone ends by going back to the route creator, where
 * publishRoute begins, so these two run one right after the other. The clients, the product and
 * the staff must have been entered before.
 */
import { expect } from 'playwright/test';
import { ShownMap } from '../kit/map';
import type { Person } from '../kit/person';
import { ANA, MERCHANDISER, OFFER, SELLER } from './cast';
import { chooseDay, fill, open, press } from './office';

/**
 * The corners go round the rectangle in order, so its sides don't cross. The shops lie between
 * 4.436 and 4.444 north and 75.236 and 75.244 west, well inside.
 */
const AROUND_THE_SHOPS = [
  { lat: 4.45, lng: -75.25 },
  { lat: 4.43, lng: -75.25 },
  { lat: 4.43, lng: -75.23 },
  { lat: 4.45, lng: -75.23 },
];

export async function drawZone(laura: Person) {
  await open(laura, 'Visitas');
  await press(laura, 'Crear Ruta', /^dibujar zonas$/i, 'Dibujar polígono');
  for (const corner of AROUND_THE_SHOPS) await new ShownMap(laura.page).press(corner);
  await press(laura, 'Terminar');
  await fill(laura, { 'Nombre de la zona': 'Centro' });
  await press(laura, 'CREAR ZONA');
  // The count shows that the shops' imported positions fell inside the polygon. Only then is the
  // page left.
  await laura.confirm('Zona creada: 3 clientes');
  await laura.page.goBack();
}

/** In the route creator, to which the zones lead back. */
export async function publishRoute(laura: Person) {
  const { page } = laura;
  await press(laura, 'Seleccionar todo');
  await page.getByLabel('5. Vendedor').selectOption({ label: SELLER.name });
  await fill(laura, { '6. Nombre Ruta': 'CENTRO MIÉRCOLES' });
  // The number belongs to the button's exact name, so the press waits in vain unless all three
  // shops are selected.
  await press(laura, 'PROCESAR (3)', 'Publicar');
  await expect(page.getByText('Ruta guardada: CENTRO MIÉRCOLES')).toBeVisible();
}

export async function createOffer(laura: Person) {
  const { page } = laura;
  await open(laura, 'Accion');
  await press(laura, 'OFERTA');
  await page.getByRole('dialog').getByRole('button', { name: 'Docena del 13' }).click();
  await press(laura, 'Siguiente');
  // One free for every 12: the 24 units of rice in the first order bring 2 more, and 26 leave the
  // warehouse.
  await fill(laura, { 'Nombre del Plan': OFFER, 'Por cada': 12, 'Se bonifican': 1 });
  await page.getByLabel('Producto Principal').selectOption('Arroz');
  await page.getByLabel('Producto Bonificado').selectOption('Arroz');
  await press(laura, 'Siguiente', 'Siguiente', 'Crear Plan');
  await laura.confirm('Plan de Acción Creado');
}

export async function assignVisit(laura: Person) {
  const { page } = laura;
  const form = page.getByRole('dialog');
  await open(laura, 'CRM');
  await press(laura, 'Actividades', 'Crear actividad');
  await form.getByLabel('Cliente').fill(ANA);
  // The typed name only narrows the suggestions, and the client is chosen by the click. The option
  // is looked up on the whole page, not within the form.
  await page.getByRole('option', { name: ANA }).click();
  await form.getByLabel('Tipo').selectOption('Visita');
  await form.getByLabel('Título').fill('Armar la exhibición de arroz');
  await form.getByLabel('Asignar a').selectOption({ label: MERCHANDISER.name });
  await chooseDay(laura, '2026-06-10');
  await press(laura, 'Crear Actividad');
  await laura.confirm('Actividad creada');
}
