/** The first that fits holds. */
const SYMBOLS: readonly (readonly [RegExp, string])[] = [
  [/uturn-right/, '↷'],
  [/uturn/, '↶'],
  [/roundabout-right/, '↻'],
  [/roundabout/, '↺'],
  [/slight-left/, '↖'],
  [/slight-right/, '↗'],
  [/left/, '↰'],
  [/right/, '↱'],
  [/merge|ramp|fork/, '↗'],
];

/** One arrow character for a maneuver code of the directions service. */
export function maneuverSymbol(code = ''): string {
  const name = code.toLowerCase().replaceAll('_', '-');
  return SYMBOLS.find(([form]) => form.test(name))?.[1] ?? '↑';
}
