import type { AccessRow } from './check/accessRow';

const KEPT_BY_THE_SERVER = [
  'cuentas_contables',
  'periodos_contables',
  'comprobantes_contables',
  'incidencias_contables',
];

/** The books are written by callables and triggers; a client only says from which account the company pays. */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'empresas',
    read: 'signedIn',
    change: [
      {
        keys: ['contabilidad:configurar_automatizacion', 'contabilidad:configurar'],
        fields: ['automatizacionContable', 'updatedAt'],
      },
    ],
  },
  ...KEPT_BY_THE_SERVER.map(
    (name): AccessRow => ({ collection: `empresas/*/${name}`, read: 'signedIn' }),
  ),
];
