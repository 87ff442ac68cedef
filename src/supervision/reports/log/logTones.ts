/*
 * Decides the colours and badge words of the log from stored priorities, moods, scores and
 * answers. Stored words are normalized before the lookup, so the maps hold only the normalized
 * spelling. The table, the details and the converters in logEntries all draw on it, which keeps
 * one state in one colour everywhere.
 */
import type { PreguntaChecklist } from '@/core/records/auditRecord';
import { normalizeIdentifier } from '@/core/users/userNames';
import { ratingOf } from '@/supervision/supervisor/auditScore';
import { dayStateTone } from '@/supervision/supervisor/dayStates';
import type { SupervisorLogEntry } from '../supervisorLogEntry';
import { TONES, type Tone } from '../tones';

/**
 * A Map finds only its own keys, so a stored word like "constructor" gives no tone; a plain object
 * would return an inherited member.
 */
const PRIORITY_TONES = new Map<string, Tone>([
  ['baja', TONES.blue],
  ['media', { background: '#e0f2fe', text: '#0369a1' }],
  ['alta', TONES.amber],
  ['critica', TONES.red],
  ['critico', TONES.red],
]);

/**
 * Undefined for an unknown word, which lets the caller choose: fromIntervention goes on to the
 * mood, LogEntryDetail takes red for a criticality.
 */
export const priorityTone = (stored: string | undefined) =>
  PRIORITY_TONES.get(normalizeIdentifier(stored));

/** Older records hold a mood in place of the day's state. */
const MOOD_FILLS = new Map([
  ['excelente', '#16a34a'],
  ['bien', '#2563eb'],
  ['bueno', '#2563eb'],
  ['normal', '#b45309'],
  ['regular', '#ea580c'],
  ['dificil', '#ea580c'],
  ['mal', '#dc2626'],
]);
/**
 * Also the mark by which wordColor recognizes a filled tone, so the text of a mood tone must be
 * this very string.
 */
const ON_FILL = '#ffffff';

export function moodTone(stored: string | undefined): Tone {
  const background = MOOD_FILLS.get(normalizeIdentifier(stored));
  return background ? { background, text: ON_FILL } : dayStateTone(stored);
}

/** The colour for words without the tone's background, where white ones would vanish. */
export const wordColor = ({ background, text }: Tone) => (text === ON_FILL ? background : text);

/**
 * Each limit belongs to the better tone: 85 is green, 84.9 blue, 70 blue, 69.6 amber, and below 55
 * it is red.
 */
export function scoreTone(score: number): Tone {
  if (score >= 85) return TONES.green;
  if (score >= 70) return TONES.blue;
  return score >= 55 ? TONES.amber : TONES.red;
}

export const TRACKING_TONES: Record<SupervisorLogEntry['trackingKind'], Tone> = {
  CLOSED: { ...TONES.green, text: '#15803d' },
  PENDING: TONES.amber,
  NONE: TONES.grey,
};

/**
 * Has the shape of ToneBadge's props, so callers can spread it straight into the component.
 */
interface Badge {
  children: string;
  tone: Tone;
}

export const RECORD_BADGES: Record<SupervisorLogEntry['recordType'], Badge> = {
  INTERVENCION: { children: 'Intervención', tone: TONES.blue },
  AUDITORIA_PDV: { children: 'Auditoría PDV', tone: { background: '#f3e8ff', text: '#7c3aed' } },
  COACHING: { children: 'Coaching', tone: { background: '#cffafe', text: '#0f766e' } },
};

/**
 * A yes/no answer is compared strictly with true and false, so a question left open reads "Sin
 * responder" and isn't taken for a "No".
 */
export function answerBadge(item: PreguntaChecklist): Badge {
  if (item.tipo === 'BOOLEAN') {
    if (item.valor === true) return { children: `Sí (+${item.peso})`, tone: TONES.green };
    return item.valor === false
      ? { children: 'No', tone: TONES.red }
      : { children: 'Sin responder', tone: TONES.grey };
  }
  const rating = ratingOf(item);
  // A rating of 0 counts as not rated.
  if (!rating) return { children: 'Sin calificar', tone: TONES.grey };
  if (rating < 3) return { children: `${rating}/5`, tone: TONES.red };
  // From 4 up is green; what is left, from 3 to below 4, is amber.
  return { children: `${rating}/5`, tone: rating >= 4 ? TONES.green : TONES.amber };
}
