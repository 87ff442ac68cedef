// Documents are kept as the JSON text of their fields. Queries over tens of thousands of them look at one or two
// fields, which are found in the text many times faster than by reading all of it.
import type { WireFields, WireValue } from './wireValues';

const isComposite = ({ mapValue, arrayValue, geoPointValue }: WireValue) =>
  !!(mapValue || arrayValue || geoPointValue);

/** The text of a document's fields, those without anything inside them first. */
export function toFieldsText(fields: WireFields): string {
  const simple: WireFields = {};
  const composite: WireFields = {};
  for (const [name, value] of Object.entries(fields)) {
    (isComposite(value) ? composite : simple)[name] = value;
  }
  return JSON.stringify({ ...simple, ...composite });
}

/** Where the first value with others inside it begins. A quote inside a text is escaped, so none looks like this. */
export function startOfComposites(text: string): number {
  const starts = ['{"mapValue":', '{"arrayValue":', '{"geoPointValue":']
    .map((beginning) => text.indexOf(beginning))
    .filter((start) => start >= 0);
  return Math.min(text.length, ...starts);
}

/**
 * The value of a field by its name; null when the document doesn't have it, undefined when only reading the whole text
 * can tell.
 */
export function findSimpleValue(
  text: string,
  name: string,
  compositesStart: number,
): WireValue | null | undefined {
  const key = `${JSON.stringify(name)}:`;
  const found = text.indexOf(key);
  if (found < 0) return null;
  const start = found + key.length;
  if (start >= compositesStart) return undefined;
  return JSON.parse(text.slice(start, endOfValue(text, start)));
}

/** After the brace that closes a simple value. */
function endOfValue(text: string, start: number): number {
  let isInText = false;
  for (let index = start; ; index++) {
    const letter = text[index];
    if (letter === '"') isInText = !isInText;
    else if (isInText && letter === '\\') index++;
    else if (!isInText && letter === '}') return index + 1;
  }
}
