import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { type AccessRow, type FolderRow, type Grant, writing } from './check/accessRow';

/**
 * Who edits users changes all of them. With another of their keys alone one writes what its own button does: a new
 * password links the account anew, and "Desactivar" shuts somebody out, but lets nobody in. `active` is the field of
 * that name.
 */
const changeOfAccount = (active: 'activo' | 'active'): readonly Grant[] => [
  { keys: ['usuarios:editar'] },
  {
    keys: ['usuarios:resetear_password'],
    fields: ['authUid', 'authEmail', 'authMode', 'password', 'updatedAt'],
  },
  {
    // An older record doesn't say that it is active, and gets it said.
    keys: ['usuarios:resetear_password'],
    fields: [active],
    when: [
      { field: active, wasNot: false },
      { field: active, doesNotBecome: false },
    ],
  },
  {
    keys: ['usuarios:eliminar'],
    fields: [active, 'deletedAt', 'authEmail', 'updatedAt'],
    when: [{ field: active, doesNotBecome: true }],
  },
];
const deletionOfAccount: readonly Grant[] = [
  { keys: ['usuarios:eliminar'], together: ['usuarios:editar', 'usuarios:resetear_password'] },
];

const BUILT_IN_ROLES =
  '[^a-z0-9]*(admin|administrador|asistente|vendedor|mercaderista|entregador|supervisor)[^a-z0-9]*';

/** Documents of `configuracion` with the keys of which one is needed to write them; nobody deletes them. */
const configuration: readonly [ids: readonly string[], keys: readonly PermissionId[]][] = [
  [['ajustesApp'], ['ajustes:editar_empresa', 'ajustes:editar_impresion']],
  [['maestroEmpaques'], ['ajustes:editar_empaques']],
  [['listasPrecios'], ['ajustes:editar_listas_precios']],
  [['maestroNumeraciones'], ['ajustes:editar_numeracion']],
  [
    [
      'maestroSegmentos',
      'maestroFormasPago',
      'maestroMotivosVisita',
      'maestroMotivosNoVenta',
      'maestroCanales',
      'maestroRutas',
      'maestroPedidosStatuses',
      'maestroCategorias',
      'maestroPresentaciones',
    ],
    ['ajustes:editar_maestros', 'ajustes:editar_configuracion'],
  ],
  [['maestroMensajes'], ['ajustes:editar_configuracion']],
  [
    ['ofertasLista', 'ofertasTipos'],
    ['ofertas:crear', 'ofertas:editar', 'ofertas:eliminar', 'ofertas:activar_desactivar'],
  ],
  [['remuneracionRules'], ['liquidaciones:editar']],
  [['incentivosLista'], ['incentivos:crear', 'incentivos:editar', 'incentivos:eliminar']],
];

export const accessRows: readonly AccessRow[] = [
  { collection: 'appConfig', ids: ['syncVersion'], read: 'everybody' },
  {
    collection: 'usuarios',
    read: 'signedIn',
    guardsFullAccess: 'profile',
    create: [{ keys: ['usuarios:crear'] }],
    change: changeOfAccount('activo'),
    delete: deletionOfAccount,
  },
  {
    collection: 'usuarios_secretos',
    guardsFullAccess: 'credentials',
    // A profile gets its first account by whoever may set its password.
    create: [{ keys: ['usuarios:crear', 'usuarios:editar', 'usuarios:resetear_password'] }],
    change: changeOfAccount('activo'),
    delete: deletionOfAccount,
  },
  {
    collection: 'auth_users',
    guardsFullAccess: 'accountEntry',
    create: [
      {
        keys: [
          'usuarios:crear',
          'usuarios:editar',
          'usuarios:resetear_password',
          'usuarios:eliminar',
        ],
      },
    ],
    change: [...changeOfAccount('active'), { keys: ['usuarios:crear'] }],
    delete: deletionOfAccount,
  },
  {
    collection: 'roles',
    read: 'signedIn',
    guardsFullAccess: 'role',
    create: [{ keys: ['roles:crear'] }],
    change: [{ keys: ['roles:editar'] }],
    delete: [{ keys: ['roles:eliminar'], when: [{ idDoesNotMatch: BUILT_IN_ROLES }] }],
  },
  { collection: 'configuracion', read: 'signedIn' },
  ...configuration.map(
    ([ids, keys]): AccessRow => ({ collection: 'configuracion', ids, ...writing({ keys }) }),
  ),
];

export const folderRows: readonly FolderRow[] = [
  {
    folder: 'logos/',
    create: ['ajustes:editar_empresa'],
    change: ['ajustes:editar_empresa'],
    contentType: 'image/',
  },
];
