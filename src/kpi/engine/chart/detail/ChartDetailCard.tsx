import {
  Calendar,
  ChartNoAxesColumn,
  ChevronsDown,
  ChevronsUp,
  CircleCheck,
  CircleX,
  Clock,
  DollarSign,
  House,
  LayoutGrid,
  List,
  MapPin,
  Package,
  RefreshCw,
  Settings2,
  Star,
  Target,
  Ticket,
  TriangleAlert,
  Truck,
  User,
  Users,
} from 'lucide-react';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import styles from './ChartDetailCard.module.css';

const ICONS = {
  category: LayoutGrid,
  package: Package,
  units: Settings2,
  user: User,
  store: House,
  location: MapPin,
  money: DollarSign,
  target: Target,
  chart: ChartNoAxesColumn,
  list: List,
  users: Users,
  check: CircleCheck,
  truck: Truck,
  clock: Clock,
  x: CircleX,
  alert: TriangleAlert,
  star: Star,
  calendar: Calendar,
  refresh: RefreshCw,
  ticket: Ticket,
};

export type DetailCardIcon = keyof typeof ICONS;

export interface ChartDetailCardProps {
  iconType: DetailCardIcon;
  label: string;
  /** A line break starts a new line. */
  value: string | number;
  color?: string;
  /** Shows a button that opens a list. */
  onInfoClick?: () => void;
  /** That list is open. */
  isExpanded?: boolean;
}

export function ChartDetailCard(props: ChartDetailCardProps) {
  const { iconType, label, value, color, onInfoClick, isExpanded = false } = props;
  const Icon = ICONS[iconType];
  const toggleName = isExpanded ? 'Ocultar lista' : 'Ver lista';
  return (
    <li className={styles.card} style={color ? toneStyle(color) : undefined}>
      <span className={styles.icon}>
        <Icon size={18} aria-hidden="true" />
      </span>
      <span className={styles.body}>
        <span>{label}</span>
        <strong data-long={String(value).length > 25}>{value}</strong>
      </span>
      {onInfoClick ? (
        <button
          className={styles.toggle}
          type="button"
          title={toggleName}
          aria-label={`${toggleName}: ${label}`}
          aria-expanded={isExpanded}
          onClick={(event) => {
            event.stopPropagation();
            onInfoClick();
          }}
        >
          {isExpanded ? <ChevronsUp aria-hidden="true" /> : <ChevronsDown aria-hidden="true" />}
        </button>
      ) : null}
    </li>
  );
}
