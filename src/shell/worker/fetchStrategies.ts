import { CACHE_NAME, OFFLINE_URL } from '@/shell/worker/releaseCaches';

/** Milliseconds for which a copy waits for the network. */
const NETWORK_TIMEOUT_MS = 3000;

export type Strategy = (request: Request) => Promise<Response>;

const offline = (text: string | null = 'Offline') => new Response(text, { status: 503 });

function isCacheableResponse({ ok, status, headers }: Response): boolean {
  const control = headers.get('Cache-Control')?.toLowerCase() ?? '';
  return ok && status !== 206 && !control.includes('no-store') && !control.includes('private');
}

/** The copy is made at once, before the page reads the response. */
async function store(request: Request | string, response: Response): Promise<void> {
  if (!isCacheableResponse(response)) return;
  const copy = response.clone();
  try {
    const cache = await caches.open(CACHE_NAME);
    await cache.put(request, copy);
  } catch {
    // A full storage costs nothing but the copy.
  }
}

async function fetchAndStore(request: Request, signal?: AbortSignal): Promise<Response> {
  const response = await fetch(request, signal && { signal });
  store(request, response);
  return response;
}

export const networkOnly: Strategy = async (request) => {
  try {
    return await fetch(request);
  } catch {
    return offline();
  }
};

/** For files that never change under their names; pages of an earlier release find theirs, too. */
export const cacheFirst: Strategy = async (request) => {
  const copy = await caches.match(request);
  if (copy) return copy;
  try {
    return await fetchAndStore(request);
  } catch {
    return offline();
  }
};

export const networkFirst: Strategy = async (request) => {
  try {
    return await fetchAndStore(request);
  } catch {
    return (await caches.match(request)) ?? offline();
  }
};

export const networkFirstWithTimeout: Strategy = async (request) => {
  const patience = new AbortController();
  const timer = setTimeout(() => patience.abort(), NETWORK_TIMEOUT_MS);
  try {
    const response = await fetchAndStore(request, patience.signal);
    clearTimeout(timer);
    return response;
  } catch {
    clearTimeout(timer);
    const copy = await caches.match(request);
    if (copy) return copy;
  }
  try {
    return await fetch(request);
  } catch {
    return offline(null);
  }
};

/** Every path gets the page of this release, before any request leaves the device. */
export const serveAppShellNavigation: Strategy = async (request) => {
  const cache = await caches.open(CACHE_NAME);
  const page = (await cache.match('/index.html')) ?? (await cache.match('/'));
  if (page) return page;
  try {
    const response = await fetch(request, { cache: 'no-cache' });
    await store('/index.html', response);
    return response;
  } catch {
    return (await caches.match(OFFLINE_URL)) ?? offline();
  }
};
