/*
 * Draws the header with the logo, the user's name and role, and the button that signs out, all
 * taken from `identity`.
 */
import type { DashboardIdentity } from '@/controls/app/dashboardIdentity';
import styles from './VendorBars.module.css';

export interface VendorIdentityHeaderProps {
  identity: DashboardIdentity;
  /**
   * False hides the header through the `hidden` attribute; it stays mounted.
   */
  visible: boolean;
}

/** Who is signed in, and the seller's only way out. */
export function VendorIdentityHeader({ identity, visible }: VendorIdentityHeaderProps) {
  // The icon is renamed because JSX takes a lower-case tag for an HTML element.
  const { logoSrc, displayName, roleLabel, roleColor, roleIcon: RoleIcon, onLogout } = identity;
  return (
    <header className={styles.identity} hidden={!visible} style={{ '--role': roleColor }}>
      <img src={logoSrc} alt="Quorvel Company" />
      <span className={styles.role}>
        <RoleIcon size={18} color={roleColor} />
      </span>
      <p>
        <b className="cut">{displayName}</b>
        <small className="cut">{roleLabel}</small>
      </p>
      <button
        className="icon-btn"
        type="button"
        title="Cerrar sesión"
        aria-label="Cerrar sesión"
        onClick={() => onLogout()}
      >
        ▾
      </button>
    </header>
  );
}
