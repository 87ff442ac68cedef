// Names in the browser's storage that several modules go by. The values stand under them as they are, without a scope.

/** Which of the two cloud projects the page uses. */
export const RUNTIME_MODE_KEY = 'app_runtime_mode_v1';

/** The signed-in user's session, in the tab's storage and, when it is remembered, in the lasting one. */
export const SESSION_KEY = 'app_session_secure_v1';
