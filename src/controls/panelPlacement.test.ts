/*
 * Checks the placing arithmetic on plain numbers, without a DOM: the side a calendar takes, when a
 * panel goes above its button, and the width at which the phone layout ends.
 */
import { expect, test } from 'vitest';
import { type PanelAlign, placeCalendar, placeList, placeRangeCalendar } from './panelPlacement';

const calendar = { width: 300, height: 360 };

/**
 * The button is 140 by 40, so in line with its right edge the calendar starts at left - 160.
 */
function at(left: number, top: number, width = 1200, height = 800) {
  return {
    button: { left, right: left + 140, top, bottom: top + 40 },
    panel: calendar,
    viewport: { width, height },
  };
}

test.each<[string, number, PanelAlign, number]>([
  ['a button on the left half', 200, 'auto', 200],
  ['one on the right half', 800, 'auto', 640],
  ['one at the right edge', 1050, 'auto', 890],
  ['one at the left edge', 8, 'auto', 8],
  ['asked for the left side', 800, 'left', 800],
  ['asked for a side without room', 1050, 'left', 892],
  ['asked for the right side', 200, 'right', 40],
])('a calendar on a desk: %s', (_, left, align, expected) => {
  // The last left that fits is 1200 - 300 - 8 = 892; the top is 140 + 8.
  expect(placeCalendar(at(left, 100), align)).toEqual({ left: expected, top: 148 });
});

test('a panel goes above its button where only that has room', () => {
  expect(placeList(at(200, 600)).top).toBe(232);
  // Neither side has room here, since above would be 300 - 8 - 360 = -68, so it stays below.
  expect(placeList(at(200, 300, 1200, 500)).top).toBe(348);
});

test('on a phone calendars are centred, and a range also from top to bottom', () => {
  expect(placeCalendar(at(10, 100, 360), 'right')).toEqual({ left: 30, top: 148 });
  expect(placeRangeCalendar(at(10, 100, 768))).toEqual({ left: 234, top: 220 });
  expect(placeRangeCalendar(at(10, 100, 769))).toEqual({ left: 10, top: 148 });
});
