import { beforeEach, describe, expect, test, vi } from 'vitest';
import { strategyFor } from '@/shell/worker/fetchRoutes';
import * as strategies from '@/shell/worker/fetchStrategies';
import { cleanupOldAppCaches, precacheCurrentVersion } from '@/shell/worker/releaseCaches';

vi.hoisted(() => vi.stubGlobal('__RELEASE__', '2.0.1-20260101000000'));
const CURRENT = 'quorvel-2.0.1-20260101000000';
const ORIGIN = 'https://firebase-one.example';

/** The browser's caches: name → path → response. */
const stored = new Map<string, Map<string, Response>>();
const network = vi.fn<(request: Request | string, init?: RequestInit) => Promise<Response>>();

const pathOf = (request: Request | string) =>
  typeof request === 'string' ? request : request.url.replace(ORIGIN, '');
const open = async (name: string) => {
  const files = stored.get(name) ?? new Map<string, Response>();
  stored.set(name, files);
  return {
    match: async (request: Request | string) => files.get(pathOf(request))?.clone(),
    put: async (request: Request | string, response: Response) => {
      files.set(pathOf(request), response);
    },
    addAll: async (requests: Request[]) => {
      for (const request of requests) {
        const response = await network(request);
        if (!response.ok) throw new TypeError('Request failed');
        files.set(pathOf(request), response);
      }
    },
  };
};

class SameOriginRequest extends Request {
  constructor(input: string, init?: RequestInit) {
    super(new URL(input, ORIGIN), init);
  }
}

beforeEach(() => {
  stored.clear();
  network.mockReset();
  vi.stubGlobal('fetch', network);
  vi.stubGlobal('Request', SameOriginRequest);
  vi.stubGlobal('navigator', { onLine: true });
  vi.stubGlobal('caches', {
    open,
    keys: async () => [...stored.keys()],
    delete: async (name: string) => stored.delete(name),
    match: async (request: Request | string) => {
      for (const files of stored.values()) {
        const found = files.get(pathOf(request));
        if (found) return found.clone();
      }
      return undefined;
    },
  });
});

describe('which way a request goes', () => {
  const { cacheFirst, networkFirst, networkFirstWithTimeout, serveAppShellNavigation } = strategies;
  test.each([
    ['a place of the application', '/pedidos/7', 'navigate', serveAppShellNavigation],
    ['the page that authorizes a mailbox', '/gmail-oauth-bridge.html', 'navigate', null],
    ['an Android package', '/downloads/solvane-vendedor.apk', 'navigate', null],
    ['a build file', '/static/js/App.c93aa83263.js', 'cors', cacheFirst],
    ['a script without a hash', '/static/js/App.js', 'cors', networkFirstWithTimeout],
    ['a picture', '/LOGO-NORMAL.PNG', 'no-cors', cacheFirst],
    ['the published version', '/version.json?_=1', 'cors', networkFirst],
    ['a sign-in helper', '/__/auth/handler', 'navigate', null],
    ['the database', 'https://firestore.googleapis.com/x.js', 'cors', null],
    ['the local cloud', 'http://127.0.0.1:4100/listen', 'cors', null],
    ['a map tile', 'https://tiles.example/1.png', 'no-cors', networkFirstWithTimeout],
  ] as const)('%s', (_, url, mode, expected) => {
    const request = { url: new URL(url, ORIGIN).href, method: 'GET', mode };
    expect(strategyFor(request, 'firebase-one.example')).toBe(expected);
    expect(strategyFor({ ...request, method: 'POST' }, 'firebase-one.example')).toBeNull();
  });

  test('live data without a network is told to be offline', async () => {
    vi.stubGlobal('navigator', { onLine: false });
    network.mockRejectedValue(new TypeError('Failed to fetch'));
    const request = new Request('https://firestore.googleapis.com/x');
    const answer = await strategyFor(request, 'firebase-one.example')?.(request);
    expect([answer?.status, await answer?.text()]).toEqual([503, 'Offline']);
  });
});

describe('releases on the device', () => {
  const cache = (stamp: string) => `quorvel-2.0.1-${stamp}000000`;
  test.each([
    [
      'the newest three stay',
      ['20251229', '20251230', '20251231', '20260101'],
      ['20251230', '20251231', '20260101'],
    ],
    [
      'so does an older one that was published again',
      ['20260101', '20260102', '20260103', '20260104', '20260105'],
      ['20260101', '20260103', '20260104', '20260105'],
    ],
  ])('%s', async (_, before, after) => {
    for (const name of [...before.map(cache), 'maps', 'quorvel-old']) await open(name);
    await cleanupOldAppCaches();
    expect([...stored.keys()]).toEqual([...after.map(cache), 'maps']);
  });

  test('one that lacks a file leaves nothing behind', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const files = { main: '/static/js/main.0123456789.js', map: '/static/js/main.js.map' };
    let missing = '/static/js/main.0123456789.js';
    network.mockImplementation(async (request) =>
      pathOf(request) === missing
        ? new Response(null, { status: 404 })
        : Response.json({ files, entrypoints: [] }),
    );
    await expect(precacheCurrentVersion()).rejects.toThrow();
    expect(stored.size).toBe(0);
    expect(warn).toHaveBeenCalled();

    missing = '';
    await precacheCurrentVersion();
    expect([...(stored.get(CURRENT)?.keys() ?? [])]).toEqual([
      '/',
      '/index.html',
      '/offline.html',
      '/manifest.json',
      '/logo192.png',
      '/logo512.png',
      '/LOGO-NORMAL.png',
      '/asset-manifest.json',
      files.main,
    ]);
  });
});

describe('answers', () => {
  test('a slow server is replaced by a copy after 3 s, and waited for without one', async () => {
    vi.useFakeTimers();
    network.mockImplementation((_, init) =>
      init?.signal
        ? new Promise((_resolve, reject) => {
            init.signal?.addEventListener('abort', () => reject(new Error('aborted')));
          })
        : Promise.resolve(new Response('late')),
    );
    const request = new Request('/tile');
    const withoutCopy = strategies.networkFirstWithTimeout(request);
    await vi.advanceTimersByTimeAsync(3000);
    expect(await (await withoutCopy).text()).toBe('late');

    await (await open('quorvel-old')).put(request, new Response('copy'));
    const withCopy = strategies.networkFirstWithTimeout(request);
    await vi.advanceTimersByTimeAsync(3000);
    expect(await (await withCopy).text()).toBe('copy');
    vi.useRealTimers();
  });

  test.each([
    ['a good answer', 200, {}, true],
    ['a part of a file', 206, {}, false],
    ['a failure', 500, {}, false],
    ['somebody’s own data', 200, { 'Cache-Control': 'Private, max-age=60' }, false],
  ])(
    'only of a complete answer for everybody a copy is kept: %s',
    async (_, status, headers, isKept) => {
      network.mockResolvedValue(new Response('x', { status, headers }));
      expect(await (await strategies.networkFirst(new Request('/data'))).text()).toBe('x');
      // The copy is stored beside the answer.
      await new Promise((resolve) => setTimeout(resolve));
      expect(stored.get(CURRENT)?.has('/data') ?? false).toBe(isKept);
    },
  );
});
