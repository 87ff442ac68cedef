/*
 * Replays presses on the menu button at chosen times and counts the toggles, to hold the rule that
 * one tap toggles once.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Shield } from 'lucide-react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppHeader } from '@/shell/app/AppHeader';

/**
 * The button reads its time from here, so a press can be given an exact moment without waiting.
 */
const now = vi.spyOn(performance, 'now');

// The menu button exists only on a narrow screen and for the admin category, which the rendered
// header has.
beforeEach(() => {
  window.innerWidth = 390;
});
afterEach(cleanup);

async function menuButton() {
  const onToggle = vi.fn();
  render(
    <AppHeader
      identity={{ displayName: 'Ana', roleLabel: 'Admin', roleColor: '#4f46e5', roleIcon: Shield }}
      category="admin"
      onLogout={() => {}}
      mobileHeaderMenuOpen={false}
      onToggleMobileHeaderMenu={onToggle}
      onHeightChange={() => {}}
    />,
  );
  return { button: await screen.findByRole('button', { name: 'Abrir menu lateral' }), onToggle };
}

type Press = [at: number, event: 'touch' | 'click' | 'key'];

// The times sit on the edge of the limits: 1179 is 179 ms after the first touch and still the same
// tap, while 1180 is a second one.
test.each<[string, Press[], number]>([
  [
    'a tap with the click that follows it',
    [
      [1000, 'touch'],
      [1060, 'click'],
    ],
    1,
  ],
  [
    'a tap whose click comes without a count',
    [
      [1000, 'touch'],
      [1500, 'key'],
    ],
    1,
  ],
  [
    'two taps that are one',
    [
      [1000, 'touch'],
      [1179, 'touch'],
    ],
    1,
  ],
  [
    'two taps',
    [
      [1000, 'touch'],
      [1180, 'touch'],
    ],
    2,
  ],
  [
    'Enter, twice',
    [
      [1000, 'key'],
      [1200, 'key'],
    ],
    2,
  ],
])('%s', async (_, presses, toggles) => {
  const { button, onToggle } = await menuButton();
  for (const [at, event] of presses) {
    now.mockReturnValue(at);
    // A detail of 0 is what a keyboard press gives, so 'key' serves both for Enter and for a tap's
    // late click without a count.
    if (event === 'touch') fireEvent.pointerDown(button);
    else fireEvent.click(button, { detail: event === 'click' ? 1 : 0 });
  }
  expect(onToggle).toHaveBeenCalledTimes(toggles);
});
