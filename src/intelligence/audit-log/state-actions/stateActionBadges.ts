/*
 * Chooses the name, context and colour of the badge for a state action's origin. The origin is
 * first brought to its code; the name is then found by a word within the code, the colour by the
 * whole code.
 */
import { underscored } from '@/intelligence/audit-log/auditValues';
import type { Tone } from '@/intelligence/audit-log/table/badgeTones';

const APPROVAL = 'Aprobación de novedad';
const CHANGE = 'Cambio registrado';

/** The first whose word the origin contains. */
const BADGES = [
  { word: 'REENVIO', name: 'Reenvío', context: APPROVAL },
  { word: 'ANULACION', name: 'Anulación', context: APPROVAL },
  { word: 'PARCIAL', name: 'Parcial', context: APPROVAL },
  { word: 'TIPO_NOVEDAD', name: 'Tipo de novedad', context: CHANGE },
  { word: 'ESTADO', name: 'Estado del pedido', context: CHANGE },
  { word: 'ENTREGAS_MANAGER', name: 'Entrega', context: 'Gestión administrativa' },
];

/**
 * Needs the exact code, unlike BADGES: a new origin that contains REENVIO gets its name at once,
 * but stays grey until it is listed here.
 */
const TONES = new Map<string, Tone>([
  ['APROBACION_NOVEDAD_REENVIO', 'orange'],
  ['GESTION_NOVEDAD_REENVIO', 'orange'],
  ['APROBACION_NOVEDAD_ANULACION', 'red'],
  ['GESTION_NOVEDAD_ANULACION', 'red'],
  ['APROBACION_NOVEDAD_PARCIAL', 'amber'],
  ['GESTION_NOVEDAD_PARCIAL', 'amber'],
  ['APROBACION_PARCIAL_AUTOMATICA', 'amber'],
  ['CAMBIO_TIPO_NOVEDAD', 'indigo'],
  ['CAMBIO_ESTADO_PEDIDO', 'teal'],
  ['CAMBIO_ESTADO', 'teal'],
  ['ENTREGAS_MANAGER', 'blue'],
]);

export function stateActionOriginBadge(origen: string) {
  const code = underscored(origen);
  const tone: Tone = TONES.get(code) ?? 'grey';
  const badge = BADGES.find(({ word }) => code.includes(word));
  if (!badge) {
    const words = (code || 'GESTIÓN').replaceAll('_', ' ');
    // An unlisted origin keeps its own words, with only the first letter as a capital:
    // AJUSTE_MANUAL reads "Ajuste manual", and an empty one "Gestión".
    const name = words.slice(0, 1) + words.slice(1).toLowerCase();
    return { name, context: 'Gestión registrada', tone };
  }
  // APROBACION_PARCIAL_AUTOMATICA contains PARCIAL too, so it shares that name and differs only in
  // its context.
  const isAutomatic = badge.word === 'PARCIAL' && code.includes('AUTOMATICA');
  return { name: badge.name, context: isAutomatic ? 'Aprobación automática' : badge.context, tone };
}
