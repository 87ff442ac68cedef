/**
 * Types the checks for TypeScript callers; an empty array means no finding.
 */
export function skippedByCompiler(path: string, source: string): string[];
export function forbiddenImports(path: string, source: string): string[];
export function browserNumberFields(path: string, source: string): string[];
