/*
 * Puts the marker beside a lazy component whose arrival the test controls, and counts the calls of
 * window.hideSplash.
 */
import { render, waitFor } from '@testing-library/react';
import { lazy, Suspense } from 'react';
import { expect, test, vi } from 'vitest';
import { SplashDoneMarker } from '@/shell/app/SplashDoneMarker';

test('the page hears of a home when its code is there, and of the next one by another key', async () => {
  const hideSplash = vi.fn();
  window.hideSplash = hideSplash;
  // Does nothing until React first asks for the component; from then on it is the resolver of that
  // promise.
  let arrive = (_: { default: () => string }) => {};
  const Home = lazy(() => new Promise<{ default: () => string }>((resolve) => (arrive = resolve)));
  const frame = (key: string) => (
    <Suspense fallback="…">
      <SplashDoneMarker key={key} />
      <Home />
    </Suspense>
  );

  const { rerender } = render(frame('vendedor:u-1'));
  // One frame passes first: a marker that spoke too early would have done so by now.
  await new Promise(requestAnimationFrame);
  expect(hideSplash).not.toHaveBeenCalled();
  arrive({ default: () => 'home' });
  await waitFor(() => expect(hideSplash).toHaveBeenCalledTimes(1));
  // The same key keeps the marker mounted and adds no call; only the key "login" mounts a new one,
  // hence two.
  rerender(frame('vendedor:u-1'));
  rerender(frame('login'));
  await waitFor(() => expect(hideSplash).toHaveBeenCalledTimes(2));
});
