/*
 * Obtains a Google authorization code through a popup, in one of two ways. On the hosting origin
 * Google's popup is started directly; elsewhere a bridge page is opened, and its posted answer is
 * awaited. Both ways give the code with the origin that obtained it, and fail with an Error whose
 * message is ready to show. Both also give up after the same time limit.
 */
import { findGoogleOAuth, requestGoogleCode } from '@/accounting/mailbox/googleIdentity';
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';
import { type MailboxTarget, OAUTH_ERROR, OAUTH_SUCCESS } from '@/accounting/mailbox/oauthMessage';
import { isRecord } from '@/core/documents/fieldKinds';
import { newRequestId } from '@/core/documents/requestIds';
import { withTimeLimit } from '@/core/time/withTimeLimit';

/**
 * The two belong together: OAuth expects a code to be exchanged with the redirect URI it was
 * issued for, and that differs between the two ways.
 */
export interface GmailAuthorization {
  code: string;
  /** Origin of the page that ran Google's popup. */
  redirectUri: string;
}

/** Milliseconds. */
const TIME_LIMIT = 120_000;
/**
 * The opener gets no event when a popup on another origin is closed, so its `closed` flag has to
 * be polled.
 */
const LOOK_EVERY = 400;

export const GOOGLE_STILL_LOADING =
  'Google todavía está cargando. Intenta nuevamente en un momento.';
const TOO_LATE =
  'La autorización de Gmail tardó demasiado. Cierra la ventana de Google e intenta nuevamente.';
const CLOSED = 'Se cerró la autorización de Gmail.';
const BLOCKED =
  'El navegador bloqueó la ventana de Google. Permite ventanas emergentes e intenta nuevamente.';

const POPUP_FAILURES = new Map([
  ['popup_closed', CLOSED],
  ['popup_failed_to_open', BLOCKED],
]);

export const isOnHostingOrigin = (): boolean => location.origin === mailboxSettings.hostingOrigin;

/**
 * A promise's executor runs at once, so Google's popup is requested within the user's press. A
 * missing script, a refusal and a thrown error all end as a rejection, never as a throw to the
 * caller.
 */
function requestCodeInPage(clientId: string): Promise<GmailAuthorization> {
  const answer = new Promise<GmailAuthorization>((resolve, reject) => {
    const fail = (message: string) => reject(new Error(message));
    const oauth = findGoogleOAuth();
    if (!oauth) return fail(GOOGLE_STILL_LOADING);
    try {
      requestGoogleCode(oauth, {
        clientId,
        onCode: (code) => resolve({ code, redirectUri: location.origin }),
        onRefusal: fail,
        onPopupFailure: (type) =>
          fail(POPUP_FAILURES.get(type) ?? 'No se pudo abrir la autorización de Gmail.'),
      });
    } catch (error) {
      fail(
        (error instanceof Error && error.message) || 'No se pudo iniciar la autorización de Gmail.',
      );
    }
  });
  return withTimeLimit(answer, TIME_LIMIT, TOO_LATE);
}

const textIn = (value: unknown) => (typeof value === 'string' ? value : '');

/** Google's popup runs on the hosting origin alone, so a page there runs it and posts the result. */
export function requestCodeViaBridge(
  clientId: string,
  target: MailboxTarget,
): Promise<GmailAuthorization> {
  // New for each call, so an answer meant for an earlier request isn't taken for this one.
  const state = newRequestId();
  // The key names are those that `runBridgePage` reads from the query.
  const keys = { client_id: clientId, parent_origin: location.origin, state, target };
  // The window name is fixed per target, so a second request for the same mailbox reuses its
  // window instead of opening another.
  const popup = window.open(
    `${mailboxSettings.bridgeUrl}?${new URLSearchParams(keys)}`,
    `quorvel-gmail-oauth-${target}`,
    'popup=yes,width=520,height=720,resizable=yes,scrollbars=yes',
  );
  if (!popup) return Promise.reject(new Error(BLOCKED));

  // `stopWaiting` refers to constants declared further down, which works because it is called only
  // from later events. Each way out goes through it, so no timer or listener outlives the wait.
  return new Promise((resolve, reject) => {
    const stopWaiting = () => {
      clearTimeout(limit);
      clearInterval(watch);
      window.removeEventListener('message', hear);
    };
    const fail = (message: string) => {
      stopWaiting();
      reject(new Error(message));
    };
    const hear = ({ origin, source, data }: MessageEvent<unknown>) => {
      // Any window can post a message here, so origin and source are compared first. A message
      // that doesn't fit is ignored and not treated as a failure, or unrelated traffic would end
      // the wait.
      if (origin !== mailboxSettings.hostingOrigin || source !== popup) return;
      if (!isRecord(data) || data.state !== state) return;
      // Fields that aren't strings become empty. A success lacking the code or the redirect URI is
      // passed over, and the wait goes on.
      const authorization = { code: textIn(data.code), redirectUri: textIn(data.redirectUri) };
      if (data.type === OAUTH_ERROR) {
        fail(textIn(data.message) || 'Google no pudo completar la autorización de Gmail.');
      } else if (data.type === OAUTH_SUCCESS && authorization.code && authorization.redirectUri) {
        stopWaiting();
        resolve(authorization);
      }
    };
    // Failing first clears the watch, so closing the popup afterwards can't be reported as the
    // user having closed it.
    const limit = setTimeout(() => {
      fail(TOO_LATE);
      popup.close();
    }, TIME_LIMIT);
    // The bridge posts its result before it closes, and waits 250 ms in between, so a success
    // normally settles before the closed window is noticed.
    const watch = setInterval(() => popup.closed && fail(CLOSED), LOOK_EVERY);
    window.addEventListener('message', hear);
  });
}

/** Opens a popup: nothing may be awaited between the press and this call. */
export const requestGmailAuthorizationCode = (
  clientId: string,
  target: MailboxTarget,
): Promise<GmailAuthorization> =>
  isOnHostingOrigin() ? requestCodeInPage(clientId) : requestCodeViaBridge(clientId, target);
