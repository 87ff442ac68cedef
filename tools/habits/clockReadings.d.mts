/**
 * Types the check; `sources` maps each module's path to its text.
 */
export function clockReadings(sources: ReadonlyMap<string, string>): string[];
