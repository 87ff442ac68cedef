import { doc, getDoc } from 'firebase/firestore';
import { db, waitForAuthReady } from '@/core/cloud/cloudClient';
import { toFiniteNumber } from '@/core/formatting/numbers';

/** A channel and the average order, in pesos, from which a client belongs to it. */
export interface ChannelBand {
  /** Upper case. */
  channel: string;
  minTicket: number;
  maxTicket: number;
  color?: string;
}

/** Months without a purchase after which a client is to be won back, and after which it is inactive. */
export interface InactivityLimits {
  limiteActivo: number;
  limiteRecuperar: number;
}

const NO_LIMIT = 999_999_999;

export const defaultChannelRules: readonly ChannelBand[] = [
  { channel: 'ESPECIALIZADO', minTicket: 300_000, maxTicket: NO_LIMIT },
  { channel: 'POTENCIAL', minTicket: 150_000, maxTicket: 299_999 },
  { channel: 'INTERMEDIO', minTicket: 70_000, maxTicket: 149_999 },
  { channel: 'DISTRIBUCIÓN', minTicket: 0, maxTicket: 69_999 },
];

export const defaultInactivityLimits: Readonly<InactivityLimits> = {
  limiteActivo: 6,
  limiteRecuperar: 12,
};

/** Channels that follow from the time without a purchase, not from the ticket. */
const CHANNELS_BY_TIME = new Set(['RECUPERAR', 'INACTIVO', 'SIN CLASIFICAR']);

function readBands(rules: unknown): ChannelBand[] {
  if (!Array.isArray(rules)) return [];
  return rules
    .map((rule: Partial<ChannelBand> | null) => ({
      channel: String(rule?.channel ?? '').toUpperCase() || 'DISTRIBUCIÓN',
      minTicket: toFiniteNumber(rule?.minTicket),
      maxTicket: toFiniteNumber(rule?.maxTicket ?? NO_LIMIT, NO_LIMIT),
      color: rule?.color,
    }))
    .filter(({ channel }) => !CHANNELS_BY_TIME.has(channel));
}

function readLimits(stored: Partial<InactivityLimits> | null | undefined): InactivityLimits {
  const { limiteActivo, limiteRecuperar } = defaultInactivityLimits;
  return {
    limiteActivo: toFiniteNumber(stored?.limiteActivo ?? limiteActivo, limiteActivo),
    limiteRecuperar: toFiniteNumber(stored?.limiteRecuperar ?? limiteRecuperar, limiteRecuperar),
  };
}

/** Reads configuracion/reglas_canales once; never rejects, the built-in rules stand in. */
export async function loadChannelRules(): Promise<{
  bands: ChannelBand[];
  limits: InactivityLimits;
}> {
  let stored: { rules?: unknown; inactivityConfig?: Partial<InactivityLimits> } | undefined;
  try {
    await waitForAuthReady();
    stored = (await getDoc(doc(db, 'configuracion/reglas_canales'))).data();
  } catch {
    // The screens work with the built-in rules.
  }
  const bands = readBands(stored?.rules);
  return {
    bands: bands.length ? bands : [...defaultChannelRules],
    limits: readLimits(stored?.inactivityConfig),
  };
}
