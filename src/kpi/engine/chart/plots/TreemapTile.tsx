/*
 * Draws one treemap block: its rectangle, a disc with the rank, the wrapped label, the value and
 * the share. Font size and lines come from fitTileLabel; the vertical places are then worked out
 * from the block's bottom edge as well as from its top. The smaller the block, the more parts are
 * dropped, while the title keeps the full label, value and share.
 */
import { type ChartFigures, shareOf } from '@/kpi/engine/chart/chartFigures';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import { formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { pointMark } from '@/kpi/engine/chart/plots/pointMark';
import {
  fitTileLabel,
  LEAST_FONT_SIZE,
  LINE_HEIGHT,
  type TreemapBlock,
} from '@/kpi/engine/chart/plots/treemapItems';
import styles from './TreemapChart.module.css';

/** Units from the block's top to the first line of its label. */
const FIRST_LINE = 32;

/**
 * A side shorter than twice the inset becomes 0, since SVG allows no negative width or height.
 */
const inset = ({ x, y, width, height }: TreemapBlock, by: number) => ({
  x: x + by,
  y: y + by,
  width: Math.max(0, width - 2 * by),
  height: Math.max(0, height - 2 * by),
});

interface TreemapTileProps {
  block: TreemapBlock;
  clipId: string;
  largestFontSize: number;
  figures: ChartFigures;
  onSelect(point: ChartPoint): void;
}

export function TreemapTile({
  block,
  clipId,
  largestFontSize,
  figures,
  onSelect,
}: TreemapTileProps) {
  const { x, y, width, height, label, value, color, source } = block;
  const share = formatShare(shareOf(value, Math.max(0, figures.chartTotal)));
  const { lines, size } = fitTileLabel(block, largestFontSize);
  const lineY = (line: number) => y + FIRST_LINE + line * LINE_HEIGHT * size;
  // The value follows the label unless the bottom edge is nearer. With two lines of size 8 at y 0,
  // a height of 100 gives 52.92; a height of 50 gives 39.2, where only the first label line stays
  // clear.
  const valueY = Math.min(y + height - 1.35 * size, lineY(lines.length) + 3);
  // The share is held 5 units above the bottom. Where that brings it closer than 0.7 of the font
  // size to the value, it is left out below.
  const shareY = Math.min(y + height - 5, valueY + 1.2 * size);
  // In a low block the value moves up; a line that it would lie on is left to legend and title.
  const clearLines = lines.filter((_, place) => lineY(place) + 0.8 * size <= valueY);
  // Words need the disc's room and also a height above FIRST_LINE, because the first baseline lies
  // that far down.
  const hasDisc = width > 16 && height > 16;
  return (
    <g {...(source && pointMark(source, onSelect))}>
      <title>{`${label}: ${figures.formatChartValue(value)} · ${share}`}</title>
      <rect {...inset(block, 2)} rx={8} fill={color} />
      {hasDisc ? (
        <>
          <circle className={styles.disc} cx={x + 13} cy={y + 13} r={8} />
          <text className={styles.rank} x={x + 13} y={y + 15.5} fill={color}>
            {block.rank}
          </text>
        </>
      ) : null}
      {hasDisc && height > FIRST_LINE ? (
        <>
          <clipPath id={clipId}>
            <rect {...inset(block, 3)} rx={7} />
          </clipPath>
          <text className={styles.words} clipPath={`url(#${clipId})`} fill={block.textColor}>
            {clearLines.map((line, place) => (
              <tspan key={lineY(place)} x={x + 8} y={lineY(place)} fontSize={size}>
                {line}
              </tspan>
            ))}
            <tspan x={x + 8} y={valueY} fontSize={Math.max(LEAST_FONT_SIZE, 0.92 * size)}>
              {figures.formatChartValue(value, true)}
            </tspan>
            {shareY >= valueY + 0.7 * size ? (
              <tspan x={x + 8} y={shareY} fontSize={Math.max(3, 0.78 * size)} fillOpacity={0.85}>
                {share} del total
              </tspan>
            ) : null}
          </text>
        </>
      ) : null}
    </g>
  );
}
