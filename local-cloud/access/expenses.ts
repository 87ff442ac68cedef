import type { AccessRow, FolderRow } from './check/accessRow';

/** Expenses are recorded and edited by a callable; those of a manifest's close have their row with dispatch. */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'gastos_generales',
    read: 'signedIn',
    change: [{ keys: ['gastos:cambiar_billetera'], fields: ['wallet'] }],
    delete: [{ keys: ['gastos:eliminar'] }],
  },
];

export const folderRows: readonly FolderRow[] = [
  { folder: 'gastos_comprobantes/', create: ['gastos:crear'], contentType: 'image/' },
];
