/*
 * Gives `visitas:finalizar` the narrow writes around a closed visit: two fields of the client, a
 * comment signed by its writer, and images.
 */
import type { AccessRow, FolderRow } from './check/accessRow';

// What closing a visit writes besides the visit and its activity.
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'clientes',
    change: [{ keys: ['visitas:finalizar'], fields: ['ultimo_visita', 'updatedAt'] }],
  },
  {
    collection: 'clientes_comentarios',
    create: [
      {
        keys: ['visitas:finalizar'],
        when: [{ field: 'origen', isOneOf: ['VISITA_MERCADERISTA'] }, { isOwn: 'usuarioId' }],
      },
    ],
  },
];

/**
 * Only `create` is granted, so this row doesn't let a stored image be replaced.
 */
export const folderRows: readonly FolderRow[] = [
  { folder: 'visitas/', create: ['visitas:finalizar'], contentType: 'image/' },
];
