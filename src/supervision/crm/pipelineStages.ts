/*
 * Defines the stages of the sales pipeline and what follows from each. The board takes its columns
 * and their order from the stage list, while a move takes its status and probability from here
 * through `stageFields`, so that the three fields change together. A move to GANADO, for example,
 * gives status GANADA and probability 100.
 */
import type { OpportunityStage, OpportunityStatus } from '@/core/records/crmRecords';

export interface PipelineStage {
  id: OpportunityStage;
  label: string;
  color: string;
  /**
   * Status that a move to the stage sets; `groupByStage` also reads it to decide which records a
   * column takes.
   */
  status: OpportunityStatus;
}

/** In board order. */
export const PIPELINE_STAGES: readonly PipelineStage[] = [
  { id: 'LEAD', label: 'Lead', color: '#94A3B8', status: 'ABIERTA' },
  { id: 'CONTACTADO', label: 'Contactado', color: '#60A5FA', status: 'ABIERTA' },
  { id: 'CALIFICADO', label: 'Calificado', color: '#34D399', status: 'ABIERTA' },
  { id: 'PROPUESTA', label: 'Propuesta', color: '#FBBF24', status: 'ABIERTA' },
  { id: 'NEGOCIACION', label: 'Negociación', color: '#FB923C', status: 'ABIERTA' },
  { id: 'GANADO', label: 'Ganado', color: '#10B981', status: 'GANADA' },
  { id: 'PERDIDO', label: 'Perdido', color: '#EF4444', status: 'PERDIDA' },
];

/** Percent that a move to the stage stores. */
export const STAGE_PROBABILITY: Readonly<Record<OpportunityStage, number>> = {
  LEAD: 10,
  CONTACTADO: 20,
  CALIFICADO: 40,
  PROPUESTA: 60,
  NEGOCIACION: 80,
  GANADO: 100,
  PERDIDO: 0,
};

export const OPPORTUNITY_STATUSES: readonly { id: OpportunityStatus; label: string }[] = [
  { id: 'ABIERTA', label: 'Abierta' },
  { id: 'GANADA', label: 'Ganada' },
  { id: 'PERDIDA', label: 'Perdida' },
];

/** Undefined for a stage that another writer made up. */
export const findStage = (etapa: unknown) => PIPELINE_STAGES.find(({ id }) => id === etapa);

/**
 * A stage that isn't in the list counts as open.
 */
export function statusForStage(etapa: OpportunityStage): OpportunityStatus {
  return findStage(etapa)?.status ?? 'ABIERTA';
}

/** What a move to the stage changes. */
export const stageFields = (etapa: OpportunityStage) => ({
  etapa,
  probabilidad: STAGE_PROBABILITY[etapa],
  status: statusForStage(etapa),
});
