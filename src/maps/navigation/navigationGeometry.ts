/*
 * Holds the distance and compass arithmetic for navigation, with points in degrees, distances in
 * metres and directions clockwise from north.
 */
import { distanceKm, type LatLng } from '@/core/rules/geometry';

const RADIANS = Math.PI / 180;

export const bounded = (value: number, least: number, most: number) =>
  Math.min(most, Math.max(least, value));

export const haversineMeters = (a: LatLng, b: LatLng) => distanceKm(a, b) * 1000;

/** The same direction within 0 to 360 degrees. */
export const normalizeDegrees = (degrees: number) => ((degrees % 360) + 360) % 360;

/** Degrees, 0 to 360. */
export function initialBearing(a: LatLng, b: LatLng): number {
  const [from, to, across] = [a.lat * RADIANS, b.lat * RADIANS, (b.lng - a.lng) * RADIANS];
  const east = Math.sin(across) * Math.cos(to);
  const north = Math.cos(from) * Math.sin(to) - Math.sin(from) * Math.cos(to) * Math.cos(across);
  // atan2 gives -180 to 180; due west comes out as -90 and becomes 270.
  return normalizeDegrees(Math.atan2(east, north) / RADIANS);
}

/** Turns `previous` towards `target` by the fraction `factor`, the shorter way round. */
export function smoothHeading(previous: number, target: number, factor: number): number {
  // Gives a turn from -180 up to 180. From 350 to 10: (10 - 350 + 540) % 360 - 180 = 20.
  const turn = ((normalizeDegrees(target) - normalizeDegrees(previous) + 540) % 360) - 180;
  return normalizeDegrees(previous + turn * bounded(factor, 0, 1));
}
