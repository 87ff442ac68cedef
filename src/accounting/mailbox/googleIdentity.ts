// What the application and the authorization page both use of Google Identity Services.
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';

const GMAIL_READ_ONLY = 'https://www.googleapis.com/auth/gmail.readonly';

interface CodeResponse {
  code?: string;
  error?: string;
  error_description?: string;
}

export interface GoogleOAuth {
  initCodeClient(config: {
    client_id: string;
    scope: string;
    ux_mode: 'popup';
    include_granted_scopes: boolean;
    select_account: boolean;
    prompt?: string;
    callback(response: CodeResponse | undefined): void;
    error_callback(error: { type?: string } | undefined): void;
  }): { requestCode(): void };
}

/** Not there until the script has run. The map library shares the name `google`. */
export function findGoogleOAuth(): GoogleOAuth | undefined {
  const page: { google?: { maps?: unknown; accounts?: { oauth2?: GoogleOAuth } } } = window;
  return page.google?.accounts?.oauth2;
}

export function addGoogleIdentityScript(): HTMLScriptElement {
  const script = document.createElement('script');
  script.src = mailboxSettings.googleIdentityScriptUrl;
  script.async = true;
  script.defer = true;
  document.head.append(script);
  return script;
}

export interface CodeRequest {
  clientId: string;
  prompt?: string;
  onCode(code: string): void;
  /** Google answered, but without a code. */
  onRefusal(message: string): void;
  /** The popup ended without an answer: "popup_closed", "popup_failed_to_open" or another type. */
  onPopupFailure(type: string): void;
}

/** Opens Google's popup, so it has to be called in a press. May throw. */
export function requestGoogleCode(oauth: GoogleOAuth, request: CodeRequest): void {
  const { clientId, prompt, onCode, onRefusal, onPopupFailure } = request;
  oauth
    .initCodeClient({
      client_id: clientId,
      scope: GMAIL_READ_ONLY,
      ux_mode: 'popup',
      include_granted_scopes: true,
      select_account: true,
      ...(prompt && { prompt }),
      callback: ({ code, error, error_description } = {}) =>
        code
          ? onCode(code)
          : onRefusal(error_description || error || 'Google no entregó el código de autorización.'),
      error_callback: (error) => onPopupFailure(error?.type ?? ''),
    })
    .requestCode();
}
