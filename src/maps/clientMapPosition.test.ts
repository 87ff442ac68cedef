/*
 * Checks how a point is read out of a text and which of a record's positions wins. The second
 * table runs each record through both position readers, because they rank `lat` and `lng` at
 * opposite ends.
 */
import { expect, test } from 'vitest';
import { clientMapPosition, ownMapPosition, parseMapLinkCoords } from '@/maps/clientMapPosition';

const point = (lat: number, lng: number) => ({ lat, lng });

test.each([
  ['https://maps.google.com/?q=4.43,-75.21', point(4.43, -75.21)],
  ['https://www.google.com/maps?q=4.43%2C-75.21', point(4.43, -75.21)],
  ['https://maps.google.com/@0.0,0.0,17z/data=!3d4.4!4d-75.2', point(4.4, -75.2)],
  [
    'https://maps.google.com/maps/place/Tienda/@4.1,-75.1,17z/data=!3d4.2!4d-75.2',
    point(4.1, -75.1),
  ],
  ['Local 4.4389, -75.2322 junto al parque', point(4.4389, -75.2322)],
  ['calle 123.45, -75.2', null],
  ['https://maps.google.com/?q=4,-75', null],
  ['', null],
  [undefined, null],
])('the point in %s', (text, expected) => {
  expect(parseMapLinkCoords(text)).toEqual(expected);
});

// In the half-pair row `gps_lon` is missing and 'sin dato' parses to NaN, so both field pairs fail
// and the link text answers.
test.each([
  [
    'a pair of zeros gives way to the next fields',
    { lat: 0, lng: 0, gps_lat: '4.43', gps_lon: '-75.21' },
    point(4.43, -75.21),
    point(4.43, -75.21),
  ],
  [
    "a client's corrected point is another than that of its route entry",
    { lat: 4.5, lng: -75.3, gps_lat: 4.1, gps_lon: -75.1 },
    point(4.5, -75.3),
    point(4.1, -75.1),
  ],
  [
    'half a pair counts for nothing, the link for the rest',
    { gps_lat: 4.4, latitud: 'sin dato', longitud: '-75', gps_url: 'll=4.1,-75.1' },
    point(4.1, -75.1),
    point(4.1, -75.1),
  ],
  ['one pair is enough', { lat: 4.5, lng: -75.3 }, point(4.5, -75.3), point(4.5, -75.3)],
  ['no position', { gps_lat: '0', gps_lon: '0', gps_url: '' }, null, null],
])('%s', (_, client, position, own) => {
  expect(clientMapPosition(client)).toEqual(position);
  expect(ownMapPosition(client)).toEqual(own);
});
