import { type AccessRow, type FolderRow, writing } from './check/accessRow';

export const AUDIT_KEYS = ['clientes:ver', 'visitas:ver'] as const;

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'registros_auditorias',
    ...writing({ keys: AUDIT_KEYS, when: [{ isOwn: 'supervisorId' }] }),
  },
  {
    collection: 'clientes',
    change: [{ keys: AUDIT_KEYS, fields: ['last_audit_score', 'last_audit_date', 'updatedAt'] }],
  },
];

export const folderRows: readonly FolderRow[] = [
  { folder: 'auditorias_pdv_images/', create: AUDIT_KEYS, contentType: 'image/' },
];
