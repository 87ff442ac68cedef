import { fieldAt, splitFieldPath } from './fieldPaths';
import { findSimpleValue, startOfComposites } from './fieldsText';
import { microsToText } from './time';
import { type Comparable, toComparable } from './valueOrder';
import type { WireFields } from './wireValues';

/**
 * One state of a document; a change puts another in its place. The fields stay the JSON text in which they are stored
 * and sent: a fifth of the memory, and tens of thousands go out without being read. What queries compare is kept.
 */
export class DocumentState {
  private comparables: Record<string, Comparable | undefined> | undefined;

  constructor(
    readonly collection: string,
    readonly id: string,
    readonly fieldsText: string,
    readonly created: number,
    readonly updated: number,
  ) {}

  get path(): string {
    return `${this.collection}/${this.id}`;
  }

  readFields(): WireFields {
    return JSON.parse(this.fieldsText);
  }

  /** The value at a field path. A query names all that it compares, so that the text is read once for them. */
  comparable(fieldPath: string, all: readonly string[]): Comparable | undefined {
    if (!this.comparables || !Object.hasOwn(this.comparables, fieldPath)) {
      this.comparables = { ...this.comparables, ...this.readComparables(all) };
    }
    return this.comparables[fieldPath];
  }

  private readComparables(fieldPaths: readonly string[]): Record<string, Comparable | undefined> {
    const found: Record<string, Comparable | undefined> = {};
    const compositesStart = startOfComposites(this.fieldsText);
    let fields: WireFields | undefined;
    for (const path of fieldPaths) {
      const names = splitFieldPath(path);
      const [name = '', ...inner] = names;
      let value = inner.length
        ? undefined
        : findSimpleValue(this.fieldsText, name, compositesStart);
      if (value === undefined) {
        fields ??= this.readFields();
        value = fieldAt(fields, names);
      }
      found[path] = value ? toComparable(value) : undefined;
    }
    return found;
  }

  /** As the SDK reads it; `root` is the project's part of the resource name. */
  toWireText(root: string): string {
    const name = JSON.stringify(`${root}/${this.path}`);
    const created = microsToText(this.created);
    const updated = this.updated === this.created ? created : microsToText(this.updated);
    return `{"name":${name},"fields":${this.fieldsText},"createTime":"${created}","updateTime":"${updated}"}`;
  }
}
