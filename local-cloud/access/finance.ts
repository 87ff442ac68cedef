/*
 * Opens purchase invoices and payments for reading; nothing here grants a write.
 */
import type { AccessRow } from './check/accessRow';

export const accessRows: readonly AccessRow[] = [
  { collection: 'facturas_compra', read: 'signedIn' },
  { collection: 'pagos_programados', read: 'signedIn' },
  { collection: 'pagos_proveedores', read: 'signedIn' },
];
