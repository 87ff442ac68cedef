/*
 * Does the day's work on the phones: two sales and a refusal by the seller, a visit, an audit, and
 * the deliveries. The seller's steps form one chain, because the order taken without signal stays
 * on the card until it is sent and the invoice numbers follow the order of sending. The
 * deliverer's steps form another: the first delivery starts the run, the second goes on in it, and
 * closing comes last. Visit and audit use phones of their own and can run beside the seller's
 * chain.
 */
import { DeliveryRun } from '../kit/deliveryRun';
import type { Person } from '../kit/person';
import { openOrderOf, orderCardOn, pressInBar, selectShop } from '../kit/sellerDay';
import { ANA, BETO, CELIA, NO_SALE_REASON, OFFER } from './cast';
import { chooseDay, expectToRead, fill, pesos, press } from './office';

/**
 * Needs a shop's order to be open already. A product is added before its units are set, and the
 * card is handed back for the offer and the invoice.
 */
async function order({ page }: Person, units: Record<string, number>) {
  const card = orderCardOn(page);
  for (const [product, count] of Object.entries(units)) {
    await card.add(product);
    await card.setUnits(product, count);
  }
  return card;
}

export async function sellWithTheOffer(carlos: Person, total: number) {
  // A product that is added at once must not be sold at 0 because its price list is still on the way.
  await carlos.page.reload();
  await openOrderOf(carlos.page, ANA);
  const card = await order(carlos, { Arroz: 24, Aceite: 5 });
  await card.applyOffer(OFFER);
  await carlos.confirm(OFFER);
  // 24 × 3,570 + 5 × 11,900 = 145,180. The two free units are in the order but add nothing to the
  // total.
  await expectToRead(carlos, `Total Final ${pesos(total)}`);
  await card.button('FACTURAR').tap();
  await carlos.confirm('Factura REM-1 guardada y numerada con éxito.');
}

export async function sellWithoutSignal(carlos: Person, total: number) {
  const { page } = carlos;
  // Without a connection the page reports failed requests, so these errors are announced before
  // the signal goes.
  carlos.expectErrors(/ERR_INTERNET_DISCONNECTED|Could not reach Cloud Firestore|cleardot.gif/);
  await page.context().setOffline(true);
  await pressInBar(page, 'RUTA');
  await selectShop(page, BETO);
  await pressInBar(page, 'FACTURAR');
  const card = await order(carlos, { Arroz: 20, Aceite: 10 });
  await expectToRead(carlos, `Total Final ${pesos(total)}`);
  await card.button('FACTURAR').tap();
  // No invoice number yet: the order waits on the phone, and REM-2 is expected only once it has
  // been sent.
  await carlos.confirm('El pedido quedó guardado en este dispositivo.');
}

export async function sendTheWaitingOrder(carlos: Person) {
  await carlos.page.context().setOffline(false);
  // The card still holds the waiting order, so nothing is entered again. Leaving the card between
  // the two steps would take this button away.
  await orderCardOn(carlos.page).button('FACTURAR').tap();
  await carlos.confirm('Factura REM-2 guardada y numerada con éxito.');
}

export async function recordNoSale(carlos: Person) {
  const { page } = carlos;
  await pressInBar(page, 'RUTA');
  await selectShop(page, CELIA);
  await pressInBar(page, 'NO VENTA');
  await page.getByText(NO_SALE_REASON).tap();
  await press(carlos, 'Confirmar No Venta');
  await carlos.confirm('No venta registrada');
}

export async function completeVisit(paula: Person) {
  const { page } = paula;
  await pressInBar(page, 'VISITA');
  await selectShop(page, ANA);
  await pressInBar(page, 'HIST. VISITAS');
  await fill(paula, { 'Comentario de Registro': 'Exhibición armada' });
  await press(paula, 'Completar y Enviar Registro');
  await paula.confirm('Visita completada.');
}

export async function auditShop(sofia: Person) {
  const questions = sofia.page.getByRole('group', { name: '¿' });
  await press(sofia, 'Auditoría', new RegExp(ANA));
  // entries pairs each answer with its place, so the third question, at place 2, gets the first 5.
  // Seven answers are needed in the order of the questions, and they must come to the score of 100
  // below.
  for (const [place, name] of ['Sí', 'Sí', '5', '5', 'Sí', '5', '5'].entries()) {
    await questions.nth(place).getByRole('button', { name }).tap();
  }
  await fill(sofia, {
    'Hallazgo clave': 'Góndola en orden',
    'Acción correctiva': 'Mantenerla',
    'Responsable del cierre': 'Paula',
  });
  await chooseDay(sofia, '2026-06-12');
  await press(sofia, 'Finalizar Auditoría');
  await sofia.confirm('Confirmar auditoría con score 100/100', 'Confirmar');
  await sofia.confirm('Auditoría guardada. Score: 100');
}

export async function deliverInFull(jorge: Person, amount: number) {
  const run = new DeliveryRun(jorge);
  // The phone signed in long before the goods were dispatched, so it refreshes before it starts
  // the run.
  await run.press('Actualizar');
  await run.start();
  await run.open(ANA);
  await run.press('Transfer', 'Nequi');
  await run.collect(pesos(amount));
}

export async function deliverInPart(jorge: Person, amount: number) {
  const run = new DeliveryRun(jorge);
  await run.open(BETO);
  // Seven of the ten bottles arrive and the rice stays at 20: 20 × 3,570 + 7 × 11,900 = 154,700 to
  // collect.
  await fill(jorge, { 'Cantidad de Aceite': 7 });
  await run.press('Efectivo');
  await run.collect(pesos(amount));
}

export const closeTheDay = (jorge: Person) => new DeliveryRun(jorge).close();
