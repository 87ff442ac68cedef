/*
 * Carries a sign-in from the typed credentials to the running session: it checks the input, signs
 * in, links the account and hands the session to `onLogin`. `signIn` and `onLogin` report to the
 * same progress value. A failure in any of these steps becomes an alert and frees the form again.
 */
import { useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { type Credentials, loginErrorText, signIn, UNEXPLAINED } from '@/shell/login/signIn';
import type { OnLogin } from '@/shell/session/useLogin';

export interface LoginSubmit {
  busy: boolean;
  /** Per cent; it never goes back while somebody signs in. */
  progress: number;
  submit(credentials: Credentials): Promise<void>;
}

export function useLoginSubmit(onLogin: OnLogin): LoginSubmit {
  const [busy, setBusy] = useState(false);
  const [progress, setProgress] = useState(0);

  // With 28 shown, a report of 16 leaves 28, and one of 120 gives 100.
  const advance = (percent: number) =>
    setProgress((shown) => Math.max(shown, Math.min(100, percent)));

  const submit = async (typed: Credentials) => {
    if (busy) return;
    const username = typed.username.trim();
    const password = typed.password.trim();
    if (!username || !password) {
      showErrorAlert(username ? 'Ingresa tu contraseña' : 'Ingresa tu nombre de usuario');
      return;
    }
    setBusy(true);
    advance(4);
    try {
      // The trimmed values come after the spread, so they replace the typed ones.
      const { session, linkAccount } = await signIn({ ...typed, username, password }, advance);
      await linkAccount();
      // The App then replaces this screen, which stays busy until it goes.
      await onLogin(session, advance, typed.remember);
    } catch (error) {
      const text = loginErrorText(error);
      if (text === UNEXPLAINED) console.error('[Auth] No fue posible iniciar sesion:', error);
      showErrorAlert(text);
      setBusy(false);
      // Set directly, since `advance` can't lower the value.
      setProgress(0);
    }
  };

  return { busy, progress, submit };
}
