import { expect, test } from 'vitest';
import { forbiddenImports, skippedByCompiler } from './brokenHabits.mjs';

test('a component that the compiler skips is named with the cause, unless it opts out', () => {
  const component = (directive: string) => `
    export function SaveButton({ save, done }) {
      ${directive}
      const press = async () => { try { await save(); } finally { done(); } };
      return <button onClick={press} />;
    }`;
  expect(skippedByCompiler('src/SaveButton.tsx', component(''))).toEqual([
    expect.stringMatching(/^src\/SaveButton.tsx:2: .* skips SaveButton: .*finally/),
  ]);
  expect(skippedByCompiler('src/SaveButton.tsx', component("'use no memo';"))).toEqual([]);
});

test.each([
  ["import { a } from '@/orders/a';", true],
  ["import { a, type B } from '../../orders/a';", true],
  ["import '@/orders/a';", true],
  ["export { a } from '@/orders/a';", true],
  ["export * from '../../orders/a';", true],
  ["const load = () => import('@/orders/a');", true],
  ["import type { B } from '@/orders/a';", false],
  ["export type { B } from '@/orders/a';", false],
  ["type A = typeof import('@/orders/a');", false],
  ["import { a } from '../text/a'; import { b } from 'react';", false],
])('in the core, %s is refused: %s', (source, isRefused) => {
  expect(forbiddenImports('src/core/lists/b.ts', source)).toHaveLength(isRefused ? 1 : 0);
});

test('a value from a module that is only declared is refused', () => {
  const onlyDeclared = (path: string) => path === 'contracts/orders/a.d.ts';
  expect(
    forbiddenImports('src/admin/b.ts', "import { a } from '@/orders/a';", onlyDeclared),
  ).toEqual([expect.stringContaining('src/orders/a is only declared')]);
});
