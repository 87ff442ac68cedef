const DARKER = new Map([
  ['#3b82f6', '#2563eb'],
  ['#f59e0b', '#d97706'],
  ['#10b981', '#059669'],
  ['#8b5cf6', '#7c3aed'],
  ['#ef4444', '#dc2626'],
]);

/**
 * A CSS gradient from the colour to a darker one, for an element whose `color` is that colour.
 * The stored text itself stays out of it: in a background it could name a picture to fetch.
 */
export function accentGradient(color: string): string {
  const end = DARKER.get(color) ?? 'color-mix(in srgb, currentColor 80%, transparent)';
  return `linear-gradient(currentColor, ${end})`;
}
