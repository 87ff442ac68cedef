/** Scoped storage key, scope "runtime-user", under which a screen leaves the client code that client intelligence opens. */
export const CLIENT_INTELLIGENCE_KEY = 'ic_cliente';
