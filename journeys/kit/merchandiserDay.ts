/*
 * Stores a small company for a merchandiser's journey and leads a page to the order screen of one
 * shop. `layOutMerchandiserDay` writes role, prices, shops, visits and numbering, then gives the
 * user to sign in with; `openDeskOf` works on the screen afterwards. Both visits fall on `TODAY`,
 * the day on which a journey starts by default, so one with another `startsAt` needs visits with
 * their own `fecha`.
 */
import type { Page } from 'playwright';
import type { Company } from './company';
import { aShop, pressInBar, selectShop } from './sellerDay';

export const TODAY = '2026-06-10';
export const ANA = 'Tienda Ana';
export const BETO = 'Bodega Beto';

/**
 * A default only: keys handed to `layOutMerchandiserDay` replace this list, they aren't added to
 * it.
 */
export const DESK_KEYS = [
  'pedidos:ver',
  'pedidos:crear',
  'pedidos:editar',
  'pedidos:gestionar_devoluciones',
  'productos:ver',
  'ofertas:ver',
  'visitas:ver',
  'clientes:ver',
  'clientes:editar',
];

/**
 * `more` is spread last and so wins over every default, `fecha` and `estado` included.
 */
export const aVisit = (id: string, clienteCodigo: string, more: object = {}) => ({
  [`clientes_visitas/${id}`]: {
    ...{ clienteCodigo, fecha: TODAY, tipo: 'Mercaderista', estado: 'Pendiente', motivo: 'Surtir' },
    ...{ mercaderistaId: 'paula', mercaderistaNombre: 'Paula Rincón' },
    ...{ createdAt: new Date('2026-06-09'), updatedAt: new Date('2026-06-09') },
    ...more,
  },
});

/** Two shops on Paula's route, four products and a numbering. */
export function layOutMerchandiserDay(company: Company, keys: readonly string[] = DESK_KEYS) {
  // The ids are the names in lower case, and `lista_precios` of a shop refers to them: 'Tolima'
  // becomes 'tolima'.
  const lists = ['Ibague', 'Tolima', 'Mayorista'].map((nombre) => ({
    id: nombre.toLowerCase(),
    nombre,
    activa: true,
  }));
  // The same price goes under all three lists. `more` comes last, which leaves Aceite with a stock
  // of 10 instead of 200.
  const product = (sku: string, nombre: string, price: unknown, more: object = {}) => ({
    [`productos/${sku}`]: {
      sku,
      nombre,
      activo: true,
      stock_disponible: 200,
      precios: Object.fromEntries(lists.map(({ id }) => [id, price])),
      ...more,
    },
  });
  company.role('mercaderista', keys);
  company.store({
    ...product('ARZ-500', 'Arroz', { precio_base: 2600 }),
    ...product('ACE-900', 'Aceite', { precio_base: 10_500 }, { stock_disponible: 10 }),
    ...product('JAB-3', 'Jabón', { precio_base: 4500 }),
    ...product('GAL-1', 'Galletas', 2000, { min_pedido: 3 }),
    ...aShop('A', ANA, { lista_precios: 'tolima' }),
    ...aShop('B', BETO, { lista_precios: 'mayorista' }),
    ...aVisit('v-a', 'A'),
    ...aVisit('v-b', 'B'),
    'configuracion/listasPrecios': { items: lists },
    'configuracion/maestroNumeraciones': {
      numeraciones: [
        { id: 'n-1', prefijo: 'FV-', numInicial: 1, numFinal: 999, siguienteNum: 10, activa: true },
      ],
    },
  });
  // This id must stay equal to `mercaderistaId` in `aVisit`, which ties the visits to her.
  return company.user({ id: 'paula', name: 'Paula Rincón', roleId: 'mercaderista' });
}

export async function openDeskOf(page: Page, shop: string): Promise<void> {
  await pressInBar(page, 'VISITA');
  await selectShop(page, shop);
  await pressInBar(page, 'Pedido');
}
