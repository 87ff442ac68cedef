import { buildSettings } from '@/core/cloud/buildSettings';
import { isNativeShell } from '@/core/cloud/nativeShell';
import '@/shell/boot/windowHooks';

/** Where the hosted client lives, without a slash at its end; "" when the build doesn't know. */
export const CANONICAL_APP_ORIGIN = buildSettings.canonicalAppOrigin.replace(/\/+$/, '');

/** The native shell can start from files of its own; its reloads go to the hosted client. */
export function shouldPreferCanonicalNativeOrigin(): boolean {
  return (
    isNativeShell() &&
    CANONICAL_APP_ORIGIN !== '' &&
    window.location.origin !== CANONICAL_APP_ORIGIN
  );
}

function buildCanonicalAppUrl(): string {
  const { pathname, search, hash } = window.location;
  return `${CANONICAL_APP_ORIGIN}${pathname || '/'}${search}${hash}`;
}

/** Covers the page and loads it anew. `reason` is for the console. */
export function hardReloadApp(reason = 'manual'): void {
  console.log('[App] Recargando app:', reason);
  window.showSplash?.();
  if (shouldPreferCanonicalNativeOrigin()) window.location.replace(buildCanonicalAppUrl());
  else window.location.reload();
}
