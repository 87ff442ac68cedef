export interface PlotPoint {
  x: number;
  y: number;
}

/** SVG path data of a column with round upper corners. */
export function roundedTopBarPath(
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
): string {
  const [right, bottom] = [x + width, y + height];
  if (height < 2) return `M ${x},${bottom} L ${x},${y} L ${right},${y} L ${right},${bottom} Z`;
  const corner = Math.min(radius, width / 2, height / 2);
  return [
    `M ${x},${bottom}`,
    `L ${x},${y + corner}`,
    `Q ${x},${y} ${x + corner},${y}`,
    `L ${right - corner},${y}`,
    `Q ${right},${y} ${right},${y + corner}`,
    `L ${right},${bottom}`,
    'Z',
  ].join(' ');
}

/** SVG path data; a closed area with a baseline, "" below two points. */
export function polylinePath(points: readonly PlotPoint[], baselineY?: number): string {
  const [first, last] = [points[0], points.at(-1)];
  if (!first || !last || points.length < 2) return '';
  const line = `M ${points.map(({ x, y }) => `${x},${y}`).join(' L ')}`;
  return baselineY === undefined
    ? line
    : `${line} L ${last.x},${baselineY} L ${first.x},${baselineY} Z`;
}
