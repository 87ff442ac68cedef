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

const withoutAccents = readOnce(stripAccents);

/** Of the first column with one of the names, the best one first, else of the first one that contains a name. */
function findByName(
  cells: readonly NamedCell[],
  names: readonly string[],
  spell = (head: string) => head,
): NamedCell | undefined {
  for (const name of names) {
    const cell = cells.find((other) => spell(other.name) === name);
    if (cell) return cell;
  }
  for (const name of names) {
    if (name.length < SHORTEST_PART) continue;
    const cell = cells.find(({ header }) => spell(header).includes(name));
    if (cell) return cell;
  }
  return undefined;
}

/** Accents count only where another column does without: with "Código" unread, everything would be created anew. */
export function findNamedCell(
  cells: readonly NamedCell[],
  names: readonly string[],
): NamedCell | undefined {
  const found = findByName(cells, names);
  if (found && String(found.value).trim()) return found;
  return findByName(cells, names, withoutAccents) ?? found;
}
