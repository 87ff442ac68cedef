import { type AccessRow, type Grant, writing } from './check/accessRow';

/** What the close of a run books: expenses with fixed ids, on the deliverer's own manifest. */
const ownRunExpense: Grant = {
  keys: ['entregas:registrar'],
  when: [
    { idMatches: 'manifiesto_.+' },
    { isOwnThrough: 'manifiestoId', collection: 'manifiestos_entrega', owner: 'entregadorId' },
  ],
};

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'pedidos',
    change: [
      {
        keys: ['entregas:crear_manifiesto', 'entregas:asignar', 'entregas:eliminar_manifiesto'],
        fields: [
          'estado',
          'manifiestoId',
          'entregadorAsignadoId',
          'costoMercanciaSnapshot',
          'costoMercanciaFinal',
          'costosUnitariosSnapshot',
          'updatedAt',
        ],
      },
      {
        keys: ['entregas:editar'],
        fields: ['notas', 'comentario', 'novedadObservacion', 'novedadGestionada', 'updatedAt'],
      },
    ],
  },
  {
    collection: 'manifiestos_entrega',
    read: 'signedIn',
    create: [{ keys: ['entregas:crear_manifiesto'] }],
    change: [
      { keys: ['entregas:asignar', 'entregas:editar'] },
      { keys: ['entregas:registrar'], when: [{ isOwn: 'entregadorId' }] },
      // A manifest is worked out anew after an order's change of state and after an expense.
      { keys: ['pedidos:cambiar_estado', 'pedidos:anular'] },
      { keys: ['gastos:crear', 'gastos:editar', 'gastos:eliminar'] },
    ],
    delete: [{ keys: ['entregas:eliminar_manifiesto'] }],
  },
  {
    collection: 'registros_rastreo',
    read: 'signedIn',
    create: [{ keys: ['entregas:crear_manifiesto', 'entregas:editar', 'entregas:registrar'] }],
    delete: [{ keys: ['admin:full_access'] }],
  },
  { collection: 'registros_entregas', read: 'signedIn' },
  {
    collection: 'gastos_generales',
    read: 'signedIn',
    create: [ownRunExpense],
    change: [
      ownRunExpense,
      {
        keys: ['entregas:asignar', 'entregas:editar', 'pedidos:cambiar_estado', 'pedidos:anular'],
        when: [{ idMatches: 'manifiesto_.+_PAGO_ENTREGADOR' }],
      },
    ],
  },
  {
    collection: 'clientes_comentarios',
    create: [{ keys: ['entregas:editar'], when: [{ isOwn: 'usuarioId' }] }],
  },
  {
    collection: 'configuracion',
    ids: ['maestroNumeracionesManifiestos'],
    create: [{ keys: ['ajustes:editar_numeracion'] }],
    change: [{ keys: ['ajustes:editar_numeracion', 'entregas:crear_manifiesto'] }],
  },
  {
    collection: 'configuracion',
    ids: ['esquemaTarifasEntrega', 'esquemaTarifasViajero'],
    ...writing({ keys: ['entregas:configurar_tarifas'] }),
  },
];
