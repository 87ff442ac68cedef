import {
  type ChannelBand,
  defaultChannelRules,
  defaultInactivityLimits,
  type InactivityLimits,
} from '@/clients/classification/channelRules';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { DAYS_PER_MONTH } from '@/core/rules/clientSegment';
import { normalizeStatusCode } from '@/core/text/foldText';
import { readTimestampDate } from '@/core/time/timestamps';

/** Ticket band of a channel with its colour in the route creator. */
export interface ChannelRule extends ChannelBand {
  /** '#' and six hexadecimal digits. */
  color: string;
}

/** Document configuracion/reglas_canales, written whole, without timestamps. Its readers must bear missing fields. */
export interface ReglasCanales {
  rules: ChannelRule[];
  inactivityConfig: InactivityLimits;
  inactivityTagColors: { activo: string; recuperar: string; inactivo: string };
  /** 2 marks colours of the current palette. */
  routeChannelPaletteVersion: number;
}

/** A `maxTicket` from here on means that the band has no upper bound. */
export const OPEN_ENDED = 999_999_999;

export const UNCLASSIFIED = 'SIN CLASIFICAR';

/** The age in months of a purchase that nobody knows of. */
export const UNKNOWN_AGE = 999;

const PALETTE_VERSION = 2;
const RESERVED_NAMES = ['RECUPERAR', 'INACTIVO', UNCLASSIFIED];

const PALETTE = new Map([
  ['ESPECIALIZADO', { text: '#1e40af', background: '#dbeafe' }],
  ['POTENCIAL', { text: '#6b21a8', background: '#ede9fe' }],
  ['INTERMEDIO', { text: '#9a3412', background: '#ffedd5' }],
  ['DISTRIBUCION', { text: '#166534', background: '#dcfce7' }],
  ['RECUPERAR', { text: '#991b1b', background: '#fee2e2' }],
  ['INACTIVO', { text: '#4b5563', background: '#f3f4f6' }],
]);

/** Colours of the six fixed channels, case and accents ignored; null for any other channel. */
export function channelPalette(channel: string): { text: string; background: string } | null {
  return PALETTE.get(normalizeStatusCode(channel)) ?? null;
}

const readColor = (stored: unknown) =>
  typeof stored === 'string' && /^#[0-9a-f]{6}$/i.test(stored) ? stored : undefined;

const fieldsOf = (stored: unknown) => (isRecord(stored) ? stored : {});

function readRule(stored: unknown, hasOwnColors: boolean): ChannelRule {
  const { channel, minTicket, maxTicket, color } = fieldsOf(stored);
  const name = String(channel ?? '');
  const [own, fixed] = [readColor(color), channelPalette(name)?.text];
  return {
    channel: name,
    minTicket: toFiniteNumber(minTicket),
    maxTicket: toFiniteNumber(maxTicket ?? OPEN_ENDED, OPEN_ENDED),
    color: (hasOwnColors ? (own ?? fixed) : (fixed ?? own)) ?? '#6b7280',
  };
}

/** Fills a stored document up with the built-in values; colours of the older palette give way to the present ones. */
export function readStoredChannelRules(stored: unknown): ReglasCanales {
  const { rules, inactivityConfig, inactivityTagColors, routeChannelPaletteVersion } =
    fieldsOf(stored);
  const hasOwnColors = routeChannelPaletteVersion === PALETTE_VERSION;
  const bands = (Array.isArray(rules) ? rules.filter(isRecord) : [])
    .map((rule) => readRule(rule, hasOwnColors))
    .filter(({ channel }) => !RESERVED_NAMES.includes(channel));
  const limit = (name: keyof InactivityLimits) => {
    const builtIn = defaultInactivityLimits[name];
    return toFiniteNumber(fieldsOf(inactivityConfig)[name] ?? builtIn, builtIn);
  };
  const tags = fieldsOf(inactivityTagColors);
  const ownTags = hasOwnColors ? tags : {};
  return {
    rules: bands.length ? bands : defaultChannelRules.map((band) => readRule(band, false)),
    inactivityConfig: {
      limiteActivo: limit('limiteActivo'),
      limiteRecuperar: limit('limiteRecuperar'),
    },
    inactivityTagColors: {
      activo: readColor(tags.activo) ?? '#10b981',
      recuperar: readColor(ownTags.recuperar) ?? '#991b1b',
      inactivo: readColor(ownTags.inactivo) ?? '#4b5563',
    },
    routeChannelPaletteVersion: PALETTE_VERSION,
  };
}

/** The built-in bands, limits and colours. */
export const DEFAULT_CHANNEL_RULES = readStoredChannelRules(null);

/** `UNKNOWN_AGE` without a readable date. */
export function monthsSince(moment: unknown, now: Date): number {
  const date = moment ? readTimestampDate(moment) : null;
  return date ? (now.getTime() - date.getTime()) / 86_400_000 / DAYS_PER_MONTH : UNKNOWN_AGE;
}

/** Gives a band's name, 'RECUPERAR' or 'INACTIVO' for a client. */
export function createChannelClassifier(
  { rules, inactivityConfig }: Pick<ReglasCanales, 'rules' | 'inactivityConfig'>,
  now: Date,
): (client: { ticket_promedio?: unknown; ultimo_visita?: unknown }) => string {
  const highestFirst = rules.toSorted((a, b) => b.minTicket - a.minTicket);
  const belowAllBands = highestFirst.at(-1)?.channel || 'DISTRIBUCIÓN';
  const ageOf = readOnce((moment: unknown) => monthsSince(moment, now));
  return (client) => {
    const months = ageOf(client.ultimo_visita);
    if (months > inactivityConfig.limiteActivo) {
      return months > inactivityConfig.limiteRecuperar ? 'INACTIVO' : 'RECUPERAR';
    }
    const ticket = toFiniteNumber(client.ticket_promedio);
    return highestFirst.find(({ minTicket }) => minTicket <= ticket)?.channel ?? belowAllBands;
  };
}
