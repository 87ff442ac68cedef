/*
 * Describes as data who may read, create, change and delete CRM records: a row names a collection,
 * and its grants join permission keys with the fields they cover and the conditions they need.
 * Several grants for one operation are alternatives, so a wide one for the edit key stands beside
 * narrower ones for people with a lesser key. The conditions and the field list declared first are
 * shared by those narrower grants.
 */
import type { AccessRow, Condition } from './check/accessRow';

/**
 * Stands in both the create and the change grant of `crm:campanas_gestionar`. The change grant
 * also excepts `origen`, so that key alone can't be used to rewrite the very field on which it
 * depends.
 */
const OF_CAMPAIGN: Condition = { field: 'origen', isOneOf: ['CAMPAIGN'] };
/**
 * Keeps the activity keys to one type of visit. The wide change grant excepts `tipo`, and the
 * finishing grant leaves it out of its field list, so neither can turn one type of visit into
 * another.
 */
const OF_MERCHANDISER: Condition = { field: 'tipo', isOneOf: ['Mercaderista'] };
/** Lets whoever created a record send that save again after a lost answer. */
const OWN_CREATION: Condition = { isOwn: 'createdById' };

/** What a change of a task's state writes, besides its history. */
const TASK_STATE = ['estado', 'progreso', 'completedAt', 'lastActionById', 'lastActionByNombre'];

/**
 * For tasks, `tareas:ver` appears twice: whoever sees a task may write its comments and history,
 * but its state, checklist and evidence only when listed in `responsableIds`. Notifications go by
 * ownership: recipient and author may both read and delete one, while only the recipient marks it
 * as read.
 */
export const accessRows: readonly AccessRow[] = [
  { collection: 'crm_cotizaciones', read: 'signedIn' },
  { collection: 'logros', read: 'signedIn' },
  {
    collection: 'crm_oportunidades',
    read: 'signedIn',
    create: [
      { keys: ['crm:oportunidades_crear'] },
      { keys: ['crm:campanas_gestionar'], when: [OF_CAMPAIGN] },
    ],
    change: [
      { keys: ['crm:oportunidades_editar'] },
      { keys: ['crm:oportunidades_crear'], when: [OWN_CREATION] },
      { keys: ['crm:campanas_gestionar'], except: ['origen'], when: [OF_CAMPAIGN] },
    ],
    delete: [{ keys: ['crm:oportunidades_eliminar'] }],
  },
  {
    collection: 'crm_actividades',
    read: 'signedIn',
    create: [{ keys: ['crm:actividades_crear'] }],
    change: [
      { keys: ['crm:actividades_editar'] },
      { keys: ['crm:actividades_crear'], when: [OWN_CREATION] },
      {
        keys: ['crm:actividades_finalizar'],
        fields: ['completada', 'resultado', 'estado_visita', 'updatedAt'],
      },
    ],
    delete: [{ keys: ['crm:actividades_eliminar'] }],
  },
  {
    // A visit activity is saved and completed together with the merchandiser's visit.
    collection: 'clientes_visitas',
    create: [
      { keys: ['crm:actividades_crear', 'crm:actividades_editar'], when: [OF_MERCHANDISER] },
    ],
    change: [
      {
        keys: ['crm:actividades_crear', 'crm:actividades_editar'],
        except: ['tipo'],
        when: [OF_MERCHANDISER],
      },
      {
        keys: ['crm:actividades_finalizar'],
        fields: ['estado', 'updatedAt'],
        when: [OF_MERCHANDISER],
      },
    ],
  },
  {
    collection: 'crm_tareas',
    read: 'signedIn',
    create: [{ keys: ['tareas:crear'] }],
    change: [
      { keys: ['tareas:editar'] },
      { keys: ['tareas:crear'], when: [OWN_CREATION] },
      { keys: ['tareas:crear'], fields: ['nextOccurrenceId', 'updatedAt'] },
      { keys: ['tareas:ver'], fields: ['comentarios', 'historial', 'updatedAt'] },
      {
        keys: ['tareas:ver'],
        fields: [...TASK_STATE, 'checklist', 'evidencia'],
        when: [{ isAmong: 'responsableIds' }],
      },
      { keys: ['tareas:aprobar'], fields: TASK_STATE },
    ],
    delete: [{ keys: ['tareas:eliminar'] }],
  },
  {
    collection: 'crm_notificaciones',
    read: [{ when: [{ isOwn: 'userId' }] }, { when: [{ isOwn: 'autorId' }] }],
    create: [
      { keys: ['tareas:ver', 'crm:oportunidades_crear', 'crm:actividades_crear'] },
      { when: [{ isOwn: 'userId' }] },
    ],
    change: [{ fields: ['read'], when: [{ isOwn: 'userId' }] }],
    delete: [{ when: [{ isOwn: 'userId' }] }, { when: [{ isOwn: 'autorId' }] }],
  },
];
