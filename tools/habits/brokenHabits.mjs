// What neither the type check nor the linter sees. Each function takes one file and gives a line for each finding.
import { posix } from 'node:path';
import { transformSync } from 'oxc-transform-react';

const placeOf = (path, source, offset) => `${path}:${source.slice(0, offset).split('\n').length}`;

/**
 * Components and hooks that the React Compiler leaves as they are. Nothing is memoised by hand here, so each of them would
 * do all its work again at every key. 'use no memo' says that it is meant.
 */
export function skippedByCompiler(path, source) {
  const { compilationOutcomes = [] } = transformSync(path, source, {
    reactCompiler: { reportCompilationOutcomes: true },
  });
  return compilationOutcomes
    .filter(({ kind }) => kind === 'bailout' || kind === 'skipped')
    .map(
      ({ start, reason }) =>
        `${placeOf(path, source, start)}: the React Compiler skips ${functionNameAt(source, start)}: ${reason}`,
    );
}

function functionNameAt(source, start) {
  const declared = /^(?:async\s+)?function\s+(\w+)/.exec(source.slice(start));
  const assigned = /(?:const|let)\s+(\w+)[^;]*$/.exec(source.slice(0, start));
  return (declared ?? assigned)?.[1] ?? 'a function';
}

/** A folder that isn't named here is a subject, on floor 3. Helpers for tests stand above everything. */
const FLOORS = { core: 1, controls: 2, shell: 4, admin: 4, 'main.tsx': 4, testing: 5 };
const floorOf = (path) => FLOORS[path.split('/')[1]] ?? 3;

const RECORDS_AND_RULES = /^src\/core\/(records|rules)\//;
const SCREEN_OR_CLOUD = /^(react|firebase|src\/core\/cloud\/)/;

/** What is taken from where it must not come from, types included. */
export function forbiddenImports(path, source) {
  return importsOf(path, source).flatMap(({ target, start }) => {
    const place = placeOf(path, source, start);
    if (RECORDS_AND_RULES.test(path) && SCREEN_OR_CLOUD.test(target)) {
      return [`${place}: records and rules know neither React nor Firebase (${target}).`];
    }
    if (target.startsWith('src/') && floorOf(target) > floorOf(path)) {
      return [`${place}: floor ${floorOf(path)} takes nothing from above (${target}).`];
    }
    return [];
  });
}

/** Packages by their names, the project's own modules by their paths from the root. */
function importsOf(path, source) {
  return [...source.matchAll(/(?:\bfrom |\bimport[ (]\s*)'([^']+)'/g)].map((found) => {
    const request = found[1];
    const start = found.index;
    if (request.startsWith('@/')) return { target: `src/${request.slice(2)}`, start };
    if (!request.startsWith('.')) return { target: request, start };
    return { target: posix.join(posix.dirname(path), request), start };
  });
}

/** In a browser's own number field "12.500" is twelve and a half. */
export function browserNumberFields(path, source) {
  return [...source.matchAll(/\btype\??\s*[=:]\s*(?:\{[^{}]*)?["'`]number["'`]/g)].map(
    ({ index }) =>
      `${placeOf(path, source, index)}: type="number" misreads amounts; take controls/NumberField.`,
  );
}
