import {
  Activity,
  Check,
  CircleAlert,
  type LucideIcon,
  MessageSquare,
  Star,
  TrendingUp,
} from 'lucide-react';
import { formatMoment } from '@/core/formatting/dateFormats';
import type { PerformanceLogType } from '../performanceLogRecord';
import { TONES, type Tone } from '../tones';

const LOOKS: Record<PerformanceLogType, { Icon: LucideIcon; tone: Tone }> = {
  OBSERVACION: { Icon: MessageSquare, tone: { background: '#fff7ed', text: '#9a3412' } },
  RECONOCIMIENTO: { Icon: Star, tone: TONES.green },
  MEJORA: { Icon: TrendingUp, tone: { ...TONES.blue, text: '#1e40af' } },
  ADVERTENCIA: { Icon: CircleAlert, tone: { ...TONES.red, text: '#991b1b' } },
  SEGUIMIENTO: { Icon: Activity, tone: { background: '#f3f4f6', text: '#374151' } },
  ACTIVIDAD_INTERNA: { Icon: Check, tone: { background: '#f0fdf4', text: '#15803d' } },
};

/** A stored type may be none of these. */
export const entryLook = (type: PerformanceLogType) =>
  LOOKS[Object.hasOwn(LOOKS, type) ? type : 'OBSERVACION'];

export const formatEntryMoment = (moment: unknown) =>
  formatMoment(moment, { day: '2-digit', month: 'short', hour: '2-digit', minute: '2-digit' }) ||
  '-';
