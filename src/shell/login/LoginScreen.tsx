import { useEffect, useRef, useState } from 'react';
import { useViewportSize } from '@/core/viewport/viewportStore';
import { BrandMark } from '@/shell/app/BrandMark';
import { APP_VERSION } from '@/shell/boot/release';
import { LoginForm } from '@/shell/login/LoginForm';
import { LOGIN_ROLE_CARDS } from '@/shell/login/loginRoles';
import { useLoginSelection } from '@/shell/login/useLoginSelection';
import { useLoginSubmit } from '@/shell/login/useLoginSubmit';
import type { OnLogin } from '@/shell/session/useLogin';
import styles from './LoginScreen.module.css';

export interface LoginScreenProps {
  isMobile: boolean;
  onLogin: OnLogin;
}

/** Pixels that stay free around the card, both sides together. */
const MARGIN = 40;

/** How far the card has to shrink so that all of it is seen, also above a phone's keyboard. */
function useFitScale(step: string) {
  const { width, height } = useViewportSize();
  const card = useRef<HTMLDivElement>(null);
  const [scale, setScale] = useState(1);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another step is another card to measure
  useEffect(() => {
    const timer = setTimeout(() => {
      const { offsetWidth = 0, offsetHeight = 0 } = card.current ?? {};
      if (!offsetWidth || !offsetHeight) return;
      setScale(Math.min((width - MARGIN) / offsetWidth, (height - MARGIN) / offsetHeight, 1));
    }, 100);
    return () => clearTimeout(timer);
  }, [step, width, height]);

  return { card, scale };
}

/** Somebody chooses a role and signs in. */
export function LoginScreen({ isMobile, onLogin }: LoginScreenProps) {
  const selection = useLoginSelection();
  const login = useLoginSubmit(onLogin);
  const { card, scale } = useFitScale(selection.cardId ? 'form' : 'cards');
  const chosen = LOGIN_ROLE_CARDS.find(({ id }) => id === selection.cardId);
  const color = selection.demo ? '#16a34a' : (chosen?.color ?? '#4f46e5');

  return (
    <main className={styles.screen}>
      <div ref={card} className={styles.card} style={{ transform: `scale(${scale})` }}>
        <header className={styles.title}>
          <BrandMark heading />
          <p>SISTEMA DE GESTIÓN INTEGRAL</p>
          {login.busy && (
            <div
              role="status"
              aria-live="polite"
              aria-label="Ingresando al ERP"
              className={styles.progress}
              style={{ '--progress': `${login.progress}%`, '--role': color }}
            >
              <div className={styles.fill} />
              <span className={styles.rocket}>🚀</span>
            </div>
          )}
        </header>

        {selection.cardId ? (
          <LoginForm isMobile={isMobile} selection={selection} login={login} />
        ) : (
          <div className={`${styles.roles} ${isMobile ? styles.twoColumns : ''}`}>
            {LOGIN_ROLE_CARDS.map(({ id, label, icon: Icon, color: cardColor }) => (
              <button
                key={id}
                type="button"
                style={{ '--role': cardColor }}
                onClick={() => selection.choose(id)}
              >
                <span className={styles.roleIcon}>
                  <Icon size={27} />
                </span>
                {label}
              </button>
            ))}
          </div>
        )}
      </div>
      {APP_VERSION && <footer>Versión {APP_VERSION.split('-')[0]}</footer>}
    </main>
  );
}
