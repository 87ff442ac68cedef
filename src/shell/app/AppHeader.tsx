/*
 * Draws the bar at the top and keeps its owner informed of the bar's height. On a narrow screen
 * the admin category gets a menu button in place of the name and the logout button; in all other
 * cases those two are shown. The menu button acts when the pointer goes down and ignores the click
 * that the same tap sends afterwards. Whether the menu is open is held by the owner, and the
 * button only asks for a toggle.
 */
import { Menu } from 'lucide-react';
import { type MouseEvent, useEffectEvent, useLayoutEffect, useRef } from 'react';
import type { HeaderIdentity } from '@/controls/app/dashboardIdentity';
import type { RoleCategory } from '@/core/users/roleCategories';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { HeaderLogoutButton } from '@/shell/app/HeaderLogoutButton';
import styles from './AppHeader.module.css';
import logoSrc from './appLogo.svg';

export interface AppHeaderProps {
  identity: HeaderIdentity;
  category: RoleCategory;
  onLogout(): void;
  mobileHeaderMenuOpen: boolean;
  onToggleMobileHeaderMenu(): void;
  /** Whole pixels, called whenever the height changes; 0 when the header goes away. */
  onHeightChange(height: number): void;
}

/** Milliseconds in which a second tap is taken for the same one. */
const SAME_TAP = 180;
/** Milliseconds in which some browsers still send a tap's own click, without a click count. */
const LATE_CLICK = 520;

function MenuButton({ open, onToggle }: { open: boolean; onToggle(): void }) {
  // Minus infinity puts the first press outside every limit. Refs keep the times between renders
  // without causing one.
  const lastToggle = useRef(Number.NEGATIVE_INFINITY);
  // Kept apart from lastToggle because the longer limit applies only after a pointer press: Enter
  // twice within 200 ms toggles twice, but a click without a count 500 ms after a tap is dropped.
  const lastPointerToggle = useRef(Number.NEGATIVE_INFINITY);

  const onPointerDown = () => {
    const now = performance.now();
    // A dropped press returns before the time is stored, so it doesn't lengthen the wait: 179 ms
    // is dropped, 180 ms counts.
    if (now - lastToggle.current < SAME_TAP) return;
    lastToggle.current = now;
    lastPointerToggle.current = now;
    onToggle();
  };
  const onClick = (event: MouseEvent) => {
    const now = performance.now();
    // A click with a count comes from a pointer, and onPointerDown has dealt with that press
    // already. Keyboard clicks have a count of 0 and go on.
    if (event.detail > 0) return;
    if (now - lastPointerToggle.current < LATE_CLICK || now - lastToggle.current < SAME_TAP) return;
    lastToggle.current = now;
    onToggle();
  };

  return (
    <button
      type="button"
      className={styles.menu}
      title="Menu"
      aria-label="Abrir menu lateral"
      aria-expanded={open}
      onPointerDown={onPointerDown}
      onClick={onClick}
    >
      <Menu size={24} />
    </button>
  );
}

function Identity({ identity, iconSize }: { identity: HeaderIdentity; iconSize: number }) {
  const { displayName, roleLabel, roleColor, roleIcon: Icon } = identity;
  return (
    <div className={styles.identity} style={{ '--role': roleColor }}>
      <span className={styles.roleIcon}>
        <Icon size={iconSize} />
      </span>
      <b>{displayName}</b>
      <small>{roleLabel}</small>
    </div>
  );
}

/** The fixed top bar. */
export function AppHeader(props: AppHeaderProps) {
  const { identity, category, onLogout, mobileHeaderMenuOpen, onToggleMobileHeaderMenu } = props;
  const isMobile = useIsMobile();
  const bar = useRef<HTMLElement>(null);
  // Calls the newest onHeightChange, although the effect below has no dependencies and sets up its
  // listeners once per mount.
  const reportHeight = useEffectEvent(props.onHeightChange);

  // A layout effect measures before the browser paints, so the owner can make room for the bar
  // without a visible jump.
  useLayoutEffect(() => {
    const element = bar.current;
    if (!element) return;
    // Rounds up, so that 56.2 is reported as 57 and room made from the number is never too small
    // for the bar.
    const measure = () => reportHeight(Math.ceil(element.getBoundingClientRect().height));
    measure();
    // Where ResizeObserver is missing, only the window's resize event brings further measurements,
    // and a change of content alone goes unnoticed.
    const observer = typeof ResizeObserver === 'undefined' ? null : new ResizeObserver(measure);
    observer?.observe(element);
    window.addEventListener('resize', measure);
    return () => {
      observer?.disconnect();
      window.removeEventListener('resize', measure);
      reportHeight(0);
    };
  }, []);

  const isOffice = category === 'admin';
  return (
    <header ref={bar} className={`${styles.header} ${isMobile ? styles.narrow : ''}`}>
      <img className={styles.logo} src={logoSrc} alt="Logo Header" />
      {!(isMobile && isOffice) && (
        <>
          <Identity identity={identity} iconSize={isMobile ? 17 : 20} />
          <HeaderLogoutButton onClick={onLogout} />
        </>
      )}
      {isMobile && isOffice && (
        <MenuButton open={mobileHeaderMenuOpen} onToggle={onToggleMobileHeaderMenu} />
      )}
    </header>
  );
}
