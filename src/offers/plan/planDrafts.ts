import { addDays, todayLocalISODate } from '@/core/calendar/calendarDates';
import { isRecord } from '@/core/documents/fieldKinds';
import type { Oferta } from '@/offers/record/oferta';

const DRAFT_DAYS = 30;

/** A plan that isn't stored yet: switched on, from today. */
export function draftPlan(tipo: string, nombre: string, descripcion: string): Oferta {
  const today = todayLocalISODate();
  return {
    id: '',
    nombre,
    descripcion,
    fecha_inicio: today,
    fecha_fin: addDays(today, DRAFT_DAYS),
    activo: true,
    tipo,
  };
}

function parse(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}

/** The draft for a suggestion that another screen left in the browser; null when it can't be read. */
export function draftFromSuggestion(json: string): Oferta | null {
  const suggestion = parse(json);
  if (!isRecord(suggestion)) return null;
  const [title, message, action] = [suggestion.titulo, suggestion.mensaje, suggestion.accion].map(
    (value) => (typeof value === 'string' ? value : ''),
  );
  return draftPlan('MIXTO', title ? `Plan: ${title}` : 'Nueva Estrategia', `${message}. ${action}`);
}
