declare global {
  interface Window {
    /** Put on the page by the native application shell. */
    solvaneNativeShell?: { isNativePlatform(): boolean };
  }
}

/** Whether the page runs inside the native application shell. */
export function isNativeShell(): boolean {
  return typeof window !== 'undefined' && window.solvaneNativeShell?.isNativePlatform() === true;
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
