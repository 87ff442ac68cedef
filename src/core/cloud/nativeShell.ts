export interface NativePosition {
  coords: Pick<GeolocationCoordinates, 'latitude' | 'longitude'> &
    Partial<Record<'heading' | 'speed' | 'accuracy', number | null>>;
}

type NativePositionOptions = PositionOptions & { enableLocationFallback: boolean };

/** The shell's position service. Its errors carry a `code` text. */
export interface NativeGeolocation {
  checkPermissions(): Promise<{ location: string }>;
  requestPermissions(wish: { permissions: ['location'] }): Promise<{ location: string }>;
  getCurrentPosition(options: NativePositionOptions): Promise<NativePosition>;
  /** Resolves with the id of the watch. */
  watchPosition(
    options: NativePositionOptions,
    callback: (position: NativePosition | null, error?: unknown) => void,
  ): Promise<string>;
  clearWatch(watch: { id: string }): Promise<void>;
}

declare global {
  interface Window {
    /** Put on the page by the native application shell. */
    solvaneNativeShell?: { isNativePlatform(): boolean; geolocation?: NativeGeolocation };
  }
}

/** Whether the page runs inside the native application shell. */
export function isNativeShell(): boolean {
  return typeof window !== 'undefined' && window.solvaneNativeShell?.isNativePlatform() === true;
}

/** Undefined in a browser, and in a shell that has none or doesn't answer. */
export function nativeGeolocation(): NativeGeolocation | undefined {
  try {
    return isNativeShell() ? window.solvaneNativeShell?.geolocation : undefined;
  } catch {
    return undefined;
  }
}

const userAgentMatches = (pattern: RegExp) =>
  typeof navigator !== 'undefined' && pattern.test(navigator.userAgent);

export function isAndroidDevice(): boolean {
  return userAgentMatches(/android/i);
}

/** Whether the browser says that it runs on a phone or a tablet. */
export function isPhoneBrowser(): boolean {
  return userAgentMatches(/android|iphone|ipad|ipod/i);
}
