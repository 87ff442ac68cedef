import {
  Activity,
  CircleDollarSign,
  Crown,
  List,
  type LucideIcon,
  Moon,
  RotateCcw,
  ShoppingBag,
  TrendingUp,
  Truck,
} from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import type { CreatorTotals } from '@/routes/creator/data/creatorRecords';
import { ALL_CHOICE } from '@/routes/creator/data/filterChoice';
import styles from './TotalsStrip.module.css';

interface TotalsStripProps {
  totals: CreatorTotals;
  listedCount: number;
  /** Nothing can be counted yet. */
  isLoading: boolean;
  /** The channel filter. */
  channel: string;
  onChannel(choice: string): void;
}

type Step = [
  label: string,
  value: number | string,
  note: string,
  choice: string,
  color: string,
  icon: LucideIcon,
];

const ACTIVE_CHANNELS = 'ESPECIALIZADO,POTENCIAL,INTERMEDIO,DISTRIBUCIÓN';

function stepsOf(totals: CreatorTotals, listedCount: number): Step[] {
  const { esp, pot, int, dist, rec, inac } = totals;
  const sum: [string, number | string, string] = totals.esModoSeleccion
    ? ['Total Ruta', totals.total, 'Clientes seleccionados']
    : ['Ticket Prom.', formatCOP(totals.promedioTicket), 'Promedio por cliente'];
  return [
    ['Especializado', esp, 'Clientes VIP alto volumen', 'ESPECIALIZADO', '#1e40af', Crown],
    ['Potencial', pot, 'En crecimiento constante', 'POTENCIAL', '#6b21a8', TrendingUp],
    ['Intermedio', int, 'Compra regular promedio', 'INTERMEDIO', '#9a3412', ShoppingBag],
    ['Distribución', dist, 'Bajo volumen / esporádico', 'DISTRIBUCIÓN', '#166534', Truck],
    ['Recuperar', rec, 'Riesgo abandono (6-12m)', 'RECUPERAR', '#991b1b', RotateCcw],
    ['Inactivo', inac, 'Sin compra (> 12m)', 'INACTIVO', '#4b5563', Moon],
    [
      'Activo',
      esp + pot + int + dist,
      'Compra reciente (< 6m)',
      ACTIVE_CHANNELS,
      '#0891b2',
      Activity,
    ],
    [...sum, ALL_CHOICE, '#db2777', CircleDollarSign],
    ['Total Lista', listedCount, 'Clientes visibles con filtros', ALL_CHOICE, '#1e3a8a', List],
  ];
}

export function TotalsStrip(props: TotalsStripProps) {
  const { totals, listedCount, isLoading, channel, onChannel } = props;
  const steps = stepsOf(totals, listedCount);
  const colors = steps.map(([, , , , color]) => color).join(', ');
  return (
    <div className={`card fades-sideways ${styles.box}`}>
      <ul className={styles.band} style={{ '--colors': colors }} aria-label="Totales">
        {steps.map(([label, value, note, choice, color, Icon]) => (
          <li key={color} className={styles.step} style={{ '--tone': color }}>
            <button
              type="button"
              title={`Filtrar por ${label}`}
              aria-label={`Filtrar clientes por ${label}`}
              aria-pressed={choice === channel && choice !== ALL_CHOICE}
              onClick={() => onChannel(choice === channel ? ALL_CHOICE : choice)}
            >
              <Icon aria-hidden="true" />
            </button>
            <span>{label}</span>
            <strong>{isLoading ? '…' : value}</strong>
            <small>{note}</small>
          </li>
        ))}
      </ul>
    </div>
  );
}
