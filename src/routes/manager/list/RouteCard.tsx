import { CalendarDays, MapPin, Target, Users } from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import { RouteSteps } from '@/routes/manager/RouteSteps';
import { capitalizeRouteName, routeDateText } from '@/routes/manager/routeTexts';
import type { RouteEffectiveness } from '@/routes/services/routeEffectiveness';
import type { RouteSummaryEntry } from '@/routes/services/routeSummaryEntries';
import styles from './routeList.module.css';

export interface RouteCardProps {
  route: RouteSummaryEntry;
  color: string;
  /** Null until it is known. */
  effectiveness: RouteEffectiveness | undefined | null;
  onOpen(id: string): void;
}

const explain = ({ buyers, completedVisits, source }: RouteEffectiveness) =>
  `${buyers} compras / ${completedVisits} visitas realizadas · ${source === 'DAILY_KPI' ? 'cierre diario' : 'reconstruido'}`;

export function RouteCard({ route, color, effectiveness, onOpen }: RouteCardProps) {
  const { total_clientes, km_totales } = route.metricas;
  return (
    <button
      type="button"
      className={`card ${styles.route}`}
      style={{ '--route': color }}
      onClick={() => onOpen(route.id)}
    >
      <span className={styles.head}>
        <b className="cut">{capitalizeRouteName(route.nombre_ruta)}</b>
        <b>{formatCOP(route.venta_proyectada)}</b>
        <small className="cut">
          {route.vendedor_asignado || 'Sin asignar'} · {route.zona_barrio || 'Sin zona'}
        </small>
        <small>Abrir ruta →</small>
      </span>
      <RouteSteps
        steps={[
          { Icon: Users, label: 'Clientes', value: `${total_clientes} asignados` },
          { Icon: MapPin, label: 'Distancia', value: `${km_totales} km` },
          { Icon: CalendarDays, label: 'Fecha', value: routeDateText(route) },
          {
            Icon: Target,
            label: 'Efectividad',
            value: effectiveness === null ? '…' : `${effectiveness?.percentage ?? 0}%`,
            tooltip: effectiveness ? explain(effectiveness) : undefined,
          },
        ]}
      />
    </button>
  );
}
