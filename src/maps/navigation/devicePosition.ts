/*
 * Finds the device's position once or follows it, through the phone shell when there is one and
 * otherwise through the browser. Both sources are turned into the same NavigationFix. A single
 * request tries three settings in turn and ends in a fix or a sentence for the user. A watch runs
 * until its returned function is called.
 */
import {
  type NativeGeolocation,
  type NativePosition,
  nativeGeolocation,
} from '@/core/cloud/nativeShell';
import {
  browserLocationErrorText,
  NATIVE_REFUSAL,
  nativeLocationErrorText,
} from '@/maps/navigation/locationErrors';
import type { NavigationFix } from '@/maps/navigation/navigationFixes';

/** Times in milliseconds. */
const QUICK = { enableHighAccuracy: false, timeout: 2500, maximumAge: 600_000 };
const EXACT = { enableHighAccuracy: true, timeout: 5000, maximumAge: 10_000 };
/**
 * The last resort is content with a coarse position up to five minutes old.
 */
const LAST = { enableHighAccuracy: false, timeout: 3500, maximumAge: 300_000 };
const WATCH = { enableHighAccuracy: true, maximumAge: 0 };
/**
 * For the whole browser request. The three timeouts add up to 11 seconds, so this can cut the
 * sequence short; the shell's tries have no such limit.
 */
const DEADLINE = 6500;

const toFix = ({ coords }: NativePosition): NavigationFix => {
  const { latitude: lat, longitude: lng, heading, speed, accuracy } = coords;
  return { lat, lng, heading, speed, accuracy };
};

async function askShell(shell: NativeGeolocation): Promise<NativePosition> {
  const isAllowed =
    (await shell.checkPermissions()).location === 'granted' ||
    (await shell.requestPermissions({ permissions: ['location'] })).location === 'granted';
  // The code lets nativeLocationErrorText pick the sentence about permission.
  if (!isAllowed) throw Object.assign(new Error('Permission refused'), { code: NATIVE_REFUSAL });
  const ask = (options: PositionOptions) =>
    shell.getCurrentPosition({ ...options, enableLocationFallback: true });
  // Each catch starts the next try only after the one before has failed; the error of the third is
  // the one passed on.
  return ask(QUICK)
    .catch(() => ask(EXACT))
    .catch(() => ask(LAST));
}

/** A browser that waits for its user's permission never times out by itself. */
function askBrowser(): Promise<NativePosition> {
  // Set at the deadline, so that an error arriving afterwards doesn't start another try.
  let isLate = false;
  let deadline: ReturnType<typeof setTimeout>;
  return new Promise<NativePosition>((resolve, reject) => {
    deadline = setTimeout(() => {
      isLate = true;
      // 3 is the browser's own code for a timeout, so the user reads the same sentence for both.
      reject({ code: 3, message: 'manual timeout' });
    }, DEADLINE);
    // Takes the first options and keeps the others for the next try. Code 1 is a refused
    // permission, which further tries wouldn't change.
    const ask = ([options, ...further]: PositionOptions[]) =>
      navigator.geolocation.getCurrentPosition(
        resolve,
        (error) =>
          error.code === 1 || isLate || further.length === 0 ? reject(error) : ask(further),
        options,
      );
    ask([QUICK, EXACT, LAST]);
  }).finally(() => clearTimeout(deadline));
}

/** Where the device is, or a sentence that says why that isn't known. Never rejects. */
export async function locateDevice(): Promise<
  NavigationFix | { failure: string; inShell: boolean }
> {
  const shell = nativeGeolocation();
  if (!shell && !navigator.geolocation) {
    return {
      failure: 'Este navegador no soporta ubicacion en tiempo real para trazar la ruta.',
      inShell: false,
    };
  }
  try {
    // The await has to stand inside the try; a bare returned promise would reject past the catch.
    return toFix(await (shell ? askShell(shell) : askBrowser()));
  } catch (error) {
    console.warn(`[MapModal] No se pudo obtener ubicacion ${shell ? 'nativa' : 'web'}:`, error);
    return {
      failure: (shell ? nativeLocationErrorText : browserLocationErrorText)(error),
      inShell: !!shell,
    };
  }
}

/** Tells each new position until the returned function is called. */
export function watchDevice(
  onFix: (fix: NavigationFix) => void,
  onFailure: (text: string) => void,
): () => void {
  const shell = nativeGeolocation();
  if (!shell) {
    // Without geolocation the id is undefined and stopping does nothing. Browser errors go to the
    // console, not to onFailure.
    const id = navigator.geolocation?.watchPosition(
      (position) => onFix(toFix(position)),
      (error) => console.error('Error watching position', error),
      { ...WATCH, timeout: 20_000 },
    );
    return () => navigator.geolocation?.clearWatch(id);
  }

  // The shell may still call back between the stop and the end of its watch; this flag silences
  // those calls.
  let isWanted = true;
  const started = shell.watchPosition(
    { ...WATCH, timeout: 15_000, enableLocationFallback: true },
    (position, error) => {
      if (!isWanted) return;
      if (error) {
        console.error('[MapModal] Error watching native position', error);
        onFailure(nativeLocationErrorText(error));
      } else if (position) onFix(toFix(position));
    },
  );
  started.catch((error) => {
    console.warn('[MapModal] No se pudo iniciar seguimiento nativo', error);
    if (isWanted) onFailure(nativeLocationErrorText(error));
  });
  return () => {
    isWanted = false;
    // The id may come after the wish to stop. A watch that never began needs no end.
    started.then((id) => shell.clearWatch({ id: String(id) })).catch(() => {});
  };
}
