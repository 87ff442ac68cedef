import { type AccessRow, writing } from './check/accessRow';

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'devoluciones',
    read: 'signedIn',
    // Whoever may open the report of delivery incidents.
    ...writing({ keys: ['pedidos:ver', 'auditoria:ver', 'auditoria:ver_logs'] }),
  },
];
