/*
 * Feeds short made-up modules to the three checks and looks at the lines they return. No source
 * file is read: the path is only a string, yet it decides the floor and appears in the finding.
 * The two tables count findings, one or none, while the compiler's test also looks at place, name
 * and cause.
 */
import { expect, test } from 'vitest';
import { browserNumberFields, forbiddenImports, skippedByCompiler } from './brokenHabits.mjs';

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

// The folder sets the floor: '../../controls/a' seen from src/core/lists is src/controls/a, floor
// 2 above floor 1, so it is refused. The cloud client shares floor 1 with the rules and is refused
// by their own ban.
test.each([
  ['core/lists/b.ts', "import { a } from '@/orders/a';", true],
  ['core/lists/b.ts', "import type { B } from '../../controls/a';", true],
  ['core/lists/b.ts', "export * from '../../orders/a';", true],
  ['core/lists/b.ts', "import { a } from '../text/a'; import { b } from 'react';", false],
  ['core/records/b.ts', "import type { Timestamp } from 'firebase/firestore';", true],
  ['core/rules/b.ts', "import { db } from '@/core/cloud/cloudClient';", true],
  ['controls/B.tsx', "import '@/orders/a.css';", true],
  ['orders/b.ts', "const load = () => import(\n'@/admin/a');", true],
  ['orders/b.ts', "type A = typeof import('@/shell/a');", true],
  ['orders/b.ts', "import { a } from '@/controls/a'; import { c } from '@/clients/c';", false],
  ['shell/b.ts', "import { a } from '@/admin/a';", false],
  ['shell/b.ts', "import { anOrder } from '@/testing/sampleRecords';", true],
])('in %s, %s is refused: %s', (path, source, isRefused) => {
  expect(forbiddenImports(`src/${path}`, source)).toHaveLength(isRefused ? 1 : 0);
});

test.each([
  ['<input className="input" type="number" />', true],
  ["<input type={isFocused ? 'number' : 'text'} />", true],
  ["<input {...{ type: 'number' }} />", true],
  ["<input type=\"text\" value={typeof value === 'number' ? value : ''} />", false],
])('%s is refused: %s', (source, isRefused) => {
  expect(browserNumberFields('src/B.tsx', source)).toHaveLength(isRefused ? 1 : 0);
});
