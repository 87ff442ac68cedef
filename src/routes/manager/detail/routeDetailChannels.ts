import { classifyClientSegment } from '@/core/rules/clientSegment';
import { foldText } from '@/core/text/foldText';
import type { EnrichedRouteClient } from '@/routes/manager/routeManagerRecords';

export interface RouteDetailChannel {
  /** Code without accents, as `normalizeRouteChannel` gives it. */
  canal: string;
  label: string;
  shortLabel: string;
  /** Text colour; background of the chosen chip. */
  color: string;
  bg: string;
}

/** In chip order. */
// biome-ignore format: a table
export const ROUTE_DETAIL_CHANNELS: readonly RouteDetailChannel[] = [
  { canal: 'ESPECIALIZADO', label: 'Especializado', shortLabel: 'Esp', color: '#1565c0', bg: '#e3f2fd' },
  { canal: 'POTENCIAL', label: 'Potencial', shortLabel: 'Pot', color: '#6b21a8', bg: '#ede9fe' },
  { canal: 'RECUPERAR', label: 'Recuperar', shortLabel: 'Rec', color: '#dc2626', bg: '#fee2e2' },
  { canal: 'INTERMEDIO', label: 'Intermedio', shortLabel: 'Int', color: '#856404', bg: '#fff3cd' },
  { canal: 'DISTRIBUCION', label: 'Distribución', shortLabel: 'Dist', color: '#16a34a', bg: '#dcfce7' },
  { canal: 'INACTIVO', label: 'Inactivo', shortLabel: 'Inac', color: '#64748b', bg: '#f1f5f9' },
];

export const findRouteChannel = (code: unknown): RouteDetailChannel | undefined =>
  ROUTE_DETAIL_CHANNELS.find(({ canal }) => canal === code);

/** The stored word, else the client's segment. */
export const channelWordOf = (client: EnrichedRouteClient, now: Date): string =>
  client.canal || classifyClientSegment(client, now);

/** One of the six codes; 'DISTRIBUCION' for every other word. */
export const normalizeRouteChannel = (client: EnrichedRouteClient, now: Date): string =>
  findRouteChannel(foldText(channelWordOf(client, now)).trim().toUpperCase())?.canal ??
  'DISTRIBUCION';
