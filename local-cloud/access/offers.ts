/*
 * Gives each action on offers its own key, and lets those who create or edit them upload images.
 */
import type { AccessRow, FolderRow } from './check/accessRow';

/**
 * The switch key covers `activo` alone, besides the time stamp.
 */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'ofertas',
    read: 'signedIn',
    create: [{ keys: ['ofertas:crear'] }],
    change: [
      { keys: ['ofertas:editar'] },
      { keys: ['ofertas:activar_desactivar'], fields: ['activo', 'updatedAt'] },
    ],
    delete: [{ keys: ['ofertas:eliminar'] }],
  },
];

// Any content type: a picked file may have none.
export const folderRows: readonly FolderRow[] = [
  { folder: 'ofertas_img/', create: ['ofertas:crear', 'ofertas:editar'] },
];
