// What neither the type check nor the linter sees. Each function takes one file and gives a line for each finding.
import { existsSync } from 'node:fs';
import { posix } from 'node:path';
import { transformSync } from 'oxc-transform-react';
import { parseSync } from 'vite';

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

/** Values taken from where they must not come from. */
export function forbiddenImports(path, source, exists = existsSync) {
  const isInCore = path.startsWith('src/core/');
  return valueImports(path, source).flatMap(({ target, start }) => {
    const place = placeOf(path, source, start);
    if (isInCore && !target.startsWith('src/core/')) {
      return [`${place}: core takes types from other folders, never values (${target}).`];
    }
    const isBuilt = ['', '.ts', '.tsx'].some((ending) => exists(target + ending));
    if (!isBuilt && exists(`${target.replace(/^src/, 'contracts')}.d.ts`)) {
      return [`${place}: ${target} is only declared so far, and a value from it breaks the build.`];
    }
    return [];
  });
}

/** The project's own modules that a file needs at run time, by their paths from the root. */
function valueImports(path, source) {
  const { staticImports, staticExports, dynamicImports } = parseSync(path, source).module;
  const requests = [
    ...staticImports
      .filter(({ entries }) => !entries.length || entries.some(({ isType }) => !isType))
      .map(({ moduleRequest }) => moduleRequest),
    ...staticExports
      .flatMap(({ entries }) => entries)
      .filter(({ moduleRequest, isType }) => moduleRequest && !isType)
      .map(({ moduleRequest }) => moduleRequest),
    ...dynamicImports.map(({ moduleRequest }) => moduleRequest),
  ];
  const starts = new Map(
    requests.map(({ start, end }) => [source.slice(start + 1, end - 1), start]),
  );
  return [...starts].flatMap(([request, start]) => {
    if (request.startsWith('@/')) return [{ target: `src/${request.slice(2)}`, start }];
    if (!request.startsWith('.')) return [];
    return [{ target: posix.join(posix.dirname(path), request), start }];
  });
}
