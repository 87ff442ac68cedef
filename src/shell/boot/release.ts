/** Release number, hyphen and 14-digit build stamp. It stands in the page alone, so that a script whose code hasn't changed keeps its file name. */
export const APP_VERSION =
  document.querySelector<HTMLMetaElement>('meta[name="release"]')?.content ?? '';

/** The background worker's cache that holds this release. */
export const ACTIVE_APP_CACHE_NAME = `quorvel-${APP_VERSION}`;
