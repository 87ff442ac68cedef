/*
 * Asks accessCheck for its verdict on reads, writes and uploads, and compares it with the expected
 * answer. A small company is built in memory first: one person per role, then single documents
 * that belong to somebody, are closed, or lack something. The helpers turn a person, a path and
 * some fields into a request, which also carries a read function for looking up further documents.
 * No request stores anything, so the cases do not influence one another. Many come in pairs, where
 * one changed detail turns the answer.
 */
import { describe, expect, test } from 'vitest';
import { type AccessRequest, type Caller, type Fields, Moment } from '../contract';
import { accessCheck } from './accessCheck';

/**
 * The moment at which writes count as stored. An updatedAt equal to it passes, and one millisecond
 * more is refused.
 */
const NOW = Date.parse('2026-06-10T15:00Z');

const account = (uid: string): Caller => ({
  uid,
  email: `${uid}@usuarios.solvane.internal`,
  anonymous: false,
});

/**
 * Most roles hold a single permission, so that a verdict can be traced to it. Others differ by
 * one: gerente has reportes:ver beyond supervisor, and mesa has ajustes:ver beyond reportero, and
 * their cases show what that adds.
 */
const roles: Record<string, string[]> = {
  administrador: ['admin:full_access'],
  vendedor: ['pedidos:crear', 'pedidos:editar', 'visitas:crear'],
  oficina: ['usuarios:crear', 'usuarios:editar', 'usuarios:eliminar', 'roles:editar'],
  claves: ['usuarios:resetear_password'],
  bajas: ['usuarios:eliminar'],
  bodega: ['inventario:ajustar_stock', 'entregas:crear_manifiesto'],
  precios: ['inventario:ajustar_stock', 'productos:editar'],
  mercaderista: ['visitas:editar'],
  entregador: ['entregas:registrar'],
  auditor: ['auditoria:ver_logs', 'reportes:inventario'],
  comprador: ['compras:crear'],
  receptor: ['compras:recibir_mercancia'],
  anulador: ['compras:eliminar'],
  campanas: ['crm:campanas_gestionar', 'crm:actividades_finalizar'],
  ayudante: ['tareas:ver'],
  consulta: ['ofertas:ver'],
  interruptor: ['ofertas:activar_desactivar'],
  visitante: ['visitas:finalizar'],
  supervisor: ['clientes:ver'],
  gerente: ['clientes:ver', 'reportes:ver'],
  reportero: ['soporte:ver'],
  mesa: ['soporte:ver', 'ajustes:ver'],
};

/** One active person for each role, with the role's name as id, and an account of the same name. */
const documents: Record<string, Fields> = {};
// Four documents make a person: the role, the profile, the credentials, and the entry that ties an
// account to the profile. With the same id in all four, one word names the person, the role and
// the account.
for (const [id, permissions] of Object.entries(roles)) {
  documents[`roles/${id}`] = { id, nombre: id, permissions };
  documents[`usuarios/${id}`] = { username: id, roleId: id, activo: true };
  documents[`usuarios_secretos/${id}`] = { authUid: id, authEmail: account(id).email };
  documents[`auth_users/${id}`] = { userId: id, roleId: id, username: id, active: true };
}
// The account points at a good profile but is itself switched off.
documents['auth_users/apagado'] = { userId: 'vendedor', active: false };
// Ana has a profile but neither credentials nor an account entry, as somebody who signs in for the
// first time.
documents['usuarios/ana'] = { username: 'Ana', roleId: 'vendedor', activo: true };
documents['usuarios/inactiva'] = { username: 'Inactiva', roleId: 'vendedor', activo: false };
documents['productos/A'] = { nombre: 'Arroz', costo: 10, stock_disponible: 5 };
documents['clientes_visitas/v'] = { estado: 'Pendiente', comentario: '' };
documents['manifiestos_entrega/mio'] = { entregadorId: 'entregador', estado: 'EN_CURSO' };
documents['manifiestos_entrega/ajeno'] = { entregadorId: 'otro', estado: 'EN_CURSO' };
// gastosPagados marks this run as settled. The run sin_gastos is finished as well but lacks the
// mark, and may still be closed.
documents['manifiestos_entrega/cerrado'] = {
  entregadorId: 'entregador',
  estado: 'FINALIZADO',
  gastosPagados: true,
};
documents['manifiestos_entrega/sin_gastos'] = { entregadorId: 'entregador', estado: 'FINALIZADO' };
documents['gastos_generales/manifiesto_cerrado_PAGO_ENTREGADOR'] = {
  manifiestoId: 'cerrado',
  monto: 9,
};
// This comment and the next differ in pedidoId alone: a colleague may rewrite the one that belongs
// to an order, provided he signs it himself.
documents['clientes_comentarios/k'] = { pedidoId: 'p', usuarioId: 'ana', comentario: 'a' };
documents['clientes_comentarios/suelto'] = { usuarioId: 'ana', comentario: 'a' };
documents['costeo_salidas_negativas/venta'] = { origen: 'VENTA', cantidadPendiente: 4 };
// Shares the seller's username except for the case, and has no account entry of its own.
documents['usuarios/tocaya'] = { username: 'VENDEDOR', roleId: 'precios', activo: true };
documents['pedidos/p'] = { estado: 'FACTURADO', total: 100, notas: '' };
documents['auditoria_ediciones_factura/e'] = { pedidoId: 'p' };
documents['rutas/propia'] = { vendedor_id: 'vendedor', clientes: [] };
documents['rutas/de-ana'] = { vendedor_id: 'ana', clientes: [] };
documents['kpi_ruta_diaria/ana_hoy'] = { uid: 'ana', totalVendido: 5 };
documents['clientes_visitas/NO_VENTA__mia'] = { vendedorId: 'vendedor', estado: 'Finalizada' };
documents['clientes_visitas/NO_VENTA__otra'] = { vendedorId: 'ana', estado: 'Finalizada' };
documents['facturas_compra/propia'] = { creadoPorId: 'comprador', total: 9 };
documents['facturas_compra/ajena'] = { creadoPorId: 'ana', total: 9, mercanciaRecibida: true };
documents['crm_oportunidades/manual'] = { origen: 'MANUAL', valor: 1 };
documents['crm_actividades/llamada'] = { createdById: 'ana', completada: false };
documents['crm_tareas/conteo'] = { createdById: 'ana', responsableIds: ['ayudante'] };
documents['crm_tareas/ajena'] = { createdById: 'ana', responsableIds: ['ana'] };
documents['crm_notificaciones/propia'] = { userId: 'ayudante', read: false };
documents['crm_notificaciones/ajena'] = { userId: 'ana', read: false };
documents['soporte_tickets/suyo'] = { reporterId: 'reportero' };
documents['soporte_tickets/ajeno'] = { reporterId: 'ana' };
// Three messages on one ticket: an internal note by the desk, an internal one by the reporter
// himself, and an open answer. The reporter may read the last two.
documents['soporte_tickets/suyo/mensajes/nota'] = { isInternal: true, createdById: 'mesa' };
documents['soporte_tickets/suyo/mensajes/alta'] = { isInternal: true, createdById: 'reportero' };
documents['soporte_tickets/suyo/mensajes/respuesta'] = { isInternal: false, createdById: 'mesa' };
documents['soporte_notificaciones/suya'] = { recipientUserId: 'reportero', audience: 'USER' };
documents['soporte_notificaciones/equipo'] = { recipientUserId: '', audience: 'SUPPORT_TEAM' };
documents['soporte_incidencias/i'] = { title: 'Lento', active: true };
documents['registros_auditorias/ajena'] = { supervisorId: 'ana', puntajeTotal: 40 };
documents['ofertas/plan'] = { nombre: 'Docena', activo: true };
documents['clientes/tienda'] = { nombre: 'Ana', cupo: 1 };
documents['desempeno_logs/nota'] = { adminId: 'auditor', content: 'a' };

const read: AccessRequest['read'] = (path) => documents[path] ?? null;

/** A merged write by the person; null deletes the document. */
function writes(who: string, path: string, fields: Fields | null): boolean {
  // The request carries the whole document as it would stand afterwards, not just the fields
  // written. Changing notas on pedidos/p still hands over its total of 100, which counts as
  // unaltered.
  const before = read(path);
  const after = fields && { ...before, ...fields };
  // Within the fields, null removes that one field. The stored document stays as it is, because
  // after is a copy.
  for (const [name, value] of Object.entries(after ?? {})) {
    if (value === null) delete after?.[name];
  }
  // The action depends on what exists: writing to pedidos/p is a change, to pedidos/nuevo a
  // create. A delete stays a delete even if the document is missing.
  const action = after ? (before ? 'change' : 'create') : 'delete';
  return accessCheck.allows({
    ...{ action, path, before, after, read },
    caller: account(who),
    storedAt: NOW,
  });
}

const reads = (who: string, path: string) =>
  accessCheck.allows({
    action: 'read',
    path,
    before: read(path),
    after: null,
    caller: account(who),
    read,
  });

describe('Full access protects itself', () => {
  // The office may edit users and roles, and the cases try the ways from there to full access: a
  // role given, a role rewritten, a profile, its credentials, an account entry. The same kind of
  // write passes when full access is not involved, as with pedidos:ver for roles/claves. The last
  // two rows show that even full access cannot delete the role vendedor, while claves may go.
  test.each<[boolean, string, string, string, Fields | null]>([
    [
      false,
      'a seller changes the own role',
      'vendedor',
      'usuarios/vendedor',
      { roleId: 'oficina' },
    ],
    [
      false,
      'the office changes the own role',
      'oficina',
      'usuarios/oficina',
      { roleId: 'vendedor' },
    ],
    [true, 'the office changes another role', 'oficina', 'usuarios/ana', { roleId: 'oficina' }],
    [false, 'it gives full access', 'oficina', 'usuarios/ana', { roleId: 'administrador' }],
    [false, 'it edits who has it', 'oficina', 'usuarios/administrador', { celular: '1' }],
    [
      false,
      'it takes over their account',
      'oficina',
      'usuarios_secretos/administrador',
      { authUid: 'oficina' },
    ],
    [
      false,
      'it points an account at them',
      'oficina',
      'auth_users/nueva',
      { userId: 'administrador' },
    ],
    [
      false,
      'it points the own account elsewhere',
      'oficina',
      'auth_users/oficina',
      { userId: 'ana' },
    ],
    [
      false,
      'it writes the key into a role',
      'oficina',
      'roles/claves',
      { permissions: ['admin:full_access'] },
    ],
    [true, 'it writes another key', 'oficina', 'roles/claves', { permissions: ['pedidos:ver'] }],
    [
      true,
      'full access does all that',
      'administrador',
      'usuarios/ana',
      { roleId: 'administrador' },
    ],
    [false, 'a built-in role is deleted', 'administrador', 'roles/vendedor', null],
    [true, 'another role is deleted', 'administrador', 'roles/claves', null],
  ])('%s: %s', (allowed, _, who, path, fields) => {
    expect(writes(who, path, fields)).toBe(allowed);
  });
});

describe('Every altered field needs a right', () => {
  // What differs from the stored document decides, not what is sent. So claves may send activo:
  // true for Ana, who is active already, but not for inactiva, where it would be a change. One
  // field without a right refuses the whole write: bodega may set stock and cost, yet fails when
  // nombre comes along. Ownership is taken from the stored document, hence claiming ana_hoy by
  // writing the own uid fails. Full access does not open an unknown collection or
  // costoManualActual.
  test.each<[boolean, string, string, Fields | null]>([
    [true, 'bodega', 'productos/A', { stock_disponible: 7, costo: 11 }],
    [false, 'bodega', 'productos/A', { stock_disponible: 7, nombre: 'Otro' }],
    [true, 'precios', 'productos/A', { stock_disponible: 7, nombre: 'Otro' }],
    [false, 'administrador', 'productos/A', { costoManualActual: 1 }],
    [true, 'claves', 'usuarios/ana', { authMode: 'admin-function', activo: true }],
    [false, 'claves', 'usuarios/ana', { username: 'Eva' }],
    [false, 'claves', 'usuarios/claves', { cambios_devoluciones_sin_restriccion: true }],
    [false, 'claves', 'usuarios/ana', { activo: false }],
    [false, 'claves', 'usuarios/inactiva', { activo: true }],
    [true, 'claves', 'usuarios_secretos/vendedor', { authUid: 'nueva' }],
    [true, 'bajas', 'usuarios/ana', { activo: false, deletedAt: 1 }],
    [true, 'bajas', 'auth_users/vendedor', { active: false }],
    [false, 'bajas', 'usuarios/inactiva', { activo: true }],
    [false, 'bajas', 'usuarios/ana', { activo: false, celular: '1' }],
    [true, 'vendedor', 'pedidos/p', { notas: 'Con factura', updatedAt: Moment.fromMillis(NOW) }],
    [false, 'vendedor', 'pedidos/p', { updatedAt: Moment.fromMillis(NOW + 1) }],
    [false, 'vendedor', 'clientes_visitas/nueva', { updatedAt: '2099-01-01' }],
    [false, 'vendedor', 'pedidos/p', { total: 1 }],
    [true, 'bodega', 'pedidos/p', { estado: 'EN RUTA', manifiestoId: 'm' }],
    [false, 'administrador', 'pedidos/nuevo', { total: 1 }],
    [true, 'vendedor', 'clientes_comentarios/k', { comentario: 'b', usuarioId: 'vendedor' }],
    [false, 'vendedor', 'clientes_comentarios/k', { comentario: 'b', usuarioId: 'oficina' }],
    [false, 'vendedor', 'clientes_comentarios/k', { comentario: 'Dicho por Ana' }],
    [false, 'vendedor', 'clientes_comentarios/suelto', { usuarioId: 'vendedor', pedidoId: 'p' }],
    [false, 'bodega', 'costeo_salidas_negativas/venta', { origen: 'INVENTARIO_MANUAL' }],
    [true, 'mercaderista', 'clientes_visitas/v', { comentario: 'Ya voy' }],
    [false, 'mercaderista', 'clientes_visitas/v', { estado: 'Finalizada' }],
    [true, 'entregador', 'manifiestos_entrega/mio', { estado: 'FINALIZADO' }],
    [false, 'entregador', 'manifiestos_entrega/ajeno', { estado: 'FINALIZADO' }],
    [true, 'entregador', 'gastos_generales/manifiesto_mio_PEAJES', { manifiestoId: 'mio' }],
    [false, 'entregador', 'gastos_generales/manifiesto_mio_PEAJES', { manifiestoId: 'ajeno' }],
    [true, 'vendedor', 'rutas/propia', { clientes: ['C-1'] }],
    [false, 'vendedor', 'rutas/propia', { fecha: '2026-06-11' }],
    [false, 'vendedor', 'rutas/de-ana', { clientes: ['C-1'] }],
    [true, 'vendedor', 'kpi_ruta_diaria/vendedor_hoy', { uid: 'vendedor', totalVendido: 1 }],
    [false, 'vendedor', 'kpi_ruta_diaria/ana_hoy', { uid: 'vendedor', totalVendido: 1 }],
    [true, 'vendedor', 'clientes_visitas/NO_VENTA__mia', { motivo: 'Cerrado' }],
    [false, 'vendedor', 'clientes_visitas/NO_VENTA__otra', { vendedorId: 'vendedor' }],
    [true, 'vendedor', 'resumenes_diarios/x', { vendedorId: 'vendedor' }],
    [false, 'vendedor', 'resumenes_diarios/x', { vendedorId: 'ana' }],
    [false, 'administrador', 'coleccion_nueva/x', { a: 1 }],
  ])('%s: %s writes %s %o', (allowed, who, path, fields) => {
    expect(writes(who, path, fields)).toBe(allowed);
  });
});

describe('A deliverer starts and closes his run, and no more', () => {
  const run = (id: string) => `manifiestos_entrega/${id}`;
  // The id names the run and the kind of expense, as in manifiesto_mio_PEAJES, and has to agree
  // with manifiestoId in the fields: otro_PEAJES for the run mio is refused.
  const expense = (id: string) => `gastos_generales/manifiesto_${id}`;
  const close = { estado: 'FINALIZADO', gastosPagados: true, tarifaBase: 5, recaudoTotal: 7 };
  // The stored gastosPagados settles a run. sin_gastos is FINALIZADO without it and can be closed
  // again; cerrado has it, so its pay, its state and the mark itself are fixed. Repeating a
  // finished step is allowed as long as the amounts stay equal: 9 for the stored 9 passes, 900
  // does not.
  test.each<[boolean, string, string, Fields]>([
    [true, 'the close', run('mio'), close],
    [true, 'the close of a run whose expenses are missing', run('sin_gastos'), close],
    [false, 'a frozen rate', run('mio'), { ...close, porcentajeRecaudo: 50 }],
    [false, 'other orders', run('mio'), { pedidosIds: ['p'] }],
    [false, 'his pay after the close', run('cerrado'), { tarifaBase: 900 }],
    [false, 'opening it again', run('cerrado'), { estado: 'EN_CURSO' }],
    [false, 'taking back the booking', run('cerrado'), { gastosPagados: false }],
    [true, 'the same close again', run('cerrado'), { finalizedAt: 2, updatedAt: 2 }],
    [false, 'a fourth expense', expense('mio_ALMUERZO'), { manifiestoId: 'mio' }],
    [false, 'a second toll', expense('otro_PEAJES'), { manifiestoId: 'mio' }],
    [false, 'a toll after the close', expense('cerrado_PEAJES'), { manifiestoId: 'cerrado' }],
    [false, 'his booked pay', expense('cerrado_PAGO_ENTREGADOR'), { monto: 900 }],
    [true, 'the same pay again', expense('cerrado_PAGO_ENTREGADOR'), { monto: 9, createdAt: 2 }],
  ])('%s: %s', (allowed, _, path, fields) => {
    expect(writes('entregador', path, fields)).toBe(allowed);
  });
});

describe('The link that signing in writes', () => {
  // Agrees with Ana's stored profile in role and username, and with her account in the address.
  const entry = {
    userId: 'ana',
    roleId: 'vendedor',
    username: 'Ana',
    authEmail: account('ana').email,
    active: true,
  };
  // Ana has no active entry yet, so these writes cannot rest on a permission of her role; they are
  // judged by how they fit her profile and account. Sending activo: true passes for her because it
  // is so already, while for inactiva it would switch the profile on. The seller's attempt fits
  // tocaya in role and name, but his account is linked already.
  test.each<[boolean, string, string, string, Fields]>([
    [true, 'the own entry', 'ana', 'auth_users/ana', entry],
    [false, 'an entry with another role', 'ana', 'auth_users/ana', { ...entry, roleId: 'oficina' }],
    [
      false,
      "somebody else's profile",
      'eva',
      'auth_users/eva',
      { ...entry, authEmail: account('eva').email },
    ],
    [
      false,
      'a linked profile of the same name',
      'otra',
      'auth_users/otra',
      { ...entry, userId: 'vendedor' },
    ],
    [
      false,
      'a profile of the same name, by somebody who has one',
      'vendedor',
      'auth_users/vendedor',
      {
        ...entry,
        userId: 'tocaya',
        roleId: 'precios',
        username: 'VENDEDOR',
        authEmail: account('vendedor').email,
      },
    ],
    [
      true,
      'the own credentials',
      'ana',
      'usuarios_secretos/ana',
      { authUid: 'ana', authEmail: account('ana').email },
    ],
    [
      false,
      'a password beside them',
      'ana',
      'usuarios_secretos/ana',
      { authUid: 'ana', authEmail: account('ana').email, password: 'x' },
    ],
    [true, 'the profile, marked as active', 'ana', 'usuarios/ana', { activo: true, updatedAt: 1 }],
    [false, 'more of the profile', 'ana', 'usuarios/ana', { activo: true, roleId: 'oficina' }],
    [false, 'an inactive profile', 'inactiva', 'usuarios/inactiva', { activo: true }],
  ])('%s: %s', (allowed, _, who, path, fields) => {
    expect(writes(who, path, fields)).toBe(allowed);
  });
});

// Ana has a profile that fits her account, recien has nothing, and apagado has an entry that is
// off. Ana gets her own profile, the role named in it, and her credentials, which do not exist
// yet. The other two are refused here, apagado even for the role of the profile its entry points
// at.
test.each<[boolean, string, string]>([
  [true, 'ana', 'usuarios/ana'],
  [true, 'ana', 'usuarios_secretos/ana'],
  [true, 'ana', 'roles/vendedor'],
  [false, 'ana', 'usuarios/oficina'],
  [false, 'ana', 'usuarios_secretos/oficina'],
  [false, 'ana', 'pedidos/p'],
  [false, 'recien', 'usuarios/ana'],
  [false, 'recien', 'configuracion/remuneracionRules'],
  [false, 'recien', 'gastos_generales/manifiesto_cerrado_PAGO_ENTREGADOR'],
  [false, 'apagado', 'roles/vendedor'],
])('Without an active entry only what the login needs: %s, %s reads %s', (allowed, who, path) => {
  expect(reads(who, path)).toBe(allowed);
});

test('Reading needs a password and an active entry', () => {
  const anonymous = { ...account('vendedor'), anonymous: true };
  expect(accessCheck.readsWhole('pedidos', account('vendedor'), read)).toBe(true);
  expect(accessCheck.readsWhole('pedidos', account('recien'), read)).toBe(false);
  expect(accessCheck.readsWhole('pedidos', anonymous, read)).toBe(false);
  expect(accessCheck.readsWhole('pedidos', account('apagado'), read)).toBe(false);
  expect(accessCheck.readsWhole('coleccion_nueva', account('administrador'), read)).toBe(false);
  // Reading the credentials in bulk takes the right to reset passwords, while the own ones can be
  // read singly, as shown below.
  expect(accessCheck.readsWhole('usuarios_secretos', account('vendedor'), read)).toBe(false);
  expect(accessCheck.readsWhole('usuarios_secretos', account('claves'), read)).toBe(true);

  // The own entry stays readable when it is off, which is how an account can learn that it is
  // switched off.
  expect(reads('apagado', 'auth_users/apagado')).toBe(true);
  expect(reads('vendedor', 'usuarios_secretos/vendedor')).toBe(true);
  expect(reads('vendedor', 'usuarios_secretos/oficina')).toBe(false);
  // There is no such document, so unlike the credentials of oficina it belongs to nobody else.
  expect(reads('vendedor', 'usuarios_secretos/nadie')).toBe(true);
  const version = {
    action: 'read',
    path: 'appConfig/syncVersion',
    before: {},
    after: null,
  } as const;
  expect(accessCheck.allows({ ...version, caller: null, read })).toBe(true);
});

test('Photos of the client log are images of people who may comment, and stay as they are', () => {
  const photo = { path: 'clientes_comentarios_images/C-1/1_a.jpg', size: 10, read };
  // The three refusals below each change one thing in this upload: the content type, the action or
  // the person.
  const create = { ...photo, action: 'create', caller: account('administrador') } as const;
  expect(accessCheck.allowsFile({ ...create, contentType: 'image/jpeg' })).toBe(true);
  expect(accessCheck.allowsFile({ ...create, contentType: 'text/html' })).toBe(false);
  const change = { ...create, action: 'change', contentType: 'image/jpeg' } as const;
  expect(accessCheck.allowsFile(change)).toBe(false);
  expect(
    accessCheck.allowsFile({ ...create, caller: account('bodega'), contentType: 'image/jpeg' }),
  ).toBe(false);
});

test('Manual returns are written by those who open their report, and stay', () => {
  // devoluciones/d is not among the documents, so the first two writes are creates. The delete is
  // refused even to full access.
  expect(writes('administrador', 'devoluciones/d', { montoDevuelto: 70 })).toBe(true);
  expect(writes('entregador', 'devoluciones/d', { montoDevuelto: 70 })).toBe(false);
  expect(writes('administrador', 'devoluciones/d', null)).toBe(false);
});

// The auditor may delete entries, including one that is gone already, whereas changing or adding
// one as tried here is refused even to full access. On an order he may set novedadGestionada and
// its time, but not estado. Deleting from inventoryLogs is refused to full access too.
test.each<[string, string, Fields | null, boolean]>([
  ['auditor', 'auditoria_ediciones_factura/e', null, true],
  ['auditor', 'auditoria_ediciones_factura/borrada', null, true],
  ['auditor', 'historial_cambios_inventario/c', null, true],
  ['auditor', 'pedidos/p', { novedadGestionada: false, updatedAt: 1 }, true],
  ['auditor', 'pedidos/p', { estado: 'ANULADO' }, false],
  ['auditor', 'configuracion/estrategiaExclusiones', { byUser: {} }, true],
  ['bodega', 'auditoria_ediciones_factura/e', null, false],
  ['bodega', 'historial_cambios_inventario/c', null, false],
  ['vendedor', 'configuracion/estrategiaExclusiones', { byUser: {} }, false],
  ['administrador', 'auditoria_ediciones_factura/e', { pedidoId: 'otro' }, false],
  ['administrador', 'auditoria_ediciones_factura/nueva', { pedidoId: 'p' }, false],
  ['administrador', 'inventoryLogs/m', null, false],
])('The audit trail: %s writes %s as %j: %s', (who, path, fields, isAllowed) => {
  expect(writes(who, path, fields)).toBe(isAllowed);
});

// Buying and receiving are separate rights. comprador edits the invoice he created but does not
// touch stock; receptor sets stock, cost and prices, and logs it under his own id. Writing the own
// id into somebody else's invoice does not help, since the stored creator counts. anulador can
// take back the receipt but not change the total.
test.each<[string, string, Fields | null, boolean]>([
  ['comprador', 'facturas_compra/propia', { total: 10 }, true],
  ['comprador', 'facturas_compra/ajena', { total: 10 }, false],
  ['comprador', 'facturas_compra/ajena', { creadoPorId: 'comprador' }, false],
  ['comprador', 'productos/A', { stock_disponible: 15 }, false],
  ['receptor', 'productos/A', { stock_disponible: 15, costo: 11, precios: {} }, true],
  ['receptor', 'productos/A', { nombre: 'Otro' }, false],
  ['receptor', 'inventoryLogs/m', { usuarioId: 'receptor' }, true],
  ['receptor', 'inventoryLogs/m', { usuarioId: 'ana' }, false],
  ['receptor', 'pedidos/p', { costoAjustesNegativos: 950 }, true],
  ['receptor', 'pedidos/p', { total: 1 }, false],
  ['receptor', 'facturas_compra/ajena', null, false],
  ['anulador', 'facturas_compra/ajena', { mercanciaRecibida: false, costeoPendiente: true }, true],
  ['anulador', 'facturas_compra/ajena', { total: 10 }, false],
  ['administrador', 'pagos_proveedores/x', { monto: 1 }, false],
])('Purchases: %s writes %s as %j: %s', (who, path, fields, isAllowed) => {
  expect(writes(who, path, fields)).toBe(isAllowed);
});

// The part a person has in the document often decides. ayudante is responsible for conteo and may
// move its state, but not name himself approver; on ajena, where he is not, he may still write
// comments and history. campanas creates opportunities that come from a campaign and cannot
// relabel a manual one. supervisor files audits in his own name, and deleting one takes the
// reportes:ver of gerente.
test.each<[string, string, Fields | null, boolean]>([
  ['campanas', 'crm_oportunidades/nueva', { origen: 'CAMPAIGN' }, true],
  ['campanas', 'crm_oportunidades/nueva', { origen: 'MANUAL' }, false],
  ['campanas', 'crm_oportunidades/manual', { origen: 'CAMPAIGN' }, false],
  ['campanas', 'crm_actividades/llamada', { completada: true, resultado: 'Hecho' }, true],
  ['campanas', 'crm_actividades/llamada', { titulo: 'Otra' }, false],
  ['ayudante', 'crm_tareas/conteo', { estado: 'EN_REVISION' }, true],
  ['ayudante', 'crm_tareas/conteo', { aprobadorIds: ['ayudante'] }, false],
  ['ayudante', 'crm_tareas/ajena', { estado: 'COMPLETADA' }, false],
  ['ayudante', 'crm_tareas/ajena', { comentarios: [], historial: [] }, true],
  ['ayudante', 'crm_notificaciones/propia', { read: true }, true],
  ['ayudante', 'crm_notificaciones/ajena', { read: true }, false],
  ['ayudante', 'crm_notificaciones/ajena', null, false],
  ['supervisor', 'registros_auditorias/nueva', { supervisorId: 'supervisor' }, true],
  ['supervisor', 'registros_auditorias/ajena', { supervisorId: 'supervisor' }, false],
  ['supervisor', 'registros_auditorias/ajena', null, false],
  ['gerente', 'registros_auditorias/ajena', null, true],
  ['auditor', 'desempeno_logs/nueva', { adminId: 'ana' }, false],
  ['administrador', 'desempeno_logs/nota', null, false],
])('CRM and supervision: %s writes %s as %j: %s', (who, path, fields, isAllowed) => {
  expect(writes(who, path, fields)).toBe(isAllowed);
});

// With ajustes:ver added, mesa reads other people's tickets, internal notes and the team's
// notices, but not a notice addressed to reportero. The ticket nuevo does not exist, and asking
// for it is allowed.
test.each<[string, string, boolean]>([
  ['reportero', 'soporte_tickets/suyo', true],
  ['reportero', 'soporte_tickets/ajeno', false],
  ['reportero', 'soporte_tickets/nuevo', true],
  ['reportero', 'soporte_tickets/suyo/mensajes/respuesta', true],
  ['reportero', 'soporte_tickets/suyo/mensajes/alta', true],
  ['reportero', 'soporte_tickets/suyo/mensajes/nota', false],
  ['reportero', 'soporte_notificaciones/suya', true],
  ['reportero', 'soporte_notificaciones/equipo', false],
  ['reportero', 'soporte_incidencias/i', true],
  ['mesa', 'soporte_tickets/ajeno', true],
  ['mesa', 'soporte_tickets/suyo/mensajes/nota', true],
  ['mesa', 'soporte_notificaciones/equipo', true],
  ['mesa', 'soporte_notificaciones/suya', false],
  ['vendedor', 'soporte_incidencias/i', false],
  ['ayudante', 'crm_notificaciones/propia', true],
  ['ayudante', 'crm_notificaciones/ajena', false],
])('%s reads %s: %s', (who, path, isAllowed) => {
  expect(reads(who, path)).toBe(isAllowed);
});

// Writing follows the same lines as reading: a recipient marks his notice as read, and the desk
// does so for the team's. Of the two, mesa alone may switch an incident off, though both can read
// it.
test.each<[string, string, Fields, boolean]>([
  ['reportero', 'soporte_tickets/suyo', { lastCommentAt: 1 }, true],
  ['reportero', 'soporte_tickets/ajeno', { lastCommentAt: 1 }, false],
  ['reportero', 'soporte_notificaciones/suya', { isRead: true }, true],
  ['mesa', 'soporte_notificaciones/suya', { isRead: true }, false],
  ['mesa', 'soporte_notificaciones/equipo', { isRead: true }, true],
  ['mesa', 'soporte_incidencias/i', { active: false }, true],
  ['reportero', 'soporte_incidencias/i', { active: false }, false],
])('Support: %s writes %s as %j: %s', (who, path, fields, isAllowed) => {
  expect(writes(who, path, fields)).toBe(isAllowed);
});

const visitReport = { origen: 'VISITA_MERCADERISTA', usuarioId: 'visitante' };

// interruptor may change activo and nothing else tried here: neither the benefit nor a delete
// passes. Finishing visits likewise opens ultimo_visita on the client but not cupo, and a comment
// just when it carries the visit's origin and the writer's own id.
test.each<[string, string, Fields | null, boolean]>([
  ['consulta', 'ofertas/nuevo', { nombre: 'Otro' }, false],
  ['consulta', 'ofertas/plan', { activo: false }, false],
  ['interruptor', 'ofertas/plan', { activo: false }, true],
  ['interruptor', 'ofertas/plan', { beneficio: { descuento_agresivo: 90 } }, false],
  ['interruptor', 'ofertas/plan', null, false],
  ['visitante', 'clientes/tienda', { ultimo_visita: '2026-06-10' }, true],
  ['visitante', 'clientes/tienda', { cupo: 2 }, false],
  ['visitante', 'clientes_comentarios/nuevo', visitReport, true],
  ['visitante', 'clientes_comentarios/nuevo', { ...visitReport, usuarioId: 'ana' }, false],
  ['visitante', 'clientes_comentarios/nuevo', { ...visitReport, origen: 'OFICINA' }, false],
])('Plans and visit reports: %s writes %s as %j: %s', (who, path, fields, isAllowed) => {
  expect(writes(who, path, fields)).toBe(isAllowed);
});
