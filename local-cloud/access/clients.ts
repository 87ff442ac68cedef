import type { AccessRow, FolderRow } from './check/accessRow';

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'clientes',
    read: 'signedIn',
    create: [
      { keys: ['clientes:crear', 'cargue:clientes'] },
      {
        keys: [
          'compras:crear',
          'compras:editar',
          'compras:recibir_mercancia',
          'gastos:crear',
          'gastos:editar',
        ],
        when: [{ field: 'tipo_contacto', isOneOf: ['BENEFICIARIO_PROVEEDOR'] }],
      },
    ],
    change: [
      { keys: ['clientes:editar', 'cargue:clientes'] },
      // The order editor and the field homes open the client editor, and leave a visit's or an order's result.
      { keys: ['pedidos:crear', 'pedidos:editar', 'visitas:crear', 'entregas:registrar'] },
    ],
    delete: [{ keys: ['clientes:eliminar'] }],
  },
  {
    collection: 'clientes_comentarios',
    read: 'signedIn',
    create: [
      { keys: ['clientes:agregar_comentarios'], when: [{ isOwn: 'usuarioId' }] },
      {
        keys: ['pedidos:editar'],
        when: [{ field: 'origen', isOneOf: ['COMENTARIO_FACTURA'] }, { isOwn: 'usuarioId' }],
      },
    ],
    change: [
      // Whoever writes anew what somebody else noted signs it. An entry never comes to belong to an order.
      {
        keys: ['pedidos:editar'],
        except: ['pedidoId'],
        when: [{ isSet: 'pedidoId' }, { becomesOwn: 'usuarioId' }],
      },
    ],
    delete: [{ keys: ['clientes:editar'] }],
  },
  { collection: 'zonas_distribucion', read: 'signedIn' },
];

export const folderRows: readonly FolderRow[] = [
  {
    folder: 'clientes_comentarios_images/',
    create: ['clientes:agregar_comentarios'],
    contentType: 'image/',
  },
];
