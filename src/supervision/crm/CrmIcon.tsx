import { crmIcons } from '@/supervision/crm/crmIcons';

export interface CrmIconProps {
  /** A name outside the icon set draws nothing. */
  name?: string;
  /** Pixels; 20 when not given. */
  size?: number;
  color?: string;
}

const DRAWINGS = new Map(Object.entries(crmIcons));

export function CrmIcon({ name = '', size, color }: CrmIconProps) {
  'use memo';
  return DRAWINGS.get(name)?.(size, color) ?? null;
}
