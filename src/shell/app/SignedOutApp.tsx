import { useEffect } from 'react';
import { whenIdle } from '@/core/time/whenIdle';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { SplashDoneMarker } from '@/shell/app/SplashDoneMarker';
import { signedInApp } from '@/shell/app/signedInCode';
import { LoginScreen } from '@/shell/login/LoginScreen';
import { useLogin } from '@/shell/session/useLogin';
import styles from './App.module.css';

/** Milliseconds after which the signed-in half is fetched although the page had no idle moment. */
const PREFETCH_TIMEOUT = 2000;

/** A failure is told by the sign-in, which asks again. */
const prefetch = () => signedInApp.load().catch(() => {});

/** The login screen. While somebody types, the signed-in half is fetched. */
export function SignedOutApp() {
  const isMobile = useIsMobile();
  const onLogin = useLogin();
  useEffect(() => whenIdle(prefetch, PREFETCH_TIMEOUT), []);

  return (
    <div className={`container ${styles.frame} ${styles.signedOut}`}>
      <SplashDoneMarker />
      <LoginScreen isMobile={isMobile} onLogin={onLogin} />
    </div>
  );
}
