import { useEffect, useState } from 'react';
import { subscribeDailySummaries, subscribeSupervisorAudits } from '@/core/live/fieldReportLists';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import type { RegistroAuditoria } from '@/supervision/supervisor/auditRecord';

/** Two whole collections, live while the report on screen needs them. */
export function useFieldReports(view: string) {
  const [summaries, setSummaries] = useState<ResumenDiario[]>([]);
  const [audits, setAudits] = useState<RegistroAuditoria[]>([]);
  const needsAudits = view === 'DESARROLLO_GESTION';
  const needsSummaries = needsAudits || view === 'REPORTES_DIARIOS';

  useEffect(() => {
    if (!needsSummaries) return;
    return subscribeDailySummaries(setSummaries, (error) =>
      console.error('[ResumenesDiarios] Error cargando:', error),
    );
  }, [needsSummaries]);
  useEffect(() => {
    if (!needsAudits) return;
    return subscribeSupervisorAudits(setAudits, (error) =>
      console.error('[DesarrolloGestion] Error cargando auditorías:', error),
    );
  }, [needsAudits]);

  return { summaries, audits };
}
