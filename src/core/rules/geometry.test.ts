import { expect, test } from 'vitest';
import { haversineKm, isPointInPolygon } from '@/core/rules/geometry';
import { CITY_CENTROIDS } from '@/routes/services/clientPosition';
import { buildDirectionsUrl } from '@/routes/services/directionsLink';

const corner = (lat: number, lng: number) => ({ lat, lng });

test('points inside and outside of a polygon', () => {
  const square = [corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)];
  expect(isPointInPolygon(corner(0.5, 0.5), square)).toBe(true);
  expect(isPointInPolygon(corner(1.5, 0.5), square)).toBe(false);
  expect(isPointInPolygon(corner(0.5, -0.5), square)).toBe(false);
  const notched = [...square.slice(0, 3), corner(0.5, 0.5), corner(1, 0)];
  expect(isPointInPolygon(corner(0.9, 0.5), notched)).toBe(false);
  expect(isPointInPolygon(corner(0, 0.5), square.slice(0, 2))).toBe(false);
});

test('distance between two towns', () => {
  const { Ibague, Espinal } = CITY_CENTROIDS;
  expect(haversineKm(Ibague.lat, Ibague.lng, Espinal.lat, Espinal.lng)).toBeCloseTo(33.1, 0);
});

test('a directions link holds the first nine stops and the last', () => {
  const stops = Array.from({ length: 12 }, (_, index) => corner(index + 1, -75.5));
  const waypoints = stops.slice(0, 9).map(({ lat }) => `${lat},-75.5`);
  expect(buildDirectionsUrl(4.4, -75, stops)).toBe(
    `https://www.google.com/maps/dir/?api=1&origin=4.4,-75&destination=12,-75.5&waypoints=${waypoints.join('|')}&travelmode=driving`,
  );
  expect(buildDirectionsUrl(4.4, -75, stops.slice(0, 1))).not.toContain('waypoints');
  expect(buildDirectionsUrl(4.4, -75, [])).toBe('');
});
