/*
 * Evaluates grants against one request: which keys the person holds, whether the conditions fit
 * the document, and which fields a write alters. `grantHolds` checks keys first and then every
 * condition through `holds`, which tells the forms apart by their property names. Field coverage
 * is separate, so that a caller can combine several grants for one write.
 */
import { isDeepStrictEqual } from 'node:util';
import type { AccessRequest, Fields } from '../../contract';
import { type Person, textOf } from '../person';
import type { Condition, Grant } from './accessRow';

const idOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** Names of the top-level fields in which the two differ. */
export function alteredFields(before: Fields | null, after: Fields | null): string[] {
  // Names from both sides are needed to notice removed fields: {a: 1, b: 2} against {a: 1, c: 3}
  // gives b and c. With `before` null, each field that has a value counts as altered.
  const names = new Set([...Object.keys(before ?? {}), ...Object.keys(after ?? {})]);
  return [...names].filter((name) => !isDeepStrictEqual(before?.[name], after?.[name]));
}

function holds(condition: Condition, request: AccessRequest, person: Person): boolean {
  const { before, after, path, read } = request;
  const document = after ?? before;
  /** Before and after, as far as there is a document. */
  const everyState = (test: (fields: Fields) => boolean) =>
    [before, after].every((fields) => fields === null || test(fields));

  if ('isOneOf' in condition) {
    return condition.isOneOf.includes(textOf(document?.[condition.field]));
  }
  // Goes by truthiness, so 0 and `false` count as empty too.
  if ('isSet' in condition) return !!document?.[condition.isSet];
  if ('doesNotBecome' in condition) {
    const { field, doesNotBecome } = condition;
    // With "x" as the value, "y" to "x" fails, while "x" to "x" passes.
    return after?.[field] !== doesNotBecome || before?.[field] === doesNotBecome;
  }
  // A new document has no `before`, so this holds for it.
  if ('wasNot' in condition) return before?.[condition.field] !== condition.wasNot;
  if ('isOwn' in condition)
    return everyState((fields) => fields[condition.isOwn] === person.userId);
  if ('isAmong' in condition) {
    // Looks at `before` alone, so nobody gets in by adding themselves in the same write.
    const people = before?.[condition.isAmong];
    return Array.isArray(people) && people.includes(person.userId);
  }
  if ('becomesOwn' in condition) return after?.[condition.becomesOwn] === person.userId;
  if ('isOwnThrough' in condition) {
    const { isOwnThrough, collection, owner, until } = condition;
    return everyState((fields) => {
      const id = textOf(fields[isOwnThrough]);
      const named = id === '' ? null : read(`${collection}/${id}`);
      // Only an exact `true` in `until` ends the right; a missing flag leaves it open.
      return named?.[owner] === person.userId && !(until && named[until] === true);
    });
  }
  if ('idIsOneOf' in condition) {
    // With `userId` "u7", "{userId}_a" becomes "u7_a".
    const filled = (id: string) => id.replace(/\{(\w+)\}/g, (_, name) => textOf(document?.[name]));
    return condition.idIsOneOf.map(filled).includes(idOf(path));
  }
  const pattern = 'idMatches' in condition ? condition.idMatches : condition.idDoesNotMatch;
  // The group makes both anchors apply to each alternative of a pattern such as "a|b". Case is
  // ignored. The comparison turns the result round for `idDoesNotMatch`.
  return new RegExp(`^(?:${pattern})$`, 'i').test(idOf(path)) === 'idMatches' in condition;
}

export const holdsKeys = ({ keys, together }: Grant, person: Person): boolean =>
  (!keys || person.holdsAny(keys)) && (!together || person.holdsAny(together));

export const grantHolds = (grant: Grant, request: AccessRequest, person: Person): boolean =>
  holdsKeys(grant, person) &&
  (grant.when ?? []).every((condition) => holds(condition, request, person));

/** Whether the grant lets a write touch the field. */
export const coversField = ({ fields, except }: Grant, field: string): boolean =>
  fields ? fields.includes(field) : !except?.includes(field);
