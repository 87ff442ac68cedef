import type { CrmOportunidad } from '@/core/records/crmRecords';
import { PIPELINE_STAGES, type PipelineStage } from '@/supervision/crm/pipelineStages';

export interface PipelineColumn {
  stage: PipelineStage;
  opportunities: CrmOportunidad[];
  /** Pesos. */
  total: number;
}

/** An open stage's column holds only open opportunities; the won and the lost take any status. */
export function groupByStage(all: CrmOportunidad[]): PipelineColumn[] {
  return PIPELINE_STAGES.map((stage) => {
    const opportunities = all.filter(
      ({ etapa, status }) =>
        etapa === stage.id && (stage.status !== 'ABIERTA' || status === 'ABIERTA'),
    );
    return {
      stage,
      opportunities,
      total: opportunities.reduce((sum, { valor }) => sum + valor, 0),
    };
  });
}
