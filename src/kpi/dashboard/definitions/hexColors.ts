/** "#" and three or six hex digits: what the builders store. To read or mix one, see `engine/chart/chartColors`. */
export function isHexColor(value: unknown): value is string {
  return typeof value === 'string' && /^#(?:[\da-f]{3}){1,2}$/i.test(value);
}
