import type { AccessRow } from './check/accessRow';

/** Only the server writes what it keeps of the electronic-invoicing provider. */
export const accessRows: readonly AccessRow[] = [
  { collection: 'integraciones_alegra', read: 'signedIn' },
  { collection: 'facturas_venta_electronicas', read: 'signedIn' },
];
