/** Whole pixels. */
export const scaledSize = (base: number, least: number, scale: number): number =>
  Math.max(least, Math.round(base * scale));

/** 0, 1, 2, … */
export const positions = (count: number): number[] =>
  Array.from({ length: count }, (_, place) => place);

export const litCount = (barPercent: number, count: number): number =>
  Math.round((barPercent * count) / 100);

/** On a drawing of 120 by 120; turns run clockwise from the top. */
function pointOnCircle(radius: number, turns: number) {
  const angle = (turns - 0.25) * 2 * Math.PI;
  return `${(60 + radius * Math.cos(angle)).toFixed(2)},${(60 + radius * Math.sin(angle)).toFixed(2)}`;
}

export const hexagonPoints = (radius: number): string =>
  positions(6)
    .map((corner) => pointOnCircle(radius, corner / 6))
    .join(' ');

export const RADAR_RADIUS = 52;

/** From the innermost outwards. */
export function radarLevels(barPercent: number) {
  return positions(5).map((level) => {
    const isLit = barPercent >= (level + 1) * 20;
    return {
      points: hexagonPoints((RADAR_RADIUS * (level + 1)) / 5),
      isLit,
      opacity: isLit ? 0.12 + 0.08 * level : 0.3,
    };
  });
}

const TICKS = 32;

export function ringTicks(barPercent: number) {
  const lit = litCount(barPercent, TICKS);
  return positions(TICKS).map((tick) => ({
    path: `M${pointOnCircle(43, tick / TICKS)}L${pointOnCircle(58, tick / TICKS)}`,
    isLit: tick < lit,
    opacity: tick < lit ? 0.64 + (tick / lit) * 0.36 : 0.8,
  }));
}

const PULSES = 14;

/** The first is always lit. Heights in pixels. */
export function pulseColumns(barPercent: number, scale: number) {
  const lit = Math.max(litCount(barPercent, PULSES), 1);
  return positions(PULSES).map((place) => ({
    place,
    isLit: place < lit,
    height: scaledSize(20 + ((11 * place) % 42) + (place < lit ? 18 : 0), 12, scale),
  }));
}

/** Per cent of a bar that reaches a tenth beyond the goal, or beyond a larger value. */
export const goalMarkerPercent = (value: number, target: number): number =>
  (target * 100) / (1.1 * Math.max(value, target));
