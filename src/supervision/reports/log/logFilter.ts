/*
 * Works out which supervisors can be chosen, narrows the log to a choice and counts what is in it.
 * supervisorOptions gathers the ids and names found in the entries, and filterLog needs its result
 * to match records of one person stored under different ones.
 */
import type { SupervisorLogEntry } from '../supervisorLogEntry';
import type { UserNames } from './logEntries';

export interface SupervisorOption {
  /**
   * The supervisor's id, or the name where a record holds no id.
   */
  id: string;
  nombre: string;
  /** Every id and name under which this person's records stand. */
  aliases: Set<string>;
}

/** "" lets everything pass; both days count. */
export interface LogFilter {
  supervisor: string;
  start: string;
  end: string;
}

export const NO_FILTER: LogFilter = { supervisor: '', start: '', end: '' };

export function supervisorOptions(
  entries: readonly SupervisorLogEntry[],
  names: UserNames,
): SupervisorOption[] {
  const options = new Map<string, SupervisorOption>();
  for (const { supervisorId, supervisorNombre } of entries) {
    const id = supervisorId || supervisorNombre;
    // The first entry met for an id gives the name shown; later ones only add aliases. Entries
    // from buildLog come newest first, so that is the most recent name.
    const option = options.get(id) ?? {
      id,
      nombre: supervisorNombre,
      aliases: new Set([id, names.get(id) ?? id]),
    };
    option.aliases.add(supervisorNombre);
    options.set(id, option);
  }
  return [...options.values()].sort((a, b) => a.nombre.localeCompare(b.nombre));
}

export function filterLog(
  entries: readonly SupervisorLogEntry[],
  { supervisor, start, end }: LogFilter,
  options: readonly SupervisorOption[],
) {
  // A supervisor who isn't among the options is matched by the given value alone.
  const aliases = options.find(({ id }) => id === supervisor)?.aliases ?? new Set([supervisor]);
  // Days are compared as text, which follows the calendar for the form 2026-06-09. An empty start
  // needs no check, because no text sorts before it; an empty end does, or it would shut out every
  // dated entry. An entry without a date drops out as soon as a start is set.
  return entries.filter(
    ({ supervisorId, supervisorNombre, fecha }) =>
      (!supervisor || aliases.has(supervisorId) || aliases.has(supervisorNombre)) &&
      fecha >= start &&
      (!end || fecha <= end),
  );
}

/** By caption. */
export function countLog(entries: readonly SupervisorLogEntry[]) {
  // The counts overlap: a critical intervention with an open commitment is counted under three
  // captions besides the total.
  const ofType = (type: SupervisorLogEntry['recordType']) =>
    entries.filter(({ recordType }) => recordType === type).length;
  return {
    'Total bitácora': entries.length,
    Intervenciones: ofType('INTERVENCION'),
    'Auditorías PDV': ofType('AUDITORIA_PDV'),
    Coachings: ofType('COACHING'),
    'Compromisos activos': entries.filter(({ trackingKind }) => trackingKind === 'PENDING').length,
    'Críticos / alerta': entries.filter(({ isCritical }) => isCritical).length,
  };
}
