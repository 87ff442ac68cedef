/*
 * Runs the trip navigator against a fake map, a fake phone shell or browser, and mocked
 * directions, while the code that asks for the position is the real one. The shell hangs on
 * window, so each test that needs one enters it before opening the map, and it is taken away
 * afterwards. Time is faked, so waits and ages are exact.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { NativeGeolocation } from '@/core/cloud/nativeShell';
import { requestDirections } from '@/maps/library/requestDirections';
import type { DirectionsStep, MapObject } from '@/maps/mapLibraryObjects';
import { createTripNavigator } from '@/maps/navigation/tripNavigator';

vi.mock('@/maps/library/requestDirections');

/**
 * The way goes north from START to CORNER, then east to SHOP, which gives the trip two steps.
 */
const START = { lat: 4.43, lng: -75.24 };
const CORNER = { lat: 4.44, lng: -75.24 };
const SHOP = { lat: 4.44, lng: -75.23 };

const at = ({ lat, lng }: typeof START) => ({ coords: { latitude: lat, longitude: lng } });
const stepTo = (end: typeof START): DirectionsStep => ({
  end,
  path: [end],
  instructions: '',
  maneuver: '',
  distanceText: '',
});

function openMap() {
  const map: MapObject = {
    getCenter: vi.fn(),
    getZoom: vi.fn(),
    getHeading: vi.fn(),
    getTilt: vi.fn(),
    moveCamera: vi.fn(),
    panTo: vi.fn(),
    setZoom: vi.fn(),
    fitBounds: vi.fn(),
  };
  return createTripNavigator({ map, target: SHOP, isMobile: true });
}

/**
 * A phone that grants permission when asked and stands at START. A test replaces just the calls it
 * is about, and gets the object back to inspect its mocks.
 */
function enterShell(own: Partial<NativeGeolocation> = {}) {
  const geolocation = {
    checkPermissions: async () => ({ location: 'prompt' }),
    requestPermissions: async () => ({ location: 'granted' }),
    getCurrentPosition: async () => at(START),
    watchPosition: async () => 'watch-1',
    clearWatch: vi.fn(async () => {}),
    ...own,
  };
  window.solvaneNativeShell = { isNativePlatform: () => true, geolocation };
  return geolocation;
}

beforeEach(() => {
  // Must come before the navigator is opened, so that its timers and clock readings are the faked
  // ones.
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const leg = { distanceMeters: 0, durationSeconds: 0, distanceText: '', durationText: '' };
  // The reset also clears the recorded calls, which the tests count.
  vi.mocked(requestDirections)
    .mockReset()
    .mockResolvedValue({
      status: 'OK',
      directions: { legs: [{ ...leg, steps: [stepTo(CORNER), stepTo(SHOP)] }], overviewPath: [] },
    });
});

afterEach(() => {
  window.solvaneNativeShell = undefined;
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test("the phone's third try still gives a trip, and its position serves for ten minutes", async () => {
  const getCurrentPosition = vi
    .fn<NativeGeolocation['getCurrentPosition']>()
    .mockRejectedValueOnce({})
    .mockRejectedValueOnce({})
    .mockResolvedValue(at(START));
  enterShell({ getCurrentPosition });
  const pilot = openMap();
  await pilot.traceFromUser();
  await pilot.traceFromUser();
  expect(requestDirections).toHaveBeenLastCalledWith(START, SHOP);
  // Three timeouts for two traces: the first trace used all three tries, the second none.
  expect(getCurrentPosition.mock.calls.map(([wish]) => wish.timeout)).toEqual([2500, 5000, 3500]);

  // One millisecond past the ten minutes, so the kept position is too old and a fourth call
  // follows.
  vi.advanceTimersByTime(600_001);
  await pilot.traceFromUser();
  expect(getCurrentPosition).toHaveBeenCalledTimes(4);
});

// The rows are a refusal at the prompt, a coded error from the permission check, and an error
// without a code, which gets the general sentence.
test.each<[string, Partial<NativeGeolocation>]>([
  ['Permite la ubicacion', { requestPermissions: async () => ({ location: 'denied' }) }],
  [
    'Activa la ubicacion del telefono',
    { checkPermissions: () => Promise.reject({ code: 'OS-PLUG-GLOC-0017' }) },
  ],
  ['No se pudo obtener', { getCurrentPosition: () => Promise.reject(new Error('broken')) }],
])('a phone without a position says "%s"', async (words, own) => {
  enterShell(own);
  const pilot = openMap();
  await pilot.traceFromUser();
  expect(pilot.readState()).toMatchObject({
    locating: false,
    trip: null,
    error: expect.stringContaining(words),
  });
});

test('a browser that never answers is given up', async () => {
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition() {} } });
  const pilot = openMap();
  // Not awaited, because the promise can't settle until the faked clock moves.
  void pilot.traceFromUser();
  // One millisecond short of the 6500 allowed to a browser; the next one ends the wait.
  await vi.advanceTimersByTimeAsync(6499);
  expect(pilot.readState().locating).toBe(true);
  await vi.advanceTimersByTimeAsync(1);
  expect(pilot.readState().error).toContain('Se vencio el tiempo');
});

test('a drive passes to the next step, asks for its way sparingly, and ends its watch even before the id is known', async () => {
  let tell: Parameters<NativeGeolocation['watchPosition']>[1] = () => {};
  let nameWatch = (_id: string) => {};
  const { clearWatch } = enterShell({
    watchPosition(_options, callback) {
      tell = callback;
      return new Promise((resolve) => {
        nameWatch = resolve;
      });
    },
  });
  const pilot = openMap();
  await pilot.traceFromUser();
  pilot.toggleNavigation();

  // 0.0002 degrees short of the corner is about 22 m, within the 32 m at which advanceStep moves
  // on.
  tell(at({ ...CORNER, lat: 4.4398 }));
  expect(pilot.readState().currentStep).toBe(1);
  // The one call is from the trace; this position didn't ask for a new way.
  expect(requestDirections).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(12_000);
  tell(at(CORNER));
  expect(requestDirections).toHaveBeenLastCalledWith(CORNER, SHOP);

  pilot.toggleNavigation();
  // The id arrives only after navigation was switched off, and the watch must still be cleared
  // with it.
  nameWatch('watch-7');
  await vi.runAllTimersAsync();
  expect(clearWatch).toHaveBeenCalledWith({ id: 'watch-7' });
  expect(pilot.readState()).toMatchObject({ navigating: false, trip: null });
});
