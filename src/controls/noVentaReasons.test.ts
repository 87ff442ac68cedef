/*
 * Checks how a no-sale reason gets its icon, button colour and text colour, with a list of unusual
 * inputs for each. The expected values follow the order of the word rules and of the palette, so
 * reordering either changes the results here.
 */
import { expect, test } from 'vitest';
import {
  contrastTextColor,
  noVentaIconOptions,
  resolveNoVentaButtonColor,
  resolveNoVentaIcon,
} from './noVentaReasons';

// "No está el responsable de compra" fits two rules, "no está" and "responsable"; the one listed
// first gives the icon. "Puerta cerrada" fits none, as the rule has "cerrado".
test.each([
  ['a chosen icon holds whatever the name', 'No contesta', 'truck', 'truck'],
  ['an unknown icon is inferred from the name', 'No contesta', 'teléfono', 'phone-off'],
  ['an earlier rule wins', 'No está el responsable de compra', undefined, 'user-round-x'],
  ['stock alone is inventory', 'Tiene stock', undefined, 'boxes'],
  ['stock that is missing is the product', 'Sin stock', undefined, 'package-x'],
  ['available counts as inventory', 'Producto no disponible', undefined, 'boxes'],
  ['hours mean the shop', 'Fuera de horario', undefined, 'store'],
  ['a closed door says nothing', 'Puerta cerrada', undefined, 'file-text'],
  ['accents count', 'Se mudó', undefined, 'business-moved'],
  ['no name', '', undefined, 'file-text'],
])('icon: %s', (_, nombre, noVentaIcon, expected) => {
  expect(resolveNoVentaIcon({ nombre, noVentaIcon })).toBe(expected);
});

// A colour without "#" or with three digits is passed over for the palette: place 7 gives 7 % 6 =
// 1, and place -1 counts as 1.
test.each([
  [' #3cb371 ', 0, '#3CB371'],
  ['3cb371', 0, '#D9FF00'],
  ['#abc', 7, '#FF4500'],
  [undefined, -1, '#FF4500'],
])('button colour of %o at place %i', (noVentaButtonColor, index, expected) => {
  expect(resolveNoVentaButtonColor({ noVentaButtonColor }, index)).toBe(expected);
});

test('words on a button are dark on light colours only', () => {
  // "green" is not in #RRGGBB form, so it is measured as white and gets dark words.
  const dark = ['#D9FF00', '#FF4500', '#6A5ACD', '#FF6347', '#3CB371', '#8A2BE2', 'green'].filter(
    (color) => contrastTextColor(color) === '#172033',
  );
  expect(dark).toEqual(['#D9FF00', '#3CB371', 'green']);
});

test('every option has a value and a glyph of its own', () => {
  expect(noVentaIconOptions).toHaveLength(39);
  expect(new Set(noVentaIconOptions.map(({ value }) => value)).size).toBe(39);
  expect(new Set(noVentaIconOptions.map(({ Icon }) => Icon)).size).toBe(39);
});
