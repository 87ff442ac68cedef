import type { AccessRow } from './check/accessRow';

const fields = ['estado', 'reviewedAt', 'reviewedBy', 'updatedAt'];

/** The authorizations, the attachments' bytes and the ids of deleted mails have no row: only the callables reach them. */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'facturas_electronicas_inbox',
    read: 'signedIn',
    change: [
      { keys: ['buzon:descartar'], fields, when: [{ field: 'estado', isOneOf: ['DESCARTADA'] }] },
      {
        keys: ['buzon:revisar'],
        fields,
        when: [{ field: 'estado', isOneOf: ['PENDIENTE', 'REVISADA'] }],
      },
    ],
  },
];
