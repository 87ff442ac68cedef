import { expect, test } from 'vitest';
import { releaseText } from './releaseFiles';

test('a release is named after its moment in Colombia', () => {
  const builtAt = new Date('2026-08-17T02:46:17.470Z');
  expect(releaseText('2.0.86', builtAt)).toBe('2.0.86-20260816214617');
});
