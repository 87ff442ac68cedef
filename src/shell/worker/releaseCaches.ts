import type { AssetManifest } from '@/shell/worker/releaseFiles';

/** The release text of the page and of /version.json; the build puts it into the worker. */
declare const __RELEASE__: string;

const CACHE_PREFIX = 'quorvel-';
export const CACHE_NAME = `${CACHE_PREFIX}${__RELEASE__}`;
const MAX_APP_CACHE_VERSIONS = 3;
export const OFFLINE_URL = '/offline.html';
const ASSET_MANIFEST_URL = '/asset-manifest.json';
const APP_SHELL = [
  '/',
  '/index.html',
  OFFLINE_URL,
  '/manifest.json',
  '/logo192.png',
  '/logo512.png',
  '/LOGO-NORMAL.png',
];

async function readBuildFiles(): Promise<string[]> {
  const answer = await fetch(ASSET_MANIFEST_URL, { cache: 'no-store' });
  if (!answer.ok) {
    throw new Error(`No fue posible descargar ${ASSET_MANIFEST_URL}: HTTP ${answer.status}`);
  }
  const { files = {} } = (await answer.json()) as Partial<AssetManifest>;
  return Object.values(files).filter(
    (path) => typeof path === 'string' && path.startsWith('/') && /\.(js|css)$/i.test(path),
  );
}

/** Stores the whole release, or nothing of it. */
export async function precacheCurrentVersion(): Promise<void> {
  const buildFiles = await readBuildFiles();
  const paths = new Set([...APP_SHELL, ASSET_MANIFEST_URL, ...buildFiles]);
  try {
    const cache = await caches.open(CACHE_NAME);
    await cache.addAll([...paths].map((path) => new Request(path, { cache: 'reload' })));
  } catch (error) {
    await caches.delete(CACHE_NAME);
    console.warn('[SW] La nueva version no quedo completa; se conserva la anterior:', error);
    throw error;
  }
}

/** "" for a name that doesn't end in one. */
const getCacheBuildStamp = (name: string) => /\d{14}$/.exec(name)?.[0] ?? '';

/** Pages that still run an earlier release find its files in the caches that stay. */
export async function cleanupOldAppCaches(): Promise<void> {
  const newestFirst = (await caches.keys())
    .filter((name) => name.startsWith(CACHE_PREFIX))
    .sort((a, b) => getCacheBuildStamp(b).localeCompare(getCacheBuildStamp(a)));
  const outdated = newestFirst.slice(MAX_APP_CACHE_VERSIONS).filter((name) => name !== CACHE_NAME);
  await Promise.all(outdated.map((name) => caches.delete(name)));
}
