/*
 * Shows a notice that the person lacks permission, either as a page of its own or as a card inside
 * a screen. It only displays: deciding on access and going back are left to the caller.
 */
import { LockKeyhole } from 'lucide-react';
import styles from './AccessDenied.module.css';

export interface AccessDeniedProps {
  /** "Acceso denegado" when not given. */
  title?: string;
  message?: string;
  /** Without it there is no button. */
  onBack?(): void;
  /** "Volver" when not given. */
  backLabel?: string;
  /** For a refused part of a screen. */
  compact?: boolean;
}

/**
 * The button calls onBack without arguments, so the click event doesn't reach the caller's
 * function.
 */
export function AccessDenied({
  title = 'Acceso denegado',
  message = 'No tienes permisos para acceder a esta sección. Si crees que es un error, contacta al administrador.',
  onBack,
  backLabel = 'Volver',
  compact = false,
}: AccessDeniedProps) {
  const notice = (
    <section className={styles.card} role="alert" aria-live="polite">
      <span className={styles.icon}>
        <LockKeyhole aria-hidden="true" />
      </span>
      <p className={styles.kicker}>Permisos</p>
      <h2 className={styles.title}>{title}</h2>
      <p className={styles.message}>{message}</p>
      {onBack && (
        <button className="btn primary" type="button" onClick={() => onBack()}>
          {backLabel}
        </button>
      )}
    </section>
  );
  // The card is the same in both forms; only the full page adds the container around it.
  return compact ? notice : <div className={`global-view-container ${styles.page}`}>{notice}</div>;
}
