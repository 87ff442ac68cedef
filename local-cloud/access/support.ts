import { SUPPORT_MAX_FILE_BYTES } from '@/settings/support/supportVocabulary';
import {
  type AccessRow,
  type Condition,
  type FolderRow,
  type Grant,
  writing,
} from './check/accessRow';

/** Raises tickets in the help screen and follows the own ones. */
const keys = ['soporte:ver'] as const;
const reporter = (ownField: string): Grant => ({ keys, when: [{ isOwn: ownField }] });
/** The desk, with its internal notes, stands in the settings. */
const desk: Grant = { keys, together: ['ajustes:ver'] };
const toTheTeam: Condition = { field: 'audience', isOneOf: ['SUPPORT_TEAM'] };

export const accessRows: AccessRow[] = [
  {
    collection: 'soporte_tickets',
    read: [desk, reporter('reporterId')],
    create: [reporter('reporterId')],
    change: [
      { ...reporter('reporterId'), fields: ['updatedAt', 'lastCommentAt'] },
      { ...desk, fields: ['updatedAt', 'lastCommentAt', 'knownIssueId'] },
      { keys: ['soporte:gestionar'], fields: ['priority'] },
      {
        keys: ['soporte:gestionar'],
        fields: ['status'],
        when: [{ field: 'status', doesNotBecome: 'RESUELTO' }],
      },
      { keys: ['soporte:asignar'], fields: ['assignedToId', 'assignedToName'] },
      {
        keys: ['soporte:resolver'],
        fields: ['assignedToId'],
        when: [{ becomesOwn: 'assignedToId' }],
      },
      {
        keys: ['soporte:resolver'],
        fields: ['status'],
        when: [{ field: 'status', isOneOf: ['RESUELTO'] }],
      },
      {
        keys: ['soporte:resolver'],
        fields: [
          'assignedToName',
          'resolutionNote',
          'resolvedAt',
          'resolvedById',
          'resolvedByName',
        ],
      },
      {
        keys: ['soporte:gestionar', 'soporte:asignar', 'soporte:resolver'],
        fields: ['lastActionById', 'lastActionByName'],
      },
    ],
  },
  {
    collection: 'soporte_tickets/*/mensajes',
    read: [desk, { keys, when: [{ field: 'isInternal', wasNot: true }] }, reporter('createdById')],
    create: [reporter('createdById')],
  },
  {
    collection: 'soporte_notificaciones',
    read: [reporter('recipientUserId'), reporter('createdById'), { ...desk, when: [toTheTeam] }],
    create: [reporter('createdById')],
    change: [
      { ...reporter('recipientUserId'), fields: ['isRead', 'readAt'] },
      { ...desk, fields: ['isRead', 'readAt'], when: [toTheTeam] },
    ],
  },
  { collection: 'soporte_incidencias', read: [{ keys }], ...writing(desk) },
];

export const folderRows: FolderRow[] = [
  { folder: 'support/', create: keys, change: keys, maxBytes: SUPPORT_MAX_FILE_BYTES },
];
