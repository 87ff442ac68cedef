import type { VisitState } from '@/core/records/crmRecords';

/** In the order in which lists show them. */
export const VISIT_STATES: readonly VisitState[] = [
  'Programada',
  'Pendiente',
  'En Proceso',
  'Finalizada',
  'Cancelada',
];

/** A merchandiser who ends the visit sets `completada` alone, so that flag decides. */
export function visitStateOf(activity: { completada: boolean; estado_visita?: string }): string {
  return activity.completada ? 'Finalizada' : activity.estado_visita || 'Pendiente';
}
