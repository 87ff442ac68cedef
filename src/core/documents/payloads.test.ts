import { deleteField, serverTimestamp, Timestamp } from 'firebase/firestore';
import { describe, expect, test } from 'vitest';
import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { requireDocumentId } from '@/core/documents/documentIds';

test('a payload loses what has no value and keeps what the database understands', () => {
  const values = [new Date(), Timestamp.now(), serverTimestamp(), deleteField()];
  const cleaned = stripUndefinedDeep({
    lines: [1, undefined, { a: undefined, b: null }],
    values,
    none: undefined,
  });
  expect(cleaned).toEqual({ lines: [1, { b: null }], values });
  expect('none' in cleaned).toBe(false);
  for (const [index, value] of values.entries()) expect(cleaned.values[index]).toBe(value);
});

describe('an id that somebody typed', () => {
  test('is trimmed', () => expect(requireDocumentId(' C-001 ')).toBe('C-001'));
  test.each(['', ' ', '.', '..', 'a/b', '/'])('is refused when it is "%s"', (id) => {
    expect(() => requireDocumentId(id)).toThrow();
  });
});
