import type { LatLng } from '@/core/rules/geometry';
import { bounded, haversineMeters, initialBearing } from '@/maps/navigation/navigationGeometry';

/** A position reading of the device. */
export interface NavigationFix extends LatLng {
  /** Degrees. */
  heading?: number | null;
  /** Metres a second. */
  speed?: number | null;
  /** Metres. */
  accuracy?: number | null;
}

export interface NavigationFixVerdict {
  accepted: boolean;
  /** The travel direction to smooth in, or null when this fix gives none. */
  heading: { raw: number; factor: number } | null;
}

const measured = (value: number | null | undefined) =>
  typeof value === 'number' && Number.isFinite(value) && value >= 0 ? value : null;

/** Keeps jitter out. `last` is the last accepted position. */
export function acceptNavigationFix(last: LatLng | null, fix: NavigationFix): NavigationFixVerdict {
  const moved = last ? haversineMeters(last, fix) : 0;
  const accuracy = measured(fix.accuracy) ?? 0;
  const speed = measured(fix.speed) ?? 0;
  const isJitter =
    speed >= 1.4 ? accuracy > 65 : accuracy > 40 || moved < bounded(0.22 * accuracy, 2.5, 8);
  if (last && isJitter) return { accepted: false, heading: null };

  const movedClearly = moved >= bounded(0.25 * accuracy, 4, 10);
  const own = speed >= 0.8 || movedClearly ? measured(fix.heading) : null;
  const raw = own ?? (last && movedClearly ? initialBearing(last, fix) : null);
  return {
    accepted: true,
    heading: raw === null ? null : { raw, factor: speed >= 8 ? 0.52 : 0.38 },
  };
}

/** Index of the step to show at `position`. */
export function advanceStep(
  steps: readonly { end: LatLng }[],
  current: number,
  position: LatLng,
): number {
  const place = bounded(current, 0, Math.max(0, steps.length - 1));
  const step = steps[place];
  const isDone = step && place < steps.length - 1 && haversineMeters(position, step.end) <= 32;
  return isDone ? place + 1 : place;
}

/** The direction in which a trip sets out; null when its first step goes nowhere. */
export function firstHeading(
  origin: LatLng,
  step: { path: readonly LatLng[]; end: LatLng } | undefined,
): number | null {
  const ahead = step?.path.find((point) => haversineMeters(origin, point) >= 8) ?? step?.end;
  return ahead && haversineMeters(origin, ahead) >= 2 ? initialBearing(origin, ahead) : null;
}
