import {
  Briefcase,
  Car,
  Check,
  DollarSign,
  Eye,
  Fuel,
  History,
  type LucideIcon,
  MapPin,
  PencilLine,
  Plus,
  Route,
  Settings,
  ShipWheel,
  Trash2,
  TriangleAlert,
  Truck,
  X,
} from 'lucide-react';

interface IconLook {
  Icon: LucideIcon;
  /** Pixels; 16 when not given. */
  size?: number;
  /** The text's own colour when not given. */
  color?: string;
}

const ICONS = {
  check: { Icon: Check, size: 18, color: 'var(--success)' },
  trash: { Icon: Trash2, size: 18, color: 'var(--danger)' },
  pencil: { Icon: PencilLine },
  gear: { Icon: Settings },
  mapPin: { Icon: MapPin },
  briefcase: { Icon: Briefcase },
  route: { Icon: Route },
  car: { Icon: Car },
  fuelPump: { Icon: Fuel },
  dollar: { Icon: DollarSign },
  plus: { Icon: Plus },
  close: { Icon: X },
  truck: { Icon: Truck },
  history: { Icon: History },
  alert: { Icon: TriangleAlert },
  steeringWheel: { Icon: ShipWheel },
  eye: { Icon: Eye },
} satisfies Record<string, IconLook>;

export type DispatchIconName = keyof typeof ICONS;

export interface DispatchIconProps {
  name: DispatchIconName;
  /** Pixels. */
  size?: number;
  color?: string;
}

/** The line icons of the control tower. */
export function DispatchIcon({ name, size, color }: DispatchIconProps) {
  const look: IconLook = ICONS[name];
  return (
    <look.Icon
      size={size ?? look.size ?? 16}
      color={color ?? look.color ?? 'currentColor'}
      aria-hidden="true"
    />
  );
}
