/*
 * Grants the writes of a delivery run, from making the manifest to closing it and booking its
 * expenses. Office staff get their grants by key, while the deliverer's are put together by one
 * helper from a field list and conditions that tie them to the deliverer's own manifest. The
 * manifest's `estado` and `gastosPagados` steer the order of work: closing expenses can be created
 * until the manifest is marked as paid, and the run's figures stay writable until it is both
 * closed and paid.
 */
import { type AccessRow, type Condition, type Grant, writing } from './check/accessRow';

/** What the start and the close of a run write. The rates that were frozen at dispatch aren't among them. */
const RUN_FIELDS = [
  ...['estado', 'gastosPagados', 'finalizedAt', 'updatedAt'],
  ...['tarifaCantidad', 'tarifaKm', 'puntosEntrega', 'tarifaBase', 'totalValorDeclarado'],
  ...['totalPedidosRuta', 'recaudoTotal', 'recaudoEfectivoTotal', 'recaudoTransferenciaTotal'],
  ...['entregadosTotal', 'entregadosParcial', 'parcialesConteo', 'parcialesValor'],
  ...['parcialesDescuento', 'reenviosConteo', 'reenviosValor', 'noEntregados'],
  ...['anuladosConteo', 'anuladosValor', 'rechazados', 'devolucionesConteo'],
  ...['devolucionesValor', 'puntualesTotal', 'perfectasTotal', 'piezasTotalesEntregadas'],
  ...['puntualidadPct', 'efectividadPct', 'porcentajeEfectividad'],
];

/**
 * The fields a deliverer may fill in when creating a closing expense. `wallet` isn't among them,
 * so the deliverer can't choose it; `updatedAt` is missing too and is granted only for a repeated
 * save.
 */
const CLOSING_EXPENSE_FIELDS = [
  ...['idempotencyKey', 'fecha', 'monto', 'concepto', 'observacion', 'beneficiario'],
  ...['cuentaContable', 'nombreCuentaContable', 'codigoCuentaContable', 'categoriaGastoOriginal'],
  ...['manifiestoId', 'tipoEntrega', 'origenAutomatico', 'createdAt'],
];

/**
 * The conditions come as rest arguments and restrict the grant together. Pass at least the one for
 * ownership, as the calls below do: without it the key alone would open these fields on other
 * deliverers' records.
 */
const delivererMay = (fields: readonly string[], ...when: Condition[]): Grant => ({
  keys: ['entregas:registrar'],
  fields,
  when,
});

/**
 * `entregadorId` isn't in `RUN_FIELDS`, so a deliverer can't use these grants to pass the manifest
 * on to somebody else.
 */
const ownManifest: Condition = { isOwn: 'entregadorId' };
/**
 * Both grants for `RUN_FIELDS` need this, and they differ in what must still be open. A run that
 * is FINALIZADO with `gastosPagados` false fails the first but passes the second; once that is
 * true as well, both fail and only the two time stamps are left.
 */
const startsOrCloses: Condition = { field: 'estado', isOneOf: ['EN_CURSO', 'FINALIZADO'] };

/** Until the run is both closed and booked. After that a close that is sent again renews its time stamps. */
const ownRun: readonly Grant[] = [
  delivererMay(RUN_FIELDS, ownManifest, startsOrCloses, { field: 'estado', wasNot: 'FINALIZADO' }),
  delivererMay(RUN_FIELDS, ownManifest, startsOrCloses, { field: 'gastosPagados', wasNot: true }),
  delivererMay(['finalizedAt', 'updatedAt'], ownManifest),
];

/**
 * An expense is tied to its deliverer through the manifest it names, not by a field of its own.
 * Creating adds `until`, while the change grant leaves it out, so a close that is sent again can
 * still renew the time stamps after the expenses are paid.
 */
const ofOwnManifest = {
  isOwnThrough: 'manifiestoId',
  collection: 'manifiestos_entrega',
  owner: 'entregadorId',
};
/**
 * `{manifiestoId}` has no dollar sign, so it stays in the text as a placeholder for the record's
 * field, and only the account is filled in here. For manifest M7 the ids are
 * manifiesto_M7_PAGO_ENTREGADOR, manifiesto_M7_COMBUSTIBLE and manifiesto_M7_PEAJES. A fixed id
 * per account makes a repeated close meet the same expense instead of adding a second one.
 */
const closingExpense: Condition = {
  idIsOneOf: ['PAGO_ENTREGADOR', 'COMBUSTIBLE', 'PEAJES'].map(
    (account) => `manifiesto_{manifiestoId}_${account}`,
  ),
};

/**
 * Office keys reach only the deliverer's pay among the closing expenses:
 * manifiesto_M7_PAGO_ENTREGADOR matches the pattern, manifiesto_M7_PEAJES doesn't. Whoever creates
 * manifests may change the numbering document, since a new manifest needs a number, but not create
 * it.
 */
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
      ...ownRun,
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
    create: [
      delivererMay(CLOSING_EXPENSE_FIELDS, closingExpense, {
        ...ofOwnManifest,
        until: 'gastosPagados',
      }),
    ],
    change: [
      delivererMay(['createdAt', 'updatedAt'], closingExpense, ofOwnManifest),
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
