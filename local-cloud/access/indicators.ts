/*
 * Grants access to indicators: definitions need the configuration key, while manual figures accept
 * one of three keys and get no deletion here.
 */
import { type AccessRow, writing } from './check/accessRow';

export const accessRows: readonly AccessRow[] = [
  {
    collection: 'sys_kpi_definitions',
    read: 'signedIn',
    ...writing({ keys: ['kpi:editar_config'] }),
    delete: [{ keys: ['kpi:editar_config'] }],
  },
  {
    collection: 'kpi_manual_registros',
    read: 'signedIn',
    ...writing({ keys: ['kpi:ver_config', 'kpi:editar_config', 'kpi:ver_global'] }),
  },
];
