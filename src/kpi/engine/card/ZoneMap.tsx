/*
 * Draws a zone's outline as an SVG over a street grid, or a short message on that grid when there
 * is no outline. The layers are stacked from back to front: background, grid, surroundings,
 * polygon and centre mark. The outline's points are used unchanged as viewBox units, so they must
 * have been projected for the same width and height.
 */
import styles from '@/kpi/engine/card/TopZoneCard.module.css';
import type { ZoneOutline } from '@/kpi/engine/card/topZone';
import { positions } from '@/kpi/engine/card/visuals/visualGeometry';
import { ZoneSurroundings } from '@/kpi/engine/card/ZoneSurroundings';

/**
 * The id ends up in the names of two gradients and a filter, which url(#...) looks up in the whole
 * document. With a repeated id, one map could take the fill of another, in that card's colour.
 * buildCardView reduces it to characters that need no escaping there.
 */
interface ZoneMapProps {
  /** Unique on the screen. */
  id: string;
  width: number;
  height: number;
  outline: ZoneOutline | null;
}

/** A zone's outline, in the current text colour, on a made-up street map. */
export function ZoneMap({ id, width, height, outline }: ZoneMapProps) {
  // With rows from 0 to 5 the lines run from 18 to height - 18; at a height of 176 they lie 28
  // apart.
  const rows = positions(6).map((row) => `M0 ${18 + (row * (height - 36)) / 5}H${width}`);
  // Likewise, columns from 0 to 4 run from 24 to width - 24, which is 58 apart at a width of 280.
  const columns = positions(5).map((column) => `M${24 + (column * (width - 48)) / 4} 0V${height}`);
  // The polygon is drawn twice on the same points: the thin white line comes second, so that it
  // lies along the middle of the wider coloured edge.
  return (
    <svg
      className={styles.map}
      viewBox={`0 0 ${width} ${height}`}
      role="img"
      aria-label="Trazado de la zona"
    >
      <defs>
        <linearGradient id={`zone-bg-${id}`} x2={0} y2={1}>
          <stop stopColor="#f8fbff" />
          <stop offset={1} stopColor="#eef4fb" />
        </linearGradient>
        <linearGradient id={`zone-fill-${id}`} x2={0} y2={1}>
          <stop stopColor="currentColor" stopOpacity={0.3} />
          <stop offset={1} stopColor="currentColor" stopOpacity={0.14} />
        </linearGradient>
        <filter id={`zone-shadow-${id}`}>
          <feDropShadow
            dx={0}
            dy={10}
            stdDeviation={10}
            floodColor="currentColor"
            floodOpacity={0.16}
          />
        </filter>
      </defs>
      <rect width={width} height={height} fill={`url(#zone-bg-${id})`} />
      <path className={styles.grid} d={rows.join('')} opacity={0.08} />
      <path className={styles.grid} d={columns.join('')} opacity={0.06} />
      {outline ? (
        <>
          <ZoneSurroundings width={width} height={height} outline={outline} />
          <g strokeLinejoin="round">
            <polygon
              points={outline.pointsText}
              fill={`url(#zone-fill-${id})`}
              filter={`url(#zone-shadow-${id})`}
              stroke="currentColor"
              strokeWidth={1.5}
            />
            <polygon
              points={outline.pointsText}
              fill="none"
              stroke="white"
              strokeWidth={0.55}
              opacity={0.55}
            />
          </g>
          <g transform={`translate(${outline.centroid.x} ${outline.centroid.y})`}>
            <circle r={11} fill="white" opacity={0.78} />
            <circle r={6.5} fill="currentColor" />
            <circle r={2.4} fill="white" />
            <circle r={18} fill="none" stroke="currentColor" strokeWidth={0.8} opacity={0.2} />
          </g>
        </>
      ) : (
        <text x={width / 2} y={height / 2 + 4}>
          Sin trazado de zona
        </text>
      )}
    </svg>
  );
}
