/*
 * Bundles the steps of a delivery round, from starting the route to closing the day, so that
 * journeys can play them in a line each. Everything goes through the one `Person` given, whose
 * page must already show the screen that a step begins on. Most steps end by confirming the
 * message that the application gives, so the next one can follow directly.
 */
import { expect } from 'playwright/test';
import type { Person } from './person';

/** What a deliverer does on the road, for journeys that need a run played. */
export class DeliveryRun {
  constructor(private readonly deliverer: Person) {}

  /** The card of a pending stop. */
  stop(shop: string) {
    return this.deliverer.page.getByRole('listitem', { name: shop });
  }

  /** The shops of the queue, from the top. */
  queue() {
    const list = this.deliverer.page.getByRole('list', { name: 'Pedidos en Cola' });
    // Buttons with a role description in the same list are left out, so that counts and order
    // concern the shops alone.
    return list.locator('button[aria-pressed]:not([aria-roledescription])');
  }

  async press(...buttons: string[]): Promise<void> {
    // One after the other, since a press may bring up the next button.
    for (const name of buttons) {
      await this.deliverer.page.getByRole('button', { name, exact: true }).click();
    }
  }

  async start(): Promise<void> {
    await this.press('Iniciar Ruta →');
    await this.deliverer.confirm('Ruta iniciada');
    await expect(this.deliverer.page.getByText('Pedidos en Cola')).toBeVisible();
  }

  async open(shop: string): Promise<void> {
    // Searched inside the card, as other stops can have the same button.
    await this.stop(shop).getByRole('button', { name: 'Entregar' }).click();
  }

  /** Ends a checkout whose money is entered. */
  async collect(amount: string, stars = 5): Promise<void> {
    // `open` and the payment must come before; `stars` picks the rating button, such as "5 de 5".
    await this.press('CONTINUAR', `${stars} de 5`, 'FINALIZAR ENTREGA');
    await this.deliverer.confirm(`COBRAR ${amount}`, 'Confirmar');
    await this.deliverer.confirm('Entrega registrada.');
  }

  async sendBack(shop: string): Promise<void> {
    await this.open(shop);
    await this.press('Reenvío', 'Local Cerrado');
    // Taken once the reason is chosen and before confirming, while the form is still there.
    await this.deliverer.picture('incident');
    await this.press('Confirmar');
    await this.deliverer.confirm('¿Confirmar Reprogramación?', 'Confirmar');
    await this.deliverer.confirm('Novedad registrada.');
  }

  async close(): Promise<void> {
    await this.press('CERRAR JORNADA');
    await this.deliverer.confirm('FINALIZAR JORNADA', 'Confirmar');
    await this.deliverer.confirm('JORNADA FINALIZADA');
  }
}
