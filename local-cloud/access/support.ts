import { SUPPORT_MAX_FILE_BYTES } from '@/settings/support/supportVocabulary';
import { type AccessRow, type FolderRow, writing } from './check/accessRow';

/** One key opens the help screen and the desk alike: internal notes are kept off the first by its query alone. */
const read = ['soporte:ver'] as const;
const inOwnName = { keys: read, when: [{ isOwn: 'createdById' }] };

export const accessRows: AccessRow[] = [
  {
    collection: 'soporte_tickets',
    read,
    create: [{ keys: read, when: [{ isOwn: 'reporterId' }] }],
    change: [
      { keys: read, fields: ['updatedAt', 'lastCommentAt', 'knownIssueId'] },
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
  { collection: 'soporte_tickets/*/mensajes', read, create: [inOwnName] },
  {
    collection: 'soporte_notificaciones',
    read,
    create: [inOwnName],
    change: [{ keys: read, fields: ['isRead', 'readAt'] }],
  },
  { collection: 'soporte_incidencias', read, ...writing({ keys: read }) },
];

export const folderRows: FolderRow[] = [
  { folder: 'support/', create: read, change: read, maxBytes: SUPPORT_MAX_FILE_BYTES },
];
