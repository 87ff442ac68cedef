import { Clock } from 'lucide-react';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { DAYS_PER_MONTH } from '@/core/rules/clientSegment';
import { channelWordOf } from '@/routes/manager/detail/routeDetailChannels';
import { daysSinceLastPurchase } from '@/routes/manager/routeClientEnrichment';
import type { EnrichedRouteClient } from '@/routes/manager/routeManagerRecords';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import styles from './routeDetail.module.css';

const GREEN = { backgroundColor: '#d4edda', color: '#198754' };
const AMBER = { backgroundColor: '#fff3cd', color: '#856404' };
const RED = { backgroundColor: '#f8d7da', color: '#dc3545' };
const GREY = { backgroundColor: '#f1f5f9', color: '#64748b' };
const OTHER_CHANNEL = { backgroundColor: '#f3f4f6', color: '#6c757d' };

/** By the stored word as it is written. */
const CHANNEL_TONES = new Map([
  ['ESPECIALIZADO', { backgroundColor: '#e3f2fd', color: '#1565c0' }],
  ['INTERMEDIO', AMBER],
  ['DISTRIBUCIÓN', GREEN],
  ['POTENCIAL', { backgroundColor: '#e9d5ff', color: '#581c87' }],
  ['RECUPERAR', RED],
  ['INACTIVO', GREY],
]);

const ACTIVE_STATES = ['activa', 'asignada', 'en_progreso'];

export function ChannelBadge({ client }: { client: EnrichedRouteClient }) {
  const word = channelWordOf(client, useWorkingMoment());
  return (
    <span className="badge" style={CHANNEL_TONES.get(word) ?? OTHER_CHANNEL}>
      {word.toUpperCase()}
    </span>
  );
}

function inactivityOf(days: number | null) {
  if (days === null) return { text: 'Sin Datos', tone: GREY };
  const months = days / DAYS_PER_MONTH;
  const text = days < 91 ? `${days} Días` : `${Math.floor(months)} Meses`;
  if (months < 3) return { text, tone: GREEN };
  return { text, tone: months < 6 ? AMBER : RED };
}

export function InactivityBadge({ client }: { client: EnrichedRouteClient }) {
  const { text, tone } = inactivityOf(daysSinceLastPurchase(client, useWorkingMoment()));
  return (
    <span className="badge" style={tone}>
      {text}
    </span>
  );
}

export function RouteStatePill({ route }: { route: RutaOptimizada }) {
  const isActive = route.activa ?? ACTIVE_STATES.includes(route.estado?.toLowerCase() ?? '');
  return (
    <span className={`badge ${styles.state}`}>
      {!isActive && <Clock size={12} aria-hidden="true" />}
      {isActive ? 'ACTIVA' : 'PROG'}
    </span>
  );
}
