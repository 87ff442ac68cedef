// biome-ignore format: seven to a line
const PALETTE = [
  '#ef4444', '#f97316', '#eab308', '#84cc16', '#22c55e', '#10b981', '#06b6d4',
  '#3b82f6', '#6366f1', '#8b5cf6', '#a855f7', '#d946ef', '#ec4899', '#f43f5e',
];

const NAMELESS = '#475569';

/** The colour of the route at that place of the shown list. */
export const routePlaceColor = (place: number): string =>
  PALETTE[place % PALETTE.length] ?? NAMELESS;

/** The colour of a route outside the shown list. */
export function routeNameColor(name = ''): string {
  const hash = name.split('').reduce((sum, unit) => unit.charCodeAt(0) + (sum << 5) - sum, 0);
  return name ? routePlaceColor(Math.abs(hash)) : NAMELESS;
}
