/*
 * Checks which map links count as a usable location for a client.
 */
import { expect, test } from 'vitest';
import {
  buildClientMapLink,
  isUsableClientMapLink,
  PLACEHOLDER_MAP_LINK_PREFIX,
} from '@/clients/record/clientMapLink';

// Half a point fails because its longitude 0 is falsy as a number. Links on other hosts than the
// placeholder's pass without their point being read, as the shared link shows.
test.each([
  ['none', undefined, false],
  ['a blank one', '  ', false],
  ['one to the point 0,0', 'https://www.google.com/maps?q=0,0', false],
  ['a link of the map', buildClientMapLink(4.4389, -75.2322), true],
  ['a shared link', 'https://maps.app.goo.gl/abc', true],
  ['a point picked by hand', `${PLACEHOLDER_MAP_LINK_PREFIX}?q=4.4389,-75.2322`, true],
  ['a placeholder without a point', `${PLACEHOLDER_MAP_LINK_PREFIX}?q=`, false],
  ['a placeholder with half a point', `${PLACEHOLDER_MAP_LINK_PREFIX}?q=4.4389,0`, false],
])('as the link of a client: %s', (_, link, usable) => {
  expect(isUsableClientMapLink(link)).toBe(usable);
});
