import { foldText, stripAccents } from '@/core/text/foldText';

export interface BadgeColor {
  background: string;
  color: string;
}

export const WHITE = '#ffffff';
const badge = (background: string, color = WHITE): BadgeColor => ({ background, color });

const OTHER_CHANNEL = badge('#f3f4f6', '#4b5563');
const CHANNELS = new Map([
  ['ESPECIALIZADO', badge('#dbeafe', '#1e40af')],
  ['INTERMEDIO', badge('#ffedd5', '#9a3412')],
  ['DISTRIBUCION', badge('#dcfce7', '#166534')],
  ['POTENCIAL', badge('#ede9fe', '#6b21a8')],
  ['RECUPERAR', badge('#fee2e2', '#991b1b')],
]);

const SEGMENTS = new Map([
  ['TIENDA', badge('#1e3a8a')],
  ['DROGUERIA', badge('#84cc16')],
  ['PELUQUERIA', badge('#d946ef')],
  ['VARIADOS', badge('#f472b6')],
  ['VIARIADOS', badge('#f472b6')],
  ['MINIMERCADO', badge('#f97316')],
  ['SUPERMERCADO', badge('#fca5a5', '#7f1d1d')],
  ['DISTRIBUIDORA', badge('#9333ea')],
  ['NATURISTA', badge('#14532d')],
  ['GRANERO', badge('#a16207')],
  ['DEPORTES', badge('#06b6d4')],
  ['SEX SHOP', badge('#dc2626')],
  ['REMATE', badge('#2dd4bf')],
  ['FRUVER', badge('#bef264', '#1a2e05')],
  ['ACTUALIZAR', badge('#6b7280')],
  ['AZUL PERSONAL', badge('#fef08a', '#854d0e')],
  ['PERSONAL', badge('#fef08a', '#854d0e')],
]);

const OTHER_SEGMENTS = [
  ...['#1e293b', '#991b1b', '#9a3412', '#166534', '#115e59', '#1e40af'],
  ...['#3730a3', '#6b21a8', '#9d174d', '#854d0e', '#0f766e', '#3f6212'],
].map((background) => badge(background));

const PLACES = {
  municipio: [
    badge('#fce7f3', '#be185d'),
    badge('#dcfce7', '#166534'),
    badge('#fef3c7', '#92400e'),
    badge('#fee2e2', '#b91c1c'),
  ],
  barrio: [
    badge('#e0f2fe', '#0369a1'),
    badge('#ede9fe', '#6d28d9'),
    badge('#ccfbf1', '#0f766e'),
    badge('#e0e7ff', '#3730a3'),
    badge('#f3e8ff', '#7e22ce'),
    badge('#dbeafe', '#1d4ed8'),
  ],
};

/** Words that say what kind of place it is, not which one. */
const FILLER_WORDS = new RegExp(
  `\\b(${[
    'barrio|bario|brrio|br|urbanizacion|urbanisacion|urb|sector|seccion|secion|conjunto|conj',
    'etapa|etp|mz|manzana|casa|apto|apartamento|local|centro|central|zona|comuna',
    'cll|calle|cra|carrera|av|avenida|transversal|diagonal|sur|norte|este|oeste',
    'el|la|los|las|de|del|y',
  ].join('|')})\\b`,
  'g',
);

function pickByText(palette: readonly BadgeColor[], text: string): BadgeColor {
  // Only the shift is cut to 32 bits; cutting the sum as well would change everybody's colours.
  let hash = 0;
  for (let at = 0; at < text.length; at++) hash = text.charCodeAt(at) + ((hash << 5) - hash);
  return palette[Math.abs(hash) % palette.length] ?? OTHER_CHANNEL;
}

const tableKey = (name: string) => stripAccents(name).trim().toUpperCase();

export function channelBadgeColor(channel: string): BadgeColor {
  return CHANNELS.get(tableKey(channel)) ?? OTHER_CHANNEL;
}

export function segmentBadgeColor(segment: string): BadgeColor {
  return SEGMENTS.get(tableKey(segment)) ?? pickByText(OTHER_SEGMENTS, segment);
}

/** What is left of a word without its ending, its doubled letters and its inner vowels. */
function placeWordKey(word: string): string {
  const stem = word.replace(/(ciones|cion|it[oa]s?|e[sz]|[ao]s)$/, '').replace(/(.)\1+/g, '$1');
  if (stem.length <= 3) return stem;
  return (stem.charAt(0) + stem.slice(1).replace(/[aeiou]/g, '')).slice(0, 4);
}

/** The same place has the same colour, however its name is written. */
export function placeBadgeColor(text: string, kind: 'municipio' | 'barrio'): BadgeColor {
  const pieces = foldText(text)
    .replace(FILLER_WORDS, ' ')
    .replace(/\b(\d{1,3})[a-z]\b/g, '$1')
    .split(/\s+/)
    .filter(Boolean);
  const numbers = pieces.filter((piece) => /^\d+$/.test(piece));
  const words = pieces.filter((piece) => !numbers.includes(piece)).map(placeWordKey);
  const telling = kind === 'barrio' ? [...words, ...numbers] : [...numbers, ...words];
  return pickByText(PLACES[kind], `${kind}-${telling.slice(0, 2).join(' ') || pieces.join(' ')}`);
}
