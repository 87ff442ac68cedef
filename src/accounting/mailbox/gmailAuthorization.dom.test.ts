import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { runBridgePage } from '@/accounting/mailbox/bridge/runBridgePage';
import { requestCodeViaBridge } from '@/accounting/mailbox/gmailAuthorization';
import type { GoogleOAuth } from '@/accounting/mailbox/googleIdentity';
import { OAUTH_ERROR, OAUTH_SUCCESS } from '@/accounting/mailbox/oauthMessage';

beforeEach(() => void vi.useFakeTimers());
// Clears the function that a valid request leaves on the window; the test for invalid requests
// expects to find none.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  delete window.startGoogleAuthorization;
});

/**
 * Starts a wait and returns the means to answer it. The `state` is read back from the opened
 * address, as the real page would do. Messages carry `location.origin`, so the settings used in
 * tests must name that as the hosting origin.
 */
function openBridge() {
  const popup = { closed: false, close: vi.fn() };
  const open = vi.fn((_address: string) => popup);
  vi.stubGlobal('open', open);
  // The rejection is turned into its text right away, so a failure that comes before the test
  // awaits it isn't reported as unhandled.
  const outcome = requestCodeViaBridge('id', 'erp').catch((error: Error) => error.message);
  const state = new URL(open.mock.calls[0]?.[0] ?? '').searchParams.get('state');
  // Defaults describe a valid success except for the code; `data` overrides fields of the message,
  // and `from` its origin or source.
  const post = (data: object, from: object = {}) =>
    window.dispatchEvent(
      Object.assign(new Event('message'), {
        origin: location.origin,
        source: popup,
        data: { state, type: OAUTH_SUCCESS, redirectUri: 'https://erp', ...data },
        ...from,
      }),
    );
  return { popup, outcome, post };
}

test('A code counts only from the own popup, on the hosting origin, with the own state', async () => {
  // Each of the first four messages breaks one condition and must be ignored without ending the
  // wait, so that the fifth can still succeed.
  const { outcome, post } = openBridge();
  post({ code: 'other origin' }, { origin: 'https://otro.example' });
  post({ code: 'other window' }, { source: window });
  post({ code: 'other state', state: 'x' });
  post({ code: '' });
  post({ code: 'right' });
  expect(await outcome).toEqual({ code: 'right', redirectUri: 'https://erp' });
  // No timer left means that both the time limit and the check for a closed window were stopped.
  expect(vi.getTimerCount()).toBe(0);
});

test('The wait ends with an error, a closed window or the time limit', async () => {
  // The three waits listen on the same window, so the refusal reaches all of them, and only the
  // one with its popup and state may react.
  const [refused, closed, late] = [openBridge(), openBridge(), openBridge()];
  refused.post({ type: OAUTH_ERROR, message: 'Sin acceso' });
  closed.popup.closed = true;
  // The closed popup is noticed at the first look, after 400 ms, while the third wait runs to the
  // full 120,000 ms.
  vi.advanceTimersByTime(120_000);
  expect(await refused.outcome).toBe('Sin acceso');
  expect(await closed.outcome).toBe('Se cerró la autorización de Gmail.');
  expect(await late.outcome).toMatch(/tardó demasiado/);
  expect(late.popup.close).toHaveBeenCalled();
});

/**
 * Loads the real page, so the element ids that the script looks up are tested too. The target is
 * in capitals to cover the lower-casing. The path is relative to the directory the tests run from.
 */
function showBridgePage(changes: Record<string, string> = {}) {
  document.body.innerHTML = readFileSync('src/accounting/mailbox/bridge/page.html', 'utf8');
  const request = {
    client_id: '1-a.apps.googleusercontent.com',
    parent_origin: location.origin,
    state: 's',
    target: 'ERP',
  };
  runBridgePage(new URLSearchParams({ ...request, ...changes }));
}

const status = () => document.getElementById('status')?.textContent;

// Each case spoils one field of an otherwise valid request: an origin not allowed, a client id
// with a suffix, a blank state and a target that is the name of an inherited property.
test.each<Record<string, string>>([
  { parent_origin: 'http://localhost:3001' },
  { client_id: '1-a.apps.googleusercontent.com.otro.example' },
  { state: ' ' },
  { target: 'constructor' },
])('The page starts nothing for %j', (changes) => {
  showBridgePage(changes);
  expect(status()).toBe('La solicitud de conexión no es válida.');
  expect(window.startGoogleAuthorization).toBeUndefined();
});

test('A script that comes late still works, and a closed popup is told to the opener alone', () => {
  const postMessage = vi.fn();
  // Reports a closed popup as soon as a code is requested, so the result is there right after the
  // click.
  const oauth2: GoogleOAuth = {
    initCodeClient: ({ error_callback }) => ({
      requestCode: () => error_callback({ type: 'popup_closed' }),
    }),
  };
  vi.stubGlobal('opener', { postMessage });
  vi.stubGlobal('google', { accounts: { oauth2 } });
  showBridgePage();
  // Exactly the page's load limit, so its error shows before the script is said to be ready.
  vi.advanceTimersByTime(10_000);
  expect(status()).toMatch(/^Google tardó demasiado/);
  window.startGoogleAuthorization?.();
  document.getElementById('authorize')?.click();
  const message = 'Se cerró la autorización de Google.';
  expect(status()).toBe(message);
  // Comparing all calls proves that one message was sent, and that it was addressed to the
  // opener's origin.
  expect(postMessage.mock.calls).toEqual([
    [{ type: OAUTH_ERROR, message, state: 's' }, location.origin],
  ]);
});
