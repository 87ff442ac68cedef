import { DAYS_PER_MONTH } from '@/core/rules/clientSegment';
import { UNKNOWN_AGE } from '@/routes/creator/channel-rules/channelRules';
import { ASSISTANT_LIST_ID } from '@/routes/creator/data/creatorRecords';
import { splitFilterChoice } from '@/routes/creator/data/filterChoice';

/** What the button of the channel or segment filter reads. */
export function choiceLabel(choice: string, unfiltered: string, plural: string): string {
  const names = splitFilterChoice(choice);
  return names.length > 1 ? `${names.length} ${plural}` : (names[0] ?? unfiltered);
}

export function zoneChoiceLabel(choice: readonly string[], salesListName: string): string {
  const zones = choice.filter((id) => id !== ASSISTANT_LIST_ID).length;
  if (zones === choice.length) return zones ? `Zonas (${zones})` : 'Zona';
  const name = salesListName.trim();
  if (zones === 0) return name || 'Lista asistente';
  return `${name || 'Lista'} + ${zones} zona${zones === 1 ? '' : 's'}`;
}

/** For the months since the last visit. */
export function inactivityTag(months: number): { text: string; color: string } {
  if (months >= UNKNOWN_AGE) return { text: 'Sin Datos', color: '#64748b' };
  if (months < 3) {
    // From 19:00 on, the UTC day of today's order lies ahead.
    const days = Math.max(0, Math.ceil(months * DAYS_PER_MONTH));
    return { text: `${days} Días`, color: '#16a34a' };
  }
  return { text: `${Math.floor(months)} Meses`, color: months < 6 ? '#f59e0b' : '#dc2626' };
}
