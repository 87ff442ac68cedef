import type { CrmActivityType } from '@/core/records/crmRecords';
import type { CrmIconName } from '@/supervision/crm/crmIcons';

export interface ActivityTypeOption {
  id: CrmActivityType;
  label: string;
  formIcon: CrmIconName;
  listIcon: CrmIconName;
  color: string;
}

export const ACTIVITY_TYPES: readonly ActivityTypeOption[] = [
  { id: 'LLAMADA', label: 'Llamada', formIcon: 'phone', listIcon: 'phone', color: '#10B981' },
  { id: 'EMAIL', label: 'Email', formIcon: 'mail', listIcon: 'mail', color: '#3B82F6' },
  { id: 'REUNION', label: 'Reunión', formIcon: 'calendar', listIcon: 'calendar', color: '#F59E0B' },
  {
    id: 'WHATSAPP',
    label: 'WhatsApp',
    formIcon: 'chat',
    listIcon: 'messageSquare',
    color: '#22C55E',
  },
  { id: 'VISITA', label: 'Visita', formIcon: 'users', listIcon: 'users', color: '#8B5CF6' },
  { id: 'NOTA', label: 'Nota', formIcon: 'clipboard', listIcon: 'fileText', color: '#64748B' },
];

export const findActivityType = (tipo: string) => ACTIVITY_TYPES.find(({ id }) => id === tipo);
