import type { AccessRow } from './check/accessRow';

/** Orders are created, edited and deleted by callables; only remarks are written directly. */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'pedidos',
    read: 'signedIn',
    change: [
      {
        keys: ['pedidos:editar'],
        fields: ['notas', 'comentario', 'observaciones', 'updatedAt'],
      },
    ],
  },
];
