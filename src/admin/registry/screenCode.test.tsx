/*
 * Tests how a screen's code arrives: loaded before drawing, fetched again after a failure, and
 * fetched ahead while idle. The registry is mocked with an empty set of loaders, which the last
 * test fills itself, so no real screen is imported. Fake timers let the waits pass at once.
 */
import { act, cleanup, render, renderHook, screen } from '@testing-library/react';
import { Suspense } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { screenModuleLoaders } from '@/admin/registry/screenRegistry';
import { useIdlePrefetch } from '@/admin/registry/useIdlePrefetch';
import { fetchedScreen } from '@/controls/fetchedScreen';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';

vi.mock('@/admin/registry/screenRegistry', () => ({ screenModuleLoaders: {} }));

beforeEach(() => {
  vi.useFakeTimers();
});
// Unmounting comes before the real timers return, so that a clean-up which cancels a timer still
// reaches the clock that set it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const Orders = ({ name }: { name: string }) => <p>{name}</p>;

test('a loaded screen is drawn without the loading surface', async () => {
  const { draw, load } = fetchedScreen(async () => Orders);
  // The spy serves as the fallback component, so a single call would prove that Suspense had to
  // wait.
  const waiting = vi.fn(() => null);
  const Waiting = waiting;
  await load();
  render(<Suspense fallback={<Waiting />}>{draw({ name: 'Pedidos' })}</Suspense>);
  expect(screen.getByText('Pedidos')).toBeTruthy();
  expect(waiting).not.toHaveBeenCalled();
});

test('"Reintentar" fetches the code of a screen again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const fetch = vi.fn(async () => Orders);
  // Only the first fetch is rejected; the one after the click gets the component.
  fetch.mockRejectedValueOnce(new Error('Sin conexión'));
  const { draw } = fetchedScreen(fetch);
  await act(async () => {
    render(
      <SectionErrorBoundary name="Aplicación">
        <Suspense>{draw({ name: 'Pedidos' })}</Suspense>
      </SectionErrorBoundary>,
    );
  });
  expect(screen.getByText('Sin conexión')).toBeTruthy();
  expect(fetch).toHaveBeenCalledOnce();
  await vi.advanceTimersByTimeAsync(1000);
  await act(async () => screen.getByRole('button', { name: 'Reintentar' }).click());
  expect(screen.getByText('Pedidos')).toBeTruthy();
});

test('screens are fetched ahead one by one, and none on a connection that is to be spared', () => {
  const fetched: string[] = [];
  const loaders = screenModuleLoaders as Record<string, () => Promise<void>>;
  // DASHBOARD is left without a loader, like a shipped screen.
  for (const id of ['KPI_VIEW', 'CRM']) loaders[id] = async () => void fetched.push(id);
  const visit = () => renderHook(() => useIdlePrefetch(['DASHBOARD', 'KPI_VIEW', 'CRM']));

  const { unmount } = visit();
  // With turns 250 ms apart, 500 ms cover DASHBOARD, which fetches nothing, and KPI_VIEW. CRM is
  // still waiting, and the unmount has to cancel it.
  vi.advanceTimersByTime(500);
  expect(fetched).toEqual(['KPI_VIEW']);
  unmount();
  vi.advanceTimersByTime(5000);
  expect(fetched).toEqual(['KPI_VIEW']);

  for (const connection of [{ saveData: true }, { effectiveType: 'slow-2g' }]) {
    vi.stubGlobal('navigator', { connection });
    visit();
    vi.advanceTimersByTime(5000);
  }
  vi.unstubAllGlobals();
  expect(fetched).toEqual(['KPI_VIEW']);
});
