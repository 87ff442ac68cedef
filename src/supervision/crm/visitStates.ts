import type { CrmActividad, VisitState } from '@/core/records/crmRecords';

/** In the order in which lists show them. */
export const VISIT_STATES: readonly VisitState[] = [
  'Programada',
  'Pendiente',
  'En Proceso',
  'Finalizada',
  'Cancelada',
];

/** Still to be done: a cancelled visit isn't. */
export const isActivityPending = ({ completada, tipo, estado_visita }: CrmActividad): boolean =>
  !completada && !(tipo === 'VISITA' && estado_visita === 'Cancelada');

/** A merchandiser who ends the visit sets `completada` alone, so that flag decides. */
export function visitStateOf(activity: { completada: boolean; estado_visita?: string }): string {
  return activity.completada ? 'Finalizada' : activity.estado_visita || 'Pendiente';
}
