/*
 * Draws a small button with an arrow and hands each click to the caller, which does the logout.
 */
import styles from './AppHeader.module.css';

export function HeaderLogoutButton({ onClick }: { onClick(): void }) {
  return (
    <button
      type="button"
      className={`btn small ${styles.logout}`}
      title="Cerrar sesion"
      aria-label="Cerrar sesion"
      onClick={onClick}
    >
      ▾
    </button>
  );
}
