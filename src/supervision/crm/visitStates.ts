import type { CrmActividad, VisitState } from '@/supervision/crm/crmRecords';

/** In the order in which lists show them. */
export const VISIT_STATES: readonly VisitState[] = [
  'Programada',
  'Pendiente',
  'En Proceso',
  'Finalizada',
  'Cancelada',
];

export const findVisitState = (text: unknown) => VISIT_STATES.find((state) => state === text);

/** A merchandiser who ends the visit sets `completada` alone, so that flag decides. */
export function visitStateOf(
  activity: Pick<CrmActividad, 'completada' | 'estado_visita'>,
): VisitState {
  return activity.completada
    ? 'Finalizada'
    : (findVisitState(activity.estado_visita) ?? 'Pendiente');
}
