/*
 * Grants writes to products field by field, along with the history and the manual outflows that go
 * with them. A table pairs product fields with keys and is turned into change grants, so a
 * person's keys decide which parts of a product can be altered.
 */
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import type { AccessRow, Grant } from './check/accessRow';

/** The last manual cost, which only the server keeps up to date. */
const MANUAL_COST_FIELDS = [
  'costoManualActual',
  'costoManualActualizadoMs',
  'costoManualActualizadoAt',
  'costoManualOrigenLogId',
];

/**
 * Each pair becomes one grant with `updatedAt` added: the `precios` pair gives the fields
 * `precios` and `updatedAt`. A product field missing here can be changed in this list only with
 * `cargue:productos`.
 */
const fieldsByKey: readonly [fields: readonly string[], keys: readonly PermissionId[]][] = [
  [
    ['nombre', 'categoria', 'presentacion', 'min_pedido', 'empaquePredeterminado'],
    ['productos:editar'],
  ],
  [['stock_disponible', 'validar_stock'], ['inventario:ajustar_stock']],
  [['precios'], ['productos:editar_precios', 'cargue:precios', 'cargue:costos']],
  // The inventory form always writes the cost too.
  [
    ['costo'],
    [
      'productos:editar_costos',
      'cargue:costos',
      'inventario:ajustar_stock',
      'productos:editar_precios',
    ],
  ],
];

/**
 * Shared by creating and changing; the change adds an exception for `origen`.
 */
const manualOutflow: Grant = {
  keys: ['inventario:ajustar_stock'],
  when: [{ field: 'origen', isOneOf: ['INVENTARIO_MANUAL'] }],
};

/**
 * The manual cost fields are excepted from creation as well as from the bulk load, or a new
 * product could bring its own values. History entries must carry their writer's `usuarioId`.
 */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'productos',
    read: 'signedIn',
    create: [{ keys: ['productos:crear', 'cargue:productos'], except: MANUAL_COST_FIELDS }],
    change: [
      ...fieldsByKey.map(([fields, keys]): Grant => ({ keys, fields: [...fields, 'updatedAt'] })),
      { keys: ['cargue:productos'], except: MANUAL_COST_FIELDS },
    ],
    delete: [{ keys: ['productos:eliminar'] }],
  },
  {
    collection: 'historial_cambios_inventario',
    read: 'signedIn',
    create: [
      {
        keys: [
          'productos:crear',
          'productos:editar',
          'productos:eliminar',
          'productos:editar_costos',
          'productos:editar_precios',
          'inventario:editar',
          'inventario:ajustar_stock',
          'cargue:productos',
          'cargue:precios',
          'cargue:costos',
        ],
        when: [{ isOwn: 'usuarioId' }],
      },
    ],
  },
  {
    collection: 'costeo_salidas_negativas',
    read: 'signedIn',
    create: [manualOutflow],
    // Those of sales don't become manual ones.
    change: [{ ...manualOutflow, except: ['origen'] }],
  },
  { collection: 'costeo_ajustes_compra', read: 'signedIn' },
];
