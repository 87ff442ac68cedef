/*
 * Checks how useSellerScreen settles disputes between a switch made here, the screen the App
 * reports and a view whose code is still loading. The App is played by the hook's prop, changed
 * with rerender, and by the list of screens it has been told.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useSellerScreen } from './useSellerScreen';

/**
 * Hoisted, because vi.mock is moved above the imports and its factory could not reach an ordinary
 * constant.
 */
const slowView = vi.hoisted(() => ({ arrive: (_: unknown) => {} }));
vi.mock('@/seller/screens/sellerSubviews', () => ({
  preloadSellerSubview: (screen: string) =>
    screen === 'KPI'
      ? new Promise((resolve) => {
          // Keeps the resolver, so that a test decides when the KPI view arrives. The other
          // screens return undefined and are shown at once.
          slowView.arrive = resolve;
        })
      : undefined,
}));

function openOn(screen: string) {
  window.scrollTo = () => {};
  const told: string[] = [];
  const hook = renderHook(
    (currentScreenExternal) =>
      useSellerScreen({
        currentScreenExternal,
        setVendedorCurrentScreen: (next) => told.push(next),
        onEnsureFullData: async () => {},
      }),
    { initialProps: screen },
  );
  return { ...hook, told };
}

test("the App's late echo undoes no switch, and its back gesture is followed", async () => {
  const { result, rerender, told } = openOn('DASHBOARD');
  act(() => result.current.switchSellerScreen('RUTA'));
  // The App is told in an animation frame, so the test has to wait.
  await waitFor(() => expect(told).toEqual(['RUTA']));
  act(() => result.current.switchSellerScreen('HISTORIAL'));
  // The echo of the first switch comes after the second one and must not bring RUTA back.
  rerender('RUTA');
  expect(result.current.currentScreen).toBe('HISTORIAL');

  await waitFor(() => expect(told).toEqual(['RUTA', 'HISTORIAL']));
  rerender('HISTORIAL');
  // Choosing the screen already shown must not count as a local choice, or the step back to RUTA
  // below would be ignored.
  act(() => result.current.switchSellerScreen('HISTORIAL'));
  rerender('RUTA');
  expect(result.current.currentScreen).toBe('RUTA');
});

test('a view that arrives late does not take the seller from a screen chosen meanwhile', async () => {
  const { result } = openOn('DASHBOARD');
  act(() => result.current.switchSellerScreen('KPI'));
  expect(result.current.currentScreen).toBe('DASHBOARD');
  act(() => result.current.switchSellerScreen('RUTA'));
  await act(async () => slowView.arrive(null));
  expect(result.current.currentScreen).toBe('RUTA');
});
