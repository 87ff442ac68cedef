/*
 * Drives the authorization page that the application opens on another origin. The query is checked
 * first, and only a valid request puts `startGoogleAuthorization` on the window, to be called once
 * Google's script has loaded. That call arms the button, and a press on it runs Google's popup.
 * The outcome goes back to the opener with the `state` it sent, and the window closes itself after
 * a success.
 */
import { findGoogleOAuth, requestGoogleCode } from '@/accounting/mailbox/googleIdentity';
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';
import {
  type GmailOAuthResult,
  type GmailOAuthResultMessage,
  OAUTH_ERROR,
  OAUTH_SUCCESS,
} from '@/accounting/mailbox/oauthMessage';

declare global {
  interface Window {
    /** Makes the page ready once Google's script is there; an invalid request leaves it undefined. */
    startGoogleAuthorization?(): void;
  }
}

/**
 * Keyed by the lower-case target. A Map has no inherited keys, so a target such as 'constructor'
 * finds no account.
 */
const ACCOUNTS = new Map([
  [
    'electronica',
    { title: 'Conectar Buzón ERP', address: mailboxSettings.electronicInvoiceMailbox },
  ],
  ['erp', { title: 'Conectar buzón ERP', address: mailboxSettings.erpMailbox }],
]);

/**
 * Anchored at both ends: '1-a.apps.googleusercontent.com' matches, but the same text followed by
 * '.otro.example' doesn't.
 */
const CLIENT_ID = /^[\w.-]+\.apps\.googleusercontent\.com$/;

/** Milliseconds. */
const LOAD_LIMIT = 10_000;
/**
 * Milliseconds that the success text stays up before the window closes.
 */
const CLOSES_AFTER = 250;

interface BridgeRequest {
  clientId: string;
  /** One of the allowed origins. */
  parentOrigin: string;
  /**
   * Returned unchanged, so that the opener can tell which of its requests is being answered.
   */
  state: string;
}

function element(id: string): HTMLElement {
  const found = document.getElementById(id);
  if (!found) throw new Error(`The authorization page has no "${id}".`);
  return found;
}

const enableButton = (isEnabled: boolean) =>
  element('authorize').toggleAttribute('disabled', !isEnabled);

function showStatus(text: string, isError = false): void {
  element('status').textContent = text;
  element('status').classList.toggle('error', isError);
}

function showError(message: string): void {
  showStatus(message, true);
  enableButton(true);
}

/**
 * Naming `parentOrigin` as the target makes the browser drop the message if the opener has
 * meanwhile moved to another origin. After an error the window stays open, which leaves room for
 * another try.
 */
function notifyParent({ parentOrigin, state }: BridgeRequest, result: GmailOAuthResult): void {
  const opener: Window | null = window.opener;
  if (!opener) {
    showError('No se encontró una ventana segura del ERP.');
    return;
  }
  opener.postMessage({ ...result, state } satisfies GmailOAuthResultMessage, parentOrigin);
  if (result.type !== OAUTH_SUCCESS) return;
  showStatus('Autorización completada.');
  setTimeout(() => window.close(), CLOSES_AFTER);
}

/**
 * Called straight from the click, because browsers tie popups to a user's press. The button stays
 * disabled while Google's answer is pending, so a second press can't start another request.
 */
function authorize(request: BridgeRequest): void {
  const oauth = findGoogleOAuth();
  if (!oauth) {
    showError('Google todavía está cargando.');
    return;
  }
  enableButton(false);
  showStatus('Esperando autorización de Google...');
  // The opener gets `message`, while the page may show a different text. `showError` runs last, so
  // its text is the one that remains.
  const fail = (message: string, shown = message) => {
    notifyParent(request, { type: OAUTH_ERROR, message });
    showError(shown);
  };
  try {
    requestGoogleCode(oauth, {
      clientId: request.clientId,
      prompt: 'consent select_account',
      onCode: (code) =>
        notifyParent(request, { type: OAUTH_SUCCESS, code, redirectUri: location.origin }),
      onRefusal: (message) => fail(message, 'Google no completó la autorización.'),
      onPopupFailure: (type) =>
        fail(
          type === 'popup_closed'
            ? 'Se cerró la autorización de Google.'
            : 'No se pudo abrir la autorización de Google.',
        ),
    });
  } catch (error) {
    // Catches what is thrown while the request is being started; later failures come through the
    // two callbacks. An Error with an empty message gets the general sentence.
    fail(
      (error instanceof Error && error.message) || 'No se pudo iniciar la autorización de Google.',
    );
  }
}

/** Runs Google's popup for a window of the application on another origin, and posts the result to it. */
export function runBridgePage(query: URLSearchParams): void {
  // Trimmed, so a `state` of blanks counts as missing.
  const read = (key: string) => query.get(key)?.trim() ?? '';
  const request = {
    clientId: read('client_id'),
    parentOrigin: read('parent_origin'),
    state: read('state'),
  };
  const account = ACCOUNTS.get(read('target').toLowerCase());
  // The origin must equal a listed one exactly. This check comes before any use of `parentOrigin`,
  // since that is where the code will be posted.
  const isSound =
    mailboxSettings.openerOrigins.includes(request.parentOrigin) &&
    request.state !== '' &&
    CLIENT_ID.test(request.clientId);
  // Returning here leaves `startGoogleAuthorization` undefined, so the optional call after the
  // script loads does nothing.
  if (!account || !isSound) {
    showError('La solicitud de conexión no es válida.');
    return;
  }

  document.title = account.title;
  element('account-title').textContent = account.title;
  element('account-email').textContent = account.address;
  // Not final: if the script arrives after the limit, the function below still replaces the error
  // with the normal status.
  const limit = setTimeout(
    () => showError('Google tardó demasiado en cargar. Cierra esta ventana e intenta nuevamente.'),
    LOAD_LIMIT,
  );
  window.startGoogleAuthorization = () => {
    clearTimeout(limit);
    enableButton(true);
    showStatus(`Cuenta requerida: ${account.address}`);
    element('authorize').onclick = () => authorize(request);
  };
}
