import {
  Check,
  CircleDollarSign,
  ClipboardList,
  History,
  type LucideIcon,
  Megaphone,
  User,
  X,
} from 'lucide-react';

const ICONS = {
  cash: CircleDollarSign,
  orders: ClipboardList,
  driver: User,
  delivered: Check,
  resend: History,
  cancelled: X,
  news: Megaphone,
} satisfies Record<string, LucideIcon>;

export interface DeliveryMetricIconProps {
  type: keyof typeof ICONS;
  /** Pixels. */
  size?: number;
}

/** Stands beside a figure of a delivery run. */
export function DeliveryMetricIcon({ type, size = 20 }: DeliveryMetricIconProps) {
  const Icon = ICONS[type];
  return <Icon size={size} strokeWidth={1.9} aria-hidden="true" />;
}
