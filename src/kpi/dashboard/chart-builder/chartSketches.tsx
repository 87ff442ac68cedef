/*
 * Draws a small sample picture for each chart type, with invented values and the colours and line
 * settings of the chart being designed. `CHART_SKETCHES` leads from a type id to its component,
 * and all of them take the same props and use what they need. The line types share one SVG box of
 * 100 by 50 units and one way of filling the area below; the others are mostly plain elements
 * sized in per cent.
 */
import { type ComponentType, type ReactNode, useId } from 'react';
import type { ChartLineLook } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import styles from './chartBuilder.module.css';

interface SketchProps {
  /**
   * Called with the sample values of the bars and the list, which lie between 36 and 80.
   */
  colorOf(percent: number): string;
  low: string;
  middle: string;
  high: string;
  /** Low bars are paler. */
  fades: boolean;
  /**
   * Read by the line, area and spline sketches only.
   */
  line: ChartLineLook;
}

/**
 * Both curves run from x 0 to x 100 and are left open, because `Fill` closes them by going down to
 * y 50 and back to x 0.
 */
const CURVE = 'M0 40Q20 30 30 35T50 25T70 30T100 20';
const SPLINE = 'M0 36Q16 30 26 34T46 18T70 22T100 17';

const Box = ({ children }: { children: ReactNode }) => (
  <svg
    viewBox="0 0 100 50"
    fill="none"
    strokeLinecap="round"
    strokeLinejoin="round"
    aria-hidden="true"
  >
    {children}
  </svg>
);

/** The area under a curve, as far up as the fill reaches. */
function Fill(props: { curve: string; color: string; alpha: number; line: ChartLineLook }) {
  // The id must be unique on the page, or one sketch could be clipped by the shape of another. The
  // hook stands before the early return because hooks have to run in the same order on each
  // render.
  const id = useId();
  if (!props.line.fill) return null;
  // The box is 50 units high, so half the percentage is the height: 60% gives 30 units, and the
  // clip starts at y 20. `alpha` counts from 0 to 255, so 0x26 is 38 and an opacity of about 0.15.
  const height = props.line.fillSize / 2;
  return (
    <>
      <clipPath id={id}>
        <rect y={50 - height} width="100" height={height} />
      </clipPath>
      <path
        d={`${props.curve}V50H0Z`}
        fill={props.color}
        fillOpacity={props.alpha / 255}
        clipPath={`url(#${id})`}
      />
    </>
  );
}

const Track = ({ percent, color }: { percent: number; color: string }) => (
  <div className={styles.track}>
    <div style={{ width: `${percent}%`, backgroundColor: color }} />
  </div>
);

/**
 * The values serve as keys as well, so they must differ from one another. With fading, the bar of
 * 40 gets an opacity of 0.64 and the bar of 80 gets 0.88.
 */
const Bars = ({ colorOf, fades }: SketchProps) => (
  <div className={styles.bars}>
    {[40, 65, 50, 80, 55, 70].map((value) => (
      <div
        key={value}
        style={{
          height: `${value}%`,
          backgroundColor: colorOf(value),
          opacity: fades ? 0.4 + value * 0.006 : 1,
        }}
      />
    ))}
  </div>
);

const HorizontalBars = ({ colorOf }: SketchProps) =>
  [80, 60, 45, 70].map((value) => <Track key={value} percent={value} color={colorOf(value)} />);

/**
 * The circles sit on corners of the straight path, so the two have to move together.
 */
const Line = ({ middle, high, line }: SketchProps) => (
  <Box>
    <Fill curve={CURVE} color={middle} alpha={0x26} line={line} />
    <path d="M0 40 20 30 30 35 50 25 70 30 100 20" stroke={high} strokeWidth={line.width} />
    {line.points && (
      <g fill="white" stroke={high} strokeWidth={line.pointBorder}>
        <circle cx="20" cy="30" r="1.8" />
        <circle cx="50" cy="25" r="1.8" />
        <circle cx="100" cy="20" r="1.8" />
      </g>
    )}
  </Box>
);

/**
 * The line is a little thinner than the setting: 3.4 gives 2.89. The lower limit of 1 takes effect
 * at the thinnest setting, where 0.85 would remain. Points are not drawn here.
 */
const Area = ({ middle, high, line }: SketchProps) => (
  <Box>
    <Fill curve={CURVE} color={middle} alpha={0x30} line={line} />
    <path d={CURVE} stroke={high} strokeWidth={Math.max(1, 0.85 * line.width)} />
  </Box>
);

/**
 * The curve is drawn twice, blurred below and sharp on top, which makes the glow. The filter area
 * is enlarged upwards and downwards because the curve is flat and the blur would be cut off. The
 * circles sit on the points (46, 18) and (100, 17) of `SPLINE`.
 */
function Spline({ low, middle, high, line }: SketchProps) {
  const id = useId();
  return (
    <Box>
      <linearGradient id={`${id}-colors`}>
        <stop offset="0%" stopColor={low} />
        <stop offset="52%" stopColor={middle} />
        <stop offset="100%" stopColor={high} />
      </linearGradient>
      <filter id={`${id}-glow`} y="-50%" height="200%">
        <feGaussianBlur stdDeviation="1.4" />
      </filter>
      <Fill curve={SPLINE} color={middle} alpha={0x20} line={line} />
      <g stroke={`url(#${id}-colors)`} strokeWidth={Math.max(1.2, 1.18 * line.width)}>
        <path d={SPLINE} filter={`url(#${id}-glow)`} />
        <path d={SPLINE} />
      </g>
      {line.points && (
        <g fill="white" strokeWidth={line.pointBorder}>
          <circle cx="46" cy="18" r="2.3" stroke={middle} />
          <circle cx="100" cy="17" r="2.3" stroke={high} />
        </g>
      )}
    </Box>
  );
}

const Pareto = ({ high }: SketchProps) =>
  [84, 63, 44, 27].map((value, place) => (
    <div key={value} className={styles.rank}>
      <b style={{ color: high }}>{place + 1}</b>
      <Track percent={value} color={high} />
      {value}%
    </div>
  ));

const List = ({ colorOf }: SketchProps) =>
  [72, 51, 36].map((value, place) => (
    <div key={value} className={styles.rank} style={{ color: colorOf(value) }}>
      <b className={styles.dot} style={{ backgroundColor: colorOf(value) }}>
        {place + 1}
      </b>
      <Track percent={value} color={colorOf(value)} />
      {value}%
    </div>
  ));

/**
 * One colour in six opacities stands for the different values; the opacities are also the keys.
 */
const Mosaic = ({ high }: SketchProps) => (
  <div className={styles.tiles}>
    {[0.95, 0.75, 0.62, 0.5, 0.38, 0.26].map((opacity) => (
      <div key={opacity} style={{ backgroundColor: high, opacity }} />
    ))}
  </div>
);

const Lollipops = ({ high }: SketchProps) =>
  [88, 68, 47, 29].map((value) => (
    <div key={value} className={styles.stem} style={{ color: high }}>
      <div style={{ width: `${value}%` }} />
    </div>
  ));

/**
 * Three tiles follow the chart's colours; the last two are fixed and stay the same for any
 * palette.
 */
const Treemap = ({ low, middle, high }: SketchProps) => (
  <div className={`${styles.tiles} ${styles.treemap}`}>
    <div style={{ backgroundColor: high }} />
    <div style={{ backgroundColor: middle }} />
    <div style={{ backgroundColor: low }} />
    <div style={{ backgroundColor: '#8b5cf6' }} />
    <div style={{ backgroundColor: '#f97316' }} />
  </div>
);

/**
 * `pathLength` makes the dashes count in per cent: 58 drawn, 42 left open. The rotation moves the
 * start from the right to the top. Radius 30 plus half the stroke of 14 is 37, which just fills
 * the box.
 */
const Donut = ({ high }: SketchProps) => (
  <svg className={styles.donut} viewBox="0 0 74 74" strokeWidth="14" aria-hidden="true">
    <circle cx="37" cy="37" r="30" fill="white" stroke="#e2e8f0" />
    <circle
      cx="37"
      cy="37"
      r="30"
      fill="none"
      stroke={high}
      pathLength="100"
      strokeDasharray="58 42"
      transform="rotate(-90 37 37)"
    />
  </svg>
);

/** By the ids of `KPI_CHART_TYPES`. */
export const CHART_SKETCHES = new Map<string, ComponentType<SketchProps>>([
  ['BAR', Bars],
  ['HORIZONTAL_BAR', HorizontalBars],
  ['LINE', Line],
  ['AREA', Area],
  ['SPLINE_PRO', Spline],
  ['PARETO', Pareto],
  ['SIMPLE_LIST', List],
  ['HEATMAP', Mosaic],
  ['PRODUCT_TREND', Lollipops],
  ['TREEMAP', Treemap],
  ['DONUT', Donut],
]);
