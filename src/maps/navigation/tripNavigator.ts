/*
 * Keeps the state of one trip from the device's position to the target and moves the map camera
 * along it. Positions come in by two paths: traceFromUser looks up a single one and draws the
 * route, while start opens a watch whose fixes move the step, the heading and the gliding marker.
 * Each change puts a new object in place of the old state and tells the listeners; marker
 * position, heading and request live in variables that the functions share. The watch stays open
 * until stop or release ends it.
 */
import type { LatLng } from '@/core/rules/geometry';
import { requestDirections } from '@/maps/library/requestDirections';
import type { DirectionsAnswer, MapObject } from '@/maps/mapLibraryObjects';
import { locateDevice, watchDevice } from '@/maps/navigation/devicePosition';
import { directionsErrorText } from '@/maps/navigation/locationErrors';
import {
  acceptNavigationFix,
  advanceStep,
  firstHeading,
  type NavigationFix,
} from '@/maps/navigation/navigationFixes';
import {
  haversineMeters,
  normalizeDegrees,
  smoothHeading,
} from '@/maps/navigation/navigationGeometry';

export interface TripState {
  userPosition: LatLng | null;
  locating: boolean;
  trip: DirectionsAnswer | null;
  currentStep: number;
  navigating: boolean;
  guideOpen: boolean;
  /** The camera stays on the user. */
  following: boolean;
  error: string | null;
}

export interface TripSetting {
  map: MapObject | null;
  /** Where the trip ends. */
  target: LatLng;
  isMobile: boolean;
}

type Sighting = { position: LatLng; time: number };

const NO_TRIP = {
  trip: null,
  currentStep: 0,
  navigating: false,
  guideOpen: false,
  following: true,
};
/** Milliseconds for which a position serves in place of a new one, and excuses a failure. */
const FIX_SERVES = 600_000;
const FIX_EXCUSES = 15_000;
/**
 * Both limits must be reached before a moving user gets a new route: 40 m after 5 s is not enough,
 * nor is 10 m after a minute.
 */
const RETRACE = { meters: 35, millis: 12_000 };
/** Degrees within which the marker stops gliding. */
const SNAP = 0.000004;

/**
 * A missing sighting counts as infinitely old, so it is never recent enough to be used or to
 * excuse a failure.
 */
const ageOf = (seen: Sighting | null) => (seen ? Date.now() - seen.time : Number.POSITIVE_INFINITY);

/** The way from the user to a client, and the drive along it. It lives outside React: it changes in every frame. */
export function createTripNavigator(firstSetting: TripSetting) {
  let setting = firstSetting;
  let state: TripState = { ...NO_TRIP, userPosition: null, locating: false, error: null };
  let displayed: LatLng | null = null;
  let lastKnownFix: Sighting | null = null;
  let lastTrace: Sighting | null = null;
  let lastAccepted: LatLng | null = null;
  let heading: number | null = null;
  // Also the mark of the current request: an answer counts only while its own promise is still
  // held here.
  let request: Promise<unknown> | null = null;
  let stopWatch: (() => void) | null = null;
  let frame = 0;
  const listeners = new Set<() => void>();

  const tell = () => {
    for (const listener of listeners) listener();
  };
  const change = (fields: Partial<TripState>) => {
    state = { ...state, ...fields };
    tell();
  };

  function followCamera(): void {
    const center = displayed ?? state.userPosition;
    if (!center || !state.navigating || !state.following) return;
    setting.map?.moveCamera({ center, heading: heading ?? 0, zoom: 18, tilt: 45 });
  }

  function glideTo(goal: LatLng): void {
    // A new goal replaces the old one, so that only one chain of frames moves the marker.
    cancelAnimationFrame(frame);
    const { lat, lng } = displayed ?? goal;
    // Share of the remaining way covered in a frame. At 0.12, a gap of 0.001 degrees shrinks to
    // 0.00088, then to about 0.00077; it would never close by itself, so SNAP ends the glide.
    const part = setting.isMobile ? 0.09 : 0.12;
    const hasArrived = Math.abs(goal.lat - lat) < SNAP && Math.abs(goal.lng - lng) < SNAP;
    displayed = hasArrived
      ? goal
      : { lat: lat + (goal.lat - lat) * part, lng: lng + (goal.lng - lng) * part };
    tell();
    followCamera();
    if (!hasArrived) frame = requestAnimationFrame(() => glideTo(goal));
  }

  async function traceRouteToClient(origin: LatLng): Promise<void> {
    // Noted before the request goes out, so that after a failed one the drive also waits for the
    // RETRACE limits before it asks again.
    lastTrace = { position: origin, time: Date.now() };
    if (request) return;
    const asked = requestDirections(origin, setting.target);
    request = asked;
    const { status, directions } = await asked;
    // The drive was stopped meanwhile.
    if (request !== asked) return;
    request = null;
    if (!directions) {
      console.warn('[MapModal] Google Maps no pudo trazar la ruta:', status);
      change({ error: directionsErrorText(status) });
      return;
    }
    // A heading already gained from movement wins over the direction of the route's first step.
    heading ??= firstHeading(origin, directions.legs[0]?.steps[0]);
    change({ trip: directions, currentStep: 0, error: null });
  }

  async function traceFromUser(): Promise<void> {
    if (!setting.map || state.locating) return;
    if (!lastKnownFix || ageOf(lastKnownFix) > FIX_SERVES) {
      change({ locating: true, error: null });
      const found = await locateDevice();
      if ('failure' in found) {
        // The watch may have brought a fix during the wait, so lastKnownFix can be fresh here
        // although it was missing or too old above.
        const isExcused = !found.inShell && ageOf(lastKnownFix) < FIX_EXCUSES;
        change({ locating: false, error: isExcused ? null : found.failure });
        return;
      }
      lastKnownFix = { position: { lat: found.lat, lng: found.lng }, time: Date.now() };
    }
    change({ userPosition: lastKnownFix.position, locating: false, error: null });
    await traceRouteToClient(lastKnownFix.position);
  }

  function handleNavigationFix(fix: NavigationFix): void {
    const { accepted, heading: turn } = acceptNavigationFix(lastAccepted, fix);
    if (!accepted) return;
    const position = { lat: fix.lat, lng: fix.lng };
    lastAccepted = position;
    lastKnownFix = { position, time: Date.now() };
    if (turn) {
      heading =
        heading === null
          ? normalizeDegrees(turn.raw)
          : smoothHeading(heading, turn.raw, turn.factor);
    }
    const currentStep = advanceStep(state.trip?.legs[0]?.steps ?? [], state.currentStep, position);
    change({ userPosition: position, currentStep, locating: false, error: null });
    const isStale =
      !lastTrace ||
      (haversineMeters(lastTrace.position, position) >= RETRACE.meters &&
        ageOf(lastTrace) >= RETRACE.millis);
    if (isStale) void traceRouteToClient(position);
    glideTo(position);
  }

  function release(): void {
    stopWatch?.();
    stopWatch = null;
    request = null;
    cancelAnimationFrame(frame);
  }

  // Call it only while no drive is on, as toggleNavigation does: a second call would overwrite
  // stopWatch, and the first watch could no longer be ended.
  function start(): void {
    // This runs up to its first await before the next line does, so with a map and a recent fix
    // userPosition is already set when the marker takes it over.
    if (!state.trip) void traceFromUser();
    displayed = state.userPosition;
    change({ navigating: true, following: true, guideOpen: false });
    followCamera();
    stopWatch = watchDevice(handleNavigationFix, (error) => change({ error }));
  }

  function stop(): void {
    release();
    // lastKnownFix is kept, so a new drive within ten minutes can draw its route without another
    // lookup.
    [displayed, lastTrace, lastAccepted, heading] = [null, null, null, null];
    change(NO_TRIP);
    setting.map?.moveCamera({ center: setting.target, zoom: 16, heading: 0, tilt: 0 });
  }

  return {
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    readState: () => state,
    /** Glides towards the user's position while navigating. */
    readDisplayedPosition: () => displayed,
    setSetting(next: TripSetting) {
      setting = next;
    },
    traceFromUser,
    followCamera,
    /** Ends the position watch and the gliding. */
    release,
    toggleNavigation: () => (state.navigating ? stop() : start()),
    toggleGuide: () => change({ guideOpen: !state.guideOpen }),
    clearError: () => change({ error: null }),
    stopFollowing() {
      if (state.navigating) change({ following: false });
    },
    recenterNavigation() {
      change({ following: true });
      followCamera();
    },
  };
}

export type TripNavigator = ReturnType<typeof createTripNavigator>;
