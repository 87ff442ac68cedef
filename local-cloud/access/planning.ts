/*
 * Grants direct writes to the monthly budgets and to older scheduled payments.
 */
import { type AccessRow, writing } from './check/accessRow';

/** Instalments are written by the callables alone. */
const OLDER_RECORD = [{ idDoesNotMatch: 'cuota-.*' }];

/**
 * A payment with the id cuota-3 is outside both grants, whatever expense key somebody holds.
 */
export const accessRows: readonly AccessRow[] = [
  {
    collection: 'configuracion',
    ids: ['presupuestos_mensuales'],
    read: 'signedIn',
    ...writing({ keys: ['gastos:gestionar_presupuesto'] }),
  },
  {
    collection: 'pagos_programados',
    change: [{ keys: ['gastos:editar'], when: OLDER_RECORD }],
    delete: [{ keys: ['gastos:eliminar'], when: OLDER_RECORD }],
  },
];
