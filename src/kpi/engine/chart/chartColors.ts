import { clamp } from '@/core/functions/clamp';

/** Of a chart that is given no colour. */
export const DEFAULT_CHART_COLOR = '#3b82f6';

// biome-ignore format: five to a line
const MOSAIC_PALETTE = [
  '#8FD3FF', '#FFF8E4', '#C7E8FA', '#F3FBDD', '#EE79E8',
  '#FFE34F', '#999FEC', '#AEF000', '#C91057', '#FFA62F',
  '#3741DF', '#09AA4A', '#57001E', '#F4510B', '#0B086B',
  '#00450B', '#71D7CF', '#FFC978', '#B7A4F4', '#72C7A0',
];

// biome-ignore format: five to a line
const SERIES_PALETTE = [
  '#45B7F0', '#F2C62D', '#2F91D0', '#72C72C', '#E653D8',
  '#FFD42A', '#716FE2', '#89E600', '#D3135A', '#FF9B21',
  '#3D45E5', '#18AD4A', '#780027', '#FA4B0B', '#17107B',
  '#0A5B16', '#31C8BD', '#FFBE58', '#9A78E5', '#48B982',
];

type Channels = readonly [red: number, green: number, blue: number];

/** Three or six hexadecimal digits, with or without "#"; null for any other colour. */
function parseHexColor(color: string): Channels | null {
  const digits = String(color).replace('#', '').trim();
  if (!/^([\da-f]{3}){1,2}$/i.test(digits)) return null;
  const bits = Number.parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16);
  return [bits >> 16, (bits >> 8) & 255, bits & 255];
}

/** An "rgba(…)" text; a colour that isn't hexadecimal comes back unchanged. */
export function withAlpha(color: string, alpha: number): string {
  const channels = parseHexColor(color);
  return channels ? `rgba(${channels.join(', ')}, ${clamp(alpha, 0, 1)})` : color;
}

/** "#rrggbb"; `from` unchanged when either colour can't be read. */
export function mixColors(from: string, to: string, fraction: number): string {
  const [start, end] = [parseHexColor(from), parseHexColor(to)];
  if (!start || !end) return from;
  const way = clamp(fraction, 0, 1);
  const mix = (channel: 0 | 1 | 2) =>
    Math.round(start[channel] + (end[channel] - start[channel]) * way)
      .toString(16)
      .padStart(2, '0');
  return `#${mix(0)}${mix(1)}${mix(2)}`;
}

/** Toward white. */
export const tintColor = (color: string, fraction: number): string =>
  mixColors(color, '#ffffff', fraction);

/** Toward black. */
export const shadeColor = (color: string, fraction: number): string =>
  mixColors(color, '#000000', fraction);

/** Each further round through the palette lies a step further from it: odd ones darker, even ones lighter. */
function colorInRounds(palette: readonly string[], index: number, step: number, most: number) {
  const color = palette[index % palette.length] ?? DEFAULT_CHART_COLOR;
  const round = Math.floor(index / palette.length);
  if (round === 0) return color;
  return (round % 2 ? shadeColor : tintColor)(color, Math.min(most, step * round));
}

/** Colours of the treemap; 20, then varied. */
export const paletteColor = (index: number): string =>
  colorInRounds(SERIES_PALETTE, index, 0.03, 0.16);

/** Colours of the intensity mosaic; 20, then varied. */
export const mosaicColor = (index: number): string =>
  colorInRounds(MOSAIC_PALETTE, index, 0.035, 0.18);

/** Readable text colour on a fill inside a chart. */
export function chartContrastText(fill: string): string {
  const channels = parseHexColor(fill);
  if (!channels) return '#0F172A';
  const [red, green, blue] = channels;
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255 > 0.58 ? '#172033' : '#FFFFFF';
}
