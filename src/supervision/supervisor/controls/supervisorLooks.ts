/*
 * Pairs each look key with the icon and colour that headers and board buttons share.
 */
import {
  ChartColumn,
  ChartNoAxesColumn,
  ClipboardCheck,
  Clock,
  type LucideIcon,
  Megaphone,
  Tag,
  UserPlus,
} from 'lucide-react';

export interface SupervisorLook {
  Icon: LucideIcon;
  color: string;
}

/**
 * satisfies checks each entry yet keeps the literal keys, so keyof typeof gives the exact look
 * names instead of string.
 */
export const SUPERVISOR_LOOKS = {
  GESTION: { Icon: ChartColumn, color: '#2563eb' },
  PDV: { Icon: ClipboardCheck, color: '#7c3aed' },
  COACHING: { Icon: UserPlus, color: '#0891b2' },
  STATUS: { Icon: ChartNoAxesColumn, color: '#2563eb' },
  CLOCK: { Icon: Clock, color: '#0891b2' },
  CRM: { Icon: Megaphone, color: '#2563eb' },
  OFERTAS: { Icon: Tag, color: '#ec4899' },
} satisfies Record<string, SupervisorLook>;
