/**
 * A piece of a printed page's own markup, made by `markup` alone.
 * Whatever else goes into a page is text and gets escaped, so that no record can bring markup of its own.
 */
export class Markup {
  constructor(private readonly code: string) {}

  toString(): string {
    return this.code;
  }
}

/** What `markup` takes: nothing is printed for a value that is absent or false. */
export type Printable = Markup | string | number | false | null | undefined | readonly Printable[];

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

function toCode(value: Printable): string {
  if (value === false || value === null || value === undefined) return '';
  if (value instanceof Markup) return value.toString();
  if (Array.isArray(value)) return value.map(toCode).join('');
  return String(value).replace(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign);
}

/** Template tag: the template is markup, every value in it is text unless it is markup itself. */
export function markup(pieces: TemplateStringsArray, ...values: Printable[]): Markup {
  return new Markup(
    pieces
      .map((piece, index) => piece + (index < values.length ? toCode(values[index]) : ''))
      .join(''),
  );
}
