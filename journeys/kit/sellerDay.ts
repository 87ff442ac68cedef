import type { Page } from 'playwright';
import { expect } from 'playwright/test';
import type { User } from './company';

export const SELLER_KEYS = [
  ...['pedidos:ver', 'pedidos:crear', 'pedidos:editar', 'pedidos:imprimir'],
  ...[
    'pedidos:gestionar_devoluciones',
    'productos:ver',
    'ofertas:ver',
    'visitas:ver',
    'visitas:crear',
  ],
  ...['clientes:ver', 'clientes:crear', 'clientes:editar'],
];

/** A client with a position, so that nobody is asked for it. */
export const aShop = (codigo: string, name: string, more: object = {}) => ({
  [`clientes/${codigo}`]: {
    codigo,
    nombre: name,
    nombre_negocio: name,
    direccion: 'Cra 4 # 12-38',
    ciudad: 'Ibagué',
    gps_url: 'https://maps.google.com/?q=4.44,-75.23',
    activo: true,
    ...more,
  },
});

export const aRoute = (seller: User, fecha: string, clientCodes: string[]) => ({
  nombre_ruta: 'Centro',
  vendedor_id: seller.id,
  activa: true,
  fecha,
  clientes_ordenados: clientCodes.map((code) => ({ id: code, codigo: code })),
});

/** A button of the top or the bottom bar. */
export const pressInBar = (page: Page, name: string) =>
  page.getByRole('navigation').getByRole('button', { name, exact: true }).click();

/** On the route's list. */
export async function selectShop(page: Page, name: string): Promise<void> {
  const row = page.getByRole('button', { name });
  await row.click();
  await expect(row).toHaveAttribute('aria-pressed', 'true');
}

/** From the seller's dashboard to the order card of a client of the route. */
export async function openOrderOf(page: Page, shop: string): Promise<void> {
  await page.getByRole('button', { name: 'RUTA HOY' }).click();
  await selectShop(page, shop);
  await pressInBar(page, 'FACTURAR');
  await expect(page.getByRole('heading', { name: shop })).toBeVisible();
}

/** The order card on a phone. */
export function orderCardOn(page: Page) {
  const card = page.getByRole('article');
  const setUnits = async (product: string, units: number) => {
    await card.getByLabel(`Unidades de ${product}`).first().tap();
    await page.getByPlaceholder('Cantidad').fill(String(units));
    await page.keyboard.press('Enter');
  };
  return {
    lines: card.locator('ol > li'),
    total: card.getByText('Total Final').locator('..'),
    button: (name: string) => card.getByRole('button', { name, exact: true }),
    setUnits,
    async add(product: string) {
      await page.getByRole('textbox', { name: 'Buscar productos' }).fill(product);
      await page.getByRole('option', { name: product }).tap();
      await page.locator('.no-edge-back').getByRole('button', { name: 'Agregar' }).tap();
      await expect(card.getByLabel(`Unidades de ${product}`)).toBeVisible();
    },
    applyOffer: (name: string) =>
      card
        .locator('div', { has: page.getByTitle('Ver Imagen de Oferta') })
        .filter({ hasText: name })
        .getByRole('button', { name: 'Agregar' })
        .tap(),
  };
}
