import { CirclePlay, User } from 'lucide-react';
import { type SubmitEvent, useEffect, useRef, useState } from 'react';
import { resetScrollContainers } from '@/controls/resetScrollContainers';
import { getRoleDisplay, LOGIN_ROLE_CARDS } from '@/shell/login/loginRoles';
import type { LoginSelection } from '@/shell/login/useLoginSelection';
import type { LoginSubmit } from '@/shell/login/useLoginSubmit';
import styles from './LoginScreen.module.css';

/** In a field, or on a button that the Tab key has reached: the reset would take the focus from there. */
const IN_USE = 'input, textarea, select, :focus-visible';

/** Phones leave the page scrolled when their keyboard goes. Between two fields it stays. */
function settlePage(): void {
  setTimeout(() => {
    if (!document.activeElement?.matches(IN_USE)) resetScrollContainers();
  }, 100);
}

export interface LoginFormProps {
  isMobile: boolean;
  selection: LoginSelection;
  login: LoginSubmit;
}

export function LoginForm({ isMobile, selection, login }: LoginFormProps) {
  const { cardId, demo, isFixed, goBack } = selection;
  const [username, setUsername] = useState('');
  const [password, setPassword] = useState('');
  const [remember, setRemember] = useState(false);
  const firstField = useRef<HTMLInputElement>(null);

  // At a desk one types on; a phone's keyboard would cover the form before it was seen.
  useEffect(() => {
    if (!isMobile) firstField.current?.focus();
  }, [isMobile]);

  const card = LOGIN_ROLE_CARDS.find(({ id }) => id === cardId);
  const Icon = demo ? CirclePlay : (card?.icon ?? User);
  const color = demo ? '#16a34a' : (card?.color ?? '#64748b');

  const onSubmit = (event: SubmitEvent) => {
    event.preventDefault();
    void login.submit({ username, password, cardId, remember });
  };

  return (
    <form className={styles.form} style={{ '--role': color }} onSubmit={onSubmit} noValidate>
      <span className={styles.roleIcon}>
        <Icon size={27} />
      </span>
      {demo && <span className="pill ok">Modo demo</span>}
      <h2>{demo ? 'Ingreso Demo' : `Ingreso ${getRoleDisplay(cardId).label}`}</h2>
      <p>{demo ? 'Ingresa con las credenciales del entorno demo' : 'Ingresa tus credenciales'}</p>
      <input
        ref={firstField}
        className="input"
        name="username"
        placeholder="Usuario"
        aria-label="Usuario"
        autoComplete="username"
        autoCapitalize="none"
        spellCheck={false}
        value={username}
        onChange={(event) => setUsername(event.target.value)}
        onBlur={settlePage}
      />
      <input
        className="input"
        name="password"
        type="password"
        placeholder="Contraseña"
        aria-label="Contraseña"
        autoComplete="current-password"
        value={password}
        onChange={(event) => setPassword(event.target.value)}
        onBlur={settlePage}
      />
      <div className={styles.options}>
        {!isFixed && (
          <button type="button" onClick={goBack} disabled={login.busy}>
            {demo ? 'Salir de demo' : 'Elegir otro rol'}
          </button>
        )}
        <label>
          <input
            type="checkbox"
            checked={remember}
            onChange={(event) => setRemember(event.target.checked)}
          />
          Mantener sesión iniciada
        </label>
      </div>
      <button type="submit" className="btn primary" disabled={login.busy}>
        {login.busy ? 'Verificando…' : 'Entrar'}
      </button>
    </form>
  );
}
