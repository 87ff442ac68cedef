/*
 * Ties the deletion of audit records and daily figures to the keys that open their reports, and
 * lets performance notes be written under the writer's own `adminId`.
 */
import { type AccessRow, type Grant, writing } from './check/accessRow';
import { AUDIT_KEYS } from './supervision';

// Who may open a report may delete what it shows.
const readerOfSupervisorLog: Grant = { keys: AUDIT_KEYS, together: ['reportes:ver'] };
/**
 * `together` comes on top of `keys`: `kpi:ver_global` without `reportes:ver` isn't enough.
 */
const readerOfDailyReports: Grant = {
  keys: ['reportes:ventas', 'kpi:ver_global', 'ventas:ver', 'liquidaciones:ver'],
  together: ['reportes:ver'],
};

/**
 * Daily summaries take either reader.
 */
export const accessRows: readonly AccessRow[] = [
  { collection: 'registros_auditorias', delete: [readerOfSupervisorLog] },
  { collection: 'resumenes_diarios', delete: [readerOfSupervisorLog, readerOfDailyReports] },
  { collection: 'kpi_ruta_diaria', delete: [readerOfDailyReports] },
  {
    collection: 'desempeno_logs',
    read: 'signedIn',
    ...writing({
      keys: ['auditoria:ver', 'auditoria:ver_logs', 'kpi:ver_global'],
      when: [{ isOwn: 'adminId' }],
    }),
  },
];
