/*
 * Places decoration around a zone's outline by plain arithmetic on its bounds, its centroid and
 * the size of the drawing. Nothing is random, so the same zone gets the same picture at each
 * render. ZoneMap puts the result in its SVG before the polygon, which therefore lies on top.
 */
import styles from '@/kpi/engine/card/TopZoneCard.module.css';
import type { ZoneOutline } from '@/kpi/engine/card/topZone';

interface ZoneSurroundingsProps {
  width: number;
  height: number;
  outline: ZoneOutline;
}

/** Blocks, roads and pins that make an outline look like a map. They stand for nothing real. */
export function ZoneSurroundings({ width: w, height: h, outline }: ZoneSurroundingsProps) {
  const { minX, maxX, minY, maxY } = outline;
  const { x: cx, y: cy } = outline.centroid;
  // The first four blocks hang on the corners of the outline's bounding box, the other four stand
  // at fixed shares of the drawing. A block may start outside it: a minX of 6 puts the first at
  // -26. The turn is also the React key, so no two may be equal.
  const blocks = [
    { x: minX - 32, y: minY - 22, width: 28, height: 16, turn: -8 },
    { x: maxX + 8, y: minY - 10, width: 26, height: 14, turn: 10 },
    { x: minX - 26, y: maxY + 10, width: 22, height: 13, turn: 6 },
    { x: maxX + 10, y: maxY + 16, width: 30, height: 16, turn: -6 },
    { x: 0.18 * w, y: 0.42 * h, width: 18, height: 11, turn: -12 },
    { x: 0.76 * w, y: 0.34 * h, width: 20, height: 12, turn: 14 },
    { x: 0.44 * w, y: 0.12 * h, width: 24, height: 12, turn: 8 },
    { x: 0.54 * w, y: 0.8 * h, width: 26, height: 13, turn: -10 },
  ];
  // Both curves cross the centroid's x, one 14 above it and one 18 below. S mirrors the last
  // control point, so the line has no kink there.
  const avenues = `
    M10 ${cy - 22} C${0.22 * w} ${cy - 36} ${0.38 * w} ${cy - 8} ${cx} ${cy - 14}
    S${0.82 * w} ${cy - 36} ${w - 10} ${cy - 18}
    M18 ${cy + 24} C${0.24 * w} ${cy + 8} ${0.42 * w} ${cy + 42} ${cx} ${cy + 18}
    S${0.82 * w} ${cy + 6} ${w - 14} ${cy + 28}`;
  // These run from top to bottom, with x taken from the centroid and the bends from the height.
  const streets = `
    M${cx - 34} 10 C${cx - 18} ${0.28 * h} ${cx - 8} ${0.48 * h} ${cx - 18} ${h - 10}
    M${cx + 28} 16 C${cx + 18} ${0.24 * h} ${cx + 34} ${0.54 * h} ${cx + 12} ${h - 18}`;
  // One pin for each side of the bounding box. The size serves as the key, so the sizes must stay
  // different.
  const pins = [
    { x: minX - 18, y: cy - 20, size: 4.2 },
    { x: maxX + 16, y: cy - 10, size: 4.6 },
    { x: cx + 12, y: minY - 16, size: 4 },
    { x: cx - 20, y: maxY + 18, size: 4.4 },
  ];
  // Each road is stroked twice from one path, and the narrower stroke has to come second to lie on
  // top.
  return (
    <>
      {blocks.map(({ x, y, width, height, turn }) => (
        <g key={turn} className={styles.block} transform={`translate(${x} ${y}) rotate(${turn})`}>
          <rect width={width} height={height} rx={3.5} />
          <rect x={2} y={2} width={width - 4} height={height - 4} rx={2.5} />
        </g>
      ))}
      <g className={styles.road}>
        <path d={avenues} strokeWidth={4.2} />
        <path d={avenues} strokeWidth={1.7} />
      </g>
      <g className={styles.road}>
        <path d={streets} strokeWidth={3} />
        <path d={streets} strokeWidth={1.2} />
      </g>
      {pins.map(({ x, y, size }) => (
        <g key={size} transform={`translate(${x} ${y})`} fill="white">
          <circle r={size + 2.4} opacity={0.72} />
          <circle r={size} className={styles.pin} />
          <circle r={0.42 * size} />
        </g>
      ))}
    </>
  );
}
