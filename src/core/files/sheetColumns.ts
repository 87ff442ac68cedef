import type { SheetCell, SheetRow } from '@/core/files/spreadsheet';
import { readOnce } from '@/core/functions/readOnce';
import { stripAccents } from '@/core/text/foldText';

// People name the columns of a sheet in their own way; an import knows several names for each.

export interface NamedCell {
  /** The column's head in lower case. */
  header: string;
  /** The same without blanks around it. */
  name: string;
  value: SheetCell;
}

/** Shorter names stand in too many other words. */
export const SHORTEST_PART = 4;

export function toNamedCells(row: SheetRow): NamedCell[] {
  return Object.entries(row).flatMap(([title, value]) => {
    const header = title.toLowerCase();
    return value === undefined ? [] : [{ header, name: header.trim(), value }];
  });
}

/** The head as `toNamedCells` has it, without its accents. */
export const withoutAccents = readOnce(stripAccents);

type Spelling = (head: string) => string;

const asWritten: Spelling = (head) => head;

/** The first column with one of the names, the best one first. */
function findNamed(cells: readonly NamedCell[], names: readonly string[], spell: Spelling) {
  for (const name of names) {
    const cell = cells.find((other) => spell(other.name) === name);
    if (cell) return cell;
  }
  return undefined;
}

/** The first column that contains one of the names. */
function findMentioned(cells: readonly NamedCell[], names: readonly string[], spell: Spelling) {
  for (const name of names) {
    if (name.length < SHORTEST_PART) continue;
    const cell = cells.find(({ header }) => spell(header).includes(name));
    if (cell) return cell;
  }
  return undefined;
}

/** Beside a name they speak of nothing else, as in "Código del cliente" and "Número de identificación". */
const PLAIN_WORDS = /^(?:numero|nro|no|de|del|o|y|interno|cliente|producto|articulo)$/;

const isPlainly = (names: readonly string[], { name }: NamedCell) =>
  (withoutAccents(name).match(/[a-z\d]+/g) ?? []).every(
    (word) => names.includes(word) || PLAIN_WORDS.test(word),
  );

/**
 * Accents count only where another column does without: with "Código" unread, everything would be created anew. What
 * `identifies` a record is taken from no column of something else then: with "Código ciudad" for their code, all clients
 * of a city would become one.
 */
export function findNamedCell(
  cells: readonly NamedCell[],
  names: readonly string[],
  { identifies = false } = {},
): NamedCell | undefined {
  const found = findNamed(cells, names, asWritten) ?? findMentioned(cells, names, asWritten);
  if (found && String(found.value).trim()) return found;
  return (
    findNamed(cells, names, withoutAccents) ??
    findMentioned(
      identifies ? cells.filter((cell) => isPlainly(names, cell)) : cells,
      names,
      withoutAccents,
    ) ??
    found
  );
}
