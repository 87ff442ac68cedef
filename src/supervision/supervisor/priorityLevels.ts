import type { PriorityLevel } from '@/core/records/auditRecord';

/** From the lowest to the highest; used for an audit's criticality and an intervention's priority. */
export const PRIORITY_LEVELS: readonly { value: PriorityLevel; label: string; tone: string }[] = [
  { value: 'BAJA', label: 'Baja', tone: '#64748b' },
  { value: 'MEDIA', label: 'Media', tone: '#2563eb' },
  { value: 'ALTA', label: 'Alta', tone: '#f59e0b' },
  { value: 'CRITICA', label: 'Crítica', tone: '#ef4444' },
];

export const priorityColor = (value: string | undefined): string =>
  PRIORITY_LEVELS.find((level) => level.value === value)?.tone ?? '#2563eb';
