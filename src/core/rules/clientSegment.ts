import { toFiniteNumber } from '@/core/formatting/numbers';
import { readTimestampDate } from '@/core/time/timestamps';

export type ClientSegment =
  'INACTIVO' | 'RECUPERAR' | 'ESPECIALIZADO' | 'POTENCIAL' | 'INTERMEDIO' | 'DISTRIBUCIÓN';

/** The client fields that decide its segment; any stored form is read. */
export interface SegmentedClient {
  ultimo_visita?: unknown;
  fecha_creacion?: unknown;
  createdAt?: unknown;
  /** Pesos. */
  ticket_promedio?: unknown;
  frecuencia_dias?: unknown;
}

const DAY = 86_400_000;
export const DAYS_PER_MONTH = 30.44;

/** A client without a readable date counts as seen just now. */
export function monthsSinceSeen(client: SegmentedClient, now: Date): number {
  const seen = readTimestampDate(client.ultimo_visita || client.fecha_creacion || client.createdAt);
  return seen ? (now.getTime() - seen.getTime()) / DAY / DAYS_PER_MONTH : 0;
}

/** By fixed limits; the configurable channel bands play no part here. */
export function classifyClientSegment(client: SegmentedClient, now: Date): ClientSegment {
  const months = monthsSinceSeen(client, now);
  // A text that is no number gives NaN, which passes none of the limits.
  const ticket = Number.parseFloat(String(client.ticket_promedio || 0));
  const days = Number.parseInt(String(client.frecuencia_dias || 0), 10);
  const frequency = days === 0 ? 30 : days;
  if (months >= 12) return 'INACTIVO';
  if (months >= 6) return 'RECUPERAR';
  if (ticket > 300_000 && frequency >= 30 && frequency <= 60) return 'ESPECIALIZADO';
  if (ticket >= 100_000 && (frequency > 60 || months < 1)) return 'POTENCIAL';
  if (ticket >= 70_000) return 'INTERMEDIO';
  return 'DISTRIBUCIÓN';
}

const SEGMENT_FACTORS: Partial<Record<ClientSegment, number>> = {
  ESPECIALIZADO: 1.1,
  DISTRIBUCIÓN: 0.9,
};

/** Lower bounds of the part of its buying interval that a client has been without a visit. */
const PROBABILITY_STEPS = [
  [1, 0.85],
  [0.8, 0.7],
  [0.5, 0.5],
] as const;

/** 0.15 to 0.95. */
export function estimatePurchaseProbability(client: SegmentedClient, now: Date): number {
  const { ultimo_visita } = client;
  const visit = typeof ultimo_visita === 'string' ? readTimestampDate(ultimo_visita) : null;
  const days = visit ? Math.ceil(Math.abs(now.getTime() - visit.getTime()) / DAY) : 0;
  const frequency = toFiniteNumber(client.frecuencia_dias) || 24;
  const [, base] = PROBABILITY_STEPS.find(([part]) => days >= part * frequency) ?? [0, 0.25];
  const factor = SEGMENT_FACTORS[classifyClientSegment(client, now)] ?? 1;
  return Math.min(0.95, Math.max(0.15, base * factor));
}

/** Expected pesos of one visit to each client, not rounded. */
export function estimateRouteRevenue(clients: readonly SegmentedClient[], now: Date): number {
  return clients.reduce((sum, client) => {
    const ticket = toFiniteNumber(client.ticket_promedio) || 50_000;
    return sum + ticket * estimatePurchaseProbability(client, now);
  }, 0);
}

export function getRouteZoneType(city?: string): 'IBAGUE' | 'VIAJERA' {
  return /^ibagu[eé]$/i.test(city?.trim() ?? '') ? 'IBAGUE' : 'VIAJERA';
}
