import { useWorkingMoment } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import {
  type ClientSegment,
  classifyClientSegment,
  DAYS_PER_MONTH,
  monthsSinceSeen,
} from '@/core/rules/clientSegment';

const CHANNEL_TONES: Record<ClientSegment, { color: string; backgroundColor: string }> = {
  ESPECIALIZADO: { color: '#1e40af', backgroundColor: '#dbeafe' },
  POTENCIAL: { color: '#6b21a8', backgroundColor: '#ede9fe' },
  RECUPERAR: { color: '#991b1b', backgroundColor: '#fee2e2' },
  INTERMEDIO: { color: '#9a3412', backgroundColor: '#ffedd5' },
  DISTRIBUCIÓN: { color: '#166534', backgroundColor: '#dcfce7' },
  INACTIVO: { color: '#1f2937', backgroundColor: '#f3f4f6' },
};

export function ChannelBadge({ client }: { client: Cliente }) {
  const segment = classifyClientSegment(client, useWorkingMoment());
  return (
    <span className="badge" style={CHANNEL_TONES[segment]}>
      {segment}
    </span>
  );
}

function inactivityColor(months: number): string {
  if (months < 3) return '#16a34a';
  return months < 6 ? '#f59e0b' : '#dc2626';
}

export function InactivityBadge({ client: { ultimo_visita } }: { client: Cliente }) {
  const months = Math.max(0, monthsSinceSeen({ ultimo_visita }, useWorkingMoment()));
  const color = inactivityColor(months);
  return (
    <span className="badge" style={{ color, backgroundColor: `${color}1a` }}>
      {months < 1 ? `${Math.ceil(months * DAYS_PER_MONTH)} días` : `${Math.floor(months)} meses`}
    </span>
  );
}
