/*
 * Grants what a purchase writes: the invoice itself, then the stock, costs and logs that follow
 * from receiving or deleting it. Costs reach as far as orders and manifests, so those get narrow
 * grants too.
 */
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { AccessRow, Grant } from './check/accessRow';

/**
 * Deleting counts as moving goods, as it changes the stock too.
 */
const MOVING_GOODS: readonly PermissionId[] = ['compras:recibir_mercancia', 'compras:eliminar'];
/**
 * Editing a purchase may alter costs but not stock.
 */
const COSTING: readonly PermissionId[] = [...MOVING_GOODS, 'compras:editar'];

/**
 * `costing('costo', 'precios')` covers `costo`, `precios` and `updatedAt`.
 */
const costing = (...fields: string[]): Grant => ({
  keys: COSTING,
  fields: [...fields, 'updatedAt'],
});
/**
 * One grant for orders and manifests keeps their cost fields alike.
 */
const adjustingCosts = costing('costoAjustesNegativos', 'costoMercanciaFinal');

/**
 * Cost adjustments can be created and deleted but not changed here.
 */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'facturas_compra',
    create: [{ keys: ['compras:crear'] }],
    change: [
      { keys: ['compras:editar', 'compras:recibir_mercancia'] },
      // A save that is sent again.
      { keys: ['compras:crear'], when: [{ isOwn: 'creadoPorId' }] },
      // The first step of a deletion.
      { keys: ['compras:eliminar'], fields: ['mercanciaRecibida', 'costeoPendiente', 'updatedAt'] },
    ],
    delete: [{ keys: ['compras:eliminar'] }],
  },
  {
    collection: 'productos',
    change: [
      { keys: MOVING_GOODS, fields: ['stock_disponible', 'updatedAt'] },
      costing('costo', 'precios'),
    ],
  },
  {
    collection: 'inventoryLogs',
    read: 'signedIn',
    create: [{ keys: MOVING_GOODS, when: [{ isOwn: 'usuarioId' }] }],
  },
  {
    collection: 'costeo_salidas_negativas',
    change: [costing('cantidadPendiente', 'cantidadResuelta', 'estado')],
  },
  { collection: 'costeo_ajustes_compra', create: [{ keys: COSTING }], delete: [{ keys: COSTING }] },
  { collection: 'pedidos', change: [adjustingCosts] },
  { collection: 'manifiestos_entrega', change: [adjustingCosts] },
];
