import type { AccessRow } from './check/accessRow';

const keys = ['costos:ver', 'utilidad:ver', 'rentabilidad:ver'] as const;

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'transacciones_billetera',
    read: 'signedIn',
    create: [{ keys }],
    change: [{ keys, fields: ['wallet'] }],
  },
];
