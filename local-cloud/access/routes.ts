import { type AccessRow, type Grant, writing } from './check/accessRow';

/** What changes on a planned route when a client joins or leaves it. */
const CLIENT_LIST = ['clientes_ordenados', 'metricas', 'updatedAt'];

/** What the day's route leaves in the seller's day record; the rest of it is the seller's progress. */
const DAY_COMPOSITION = [
  'uid',
  'fecha',
  'totalVisitas',
  'routeName',
  'especializados',
  'intermedios',
  'distribucion',
  'recuperar',
  'potencial',
  'inactivos',
  'routeSnapshotUpdatedAt',
];

const POSITION = ['lat', 'lng', 'gps_lat', 'gps_lon', 'latitud', 'longitud', 'gps_url'];

const ownRoute: Grant = { when: [{ isOwn: 'vendedor_id' }] };
const keeperOfLists: Grant = { keys: ['ajustes:editar_maestros'] };

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'rutas_optimizadas',
    read: 'signedIn',
    create: [{ keys: ['visitas:crear'] }],
    change: [
      { keys: ['visitas:editar'] },
      // A client who is made inactive leaves the routes.
      { keys: ['clientes:editar'], fields: CLIENT_LIST },
      { ...ownRoute, fields: CLIENT_LIST },
    ],
    delete: [{ keys: ['visitas:eliminar'] }],
  },
  {
    collection: 'rutas_optimizadas_resumen',
    read: 'signedIn',
    // An older route gets its summary with its first change.
    create: [{ keys: ['visitas:crear', 'visitas:editar', 'clientes:editar'] }, ownRoute],
    change: [{ keys: ['visitas:editar', 'clientes:editar'] }, ownRoute],
    delete: [{ keys: ['visitas:eliminar'] }],
  },
  {
    collection: 'rutas',
    read: 'signedIn',
    change: [
      {
        keys: ['clientes:editar'],
        fields: ['clientes', 'clientes_ordenados', 'items', 'updatedAt'],
      },
    ],
  },
  {
    collection: 'kpi_ruta_diaria',
    read: 'signedIn',
    ...writing({
      keys: ['visitas:crear', 'visitas:editar', 'visitas:eliminar', 'clientes:editar'],
      fields: DAY_COMPOSITION,
    }),
  },
  { collection: 'zonas_distribucion', ...writing(keeperOfLists), delete: [keeperOfLists] },
  { collection: 'configuracion', ids: ['reglas_canales'], ...writing(keeperOfLists) },
  {
    collection: 'clientes',
    change: [
      {
        keys: ['visitas:editar', 'visitas:eliminar'],
        fields: ['ruta', 'vendedor', 'vendedor_id', 'zona'],
      },
      { ...keeperOfLists, fields: ['zona', ...POSITION] },
    ],
  },
];
