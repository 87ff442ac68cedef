/*
 * Checks small rules of the maps code that need no map: cleaning of instruction text, client
 * headings, coordinate checks, filtering of position fixes, and the wording of manoeuvres and
 * route times.
 */
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { clientHeaderLines } from '@/maps/clientHeaderLines';
import { StepInstruction } from '@/maps/dialog/StepInstruction';
import { saveLocation } from '@/maps/dialog/saveLocation';
import { maneuverSymbol } from '@/maps/navigation/maneuverSymbol';
import { acceptNavigationFix } from '@/maps/navigation/navigationFixes';
import { smoothHeading } from '@/maps/navigation/navigationGeometry';
import { summarizeRouteLegs } from '@/maps/routeTimeSummary';

test("a step's instruction keeps its bold words and nothing that could run", () => {
  const instructions =
    'Gira a la <b onclick="steal()">derecha</b><img src=x onerror="steal()"><script>steal()</script> <a href="javascript:steal()">aquí</a>';
  const { container } = render(<StepInstruction instructions={instructions} />);
  // The b element stays without its attribute, the link leaves just its text, and the image and
  // script vanish with their content.
  expect(container.innerHTML).toBe('<div>Gira a la <b>derecha</b> aquí</div>');
});

test('the heading repeats neither the name nor the barrio', () => {
  // José and JOSE count as one name, so accents and case don't matter in the comparison.
  const client = { nombre_negocio: 'José', nombre: 'JOSE', direccion: 'Cra 5, La Pola' };
  expect(clientHeaderLines({ ...client, barrio: 'la pola' })).toEqual({
    businessName: 'José',
    contactLine: '',
    locationLine: 'Cra 5, La Pola',
  });
  // Pol is merely part of the word Pola in the address, so it is no repetition and gets appended.
  expect(clientHeaderLines({ ...client, barrio: 'Pol' }).locationLine).toBe('Cra 5, La Pola · Pol');
});

test('a point that is not on the earth is not handed over', () => {
  const onConfirm = vi.fn();
  expect(saveLocation({ lat: 91, lng: -75 }, onConfirm)).toContain('fuera del rango');
  // NaN compares false with any bound, so it needs a check apart from the range.
  expect(saveLocation({ lat: Number.NaN, lng: -75 }, onConfirm)).toContain('inválidas');
  expect(onConfirm).not.toHaveBeenCalled();
});

// Below 1.4 m/s an accuracy above 40 m is refused, from there on one above 65 m. Standing still, 4
// m is less than 0.22 × 20 = 4.4 and is refused; with accuracy 5 the threshold is its minimum,
// 2.5, and 4 m passes.
test.each([
  { why: 'vague while standing', meters: 50, accuracy: 50, speed: 1, accepted: false },
  { why: 'as vague while driving', meters: 50, accuracy: 50, speed: 10, accepted: true },
  { why: 'within the jitter', meters: 4, accuracy: 20, speed: 0, accepted: false },
  { why: 'as far, but exact', meters: 4, accuracy: 5, speed: 0, accepted: true },
])('a position that is $why: accepted $accepted', ({ meters, accuracy, speed, accepted }) => {
  const last = { lat: 4.43, lng: -75.24 };
  // A degree of latitude is about 111,195 m, so this moves the point north by the given metres.
  const fix = { ...last, lat: last.lat + meters / 111_195, accuracy, speed };
  expect(acceptNavigationFix(last, fix).accepted).toBe(accepted);
});

test('the camera turns the short way, through north', () => {
  // Plain interpolation would go the long way: 350 - 340 × 0.75 = 95.
  expect(smoothHeading(350, 10, 0.75)).toBe(5);
});

test('the more exact manoeuvre wins', () => {
  const codes = ['UTURN_RIGHT', 'turn-slight-left', 'ramp-left', 'merge', 'ferry'];
  expect(codes.map((code) => maneuverSymbol(code)).join('')).toBe('↷↖↰↗↑');
});

test("a route's time counts whole minutes and a quarter of an hour for each stop", () => {
  // 3599 seconds are cut to 59 minutes, not rounded to 60. The 25 stops take 375 minutes, and the
  // sum is 434.
  expect(summarizeRouteLegs([{ durationSeconds: 3599, distanceMeters: 12_345 }], 25)).toEqual({
    travelTime: '59min',
    serviceTime: '6h 15min',
    totalTime: '7h 14min',
    distance: '12.3 km',
  });
});
