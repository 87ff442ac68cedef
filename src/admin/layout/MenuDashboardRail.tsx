/*
 * Shows the dashboard's entries as an icon rail or as a sliding panel, depending on isMobile. Both
 * draw the buttons they are given and send LOGOUT to onLogout and other screens to the navigation
 * callback. The panel adds the download entry, closes itself before acting on a choice, and passes
 * its touches and scrolls to one tap guard that entries and cover share. Whether it is open
 * belongs to the parent: the panel can only ask to be closed.
 */
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { AndroidGlyph } from '@/admin/layout/AndroidGlyph';
import { APK_DOWNLOAD_ENTRY, openApkDownloads } from '@/admin/layout/apkDownloadEntry';
import { CrmUnreadBadge } from '@/admin/layout/CrmUnreadBadge';
import { createTapGuard } from '@/admin/layout/tapGuard';
import type { AdminMenuItem } from '@/admin/registry/adminMenu';
import type { ScreenId } from '@/controls/navigation/screenIds';
import styles from './MenuDashboardRail.module.css';

export interface MenuDashboardRailProps {
  visibleSideButtons: readonly AdminMenuItem[];
  adminView: ScreenId;
  isMobile: boolean;
  hideDesktopRail?: boolean;
  /** The side panel of narrow screens. */
  mobileHeaderMenuOpen: boolean;
  onCloseMobileHeaderMenu(): void;
  /**
   * Given the entry's view first and the current screen second, so an entry can be marked for a
   * screen other than its own.
   */
  isSideButtonActive(entryView: ScreenId, currentView: ScreenId): boolean;
  onSideMenuNavigate(view: ScreenId): void;
  onLogout(): void;
  renderIcon(view: ScreenId, size: number, color: string): ReactNode;
  crmUnreadCount?: number;
}

const entryColor = (color: string) => ({ '--entry': color });

/** Icon rail on wide screens, side panel on narrow ones. */
export function MenuDashboardRail(props: MenuDashboardRailProps) {
  // At most one of the two is drawn. With isMobile unset and hideDesktopRail set, neither is.
  return (
    <>
      {!props.isMobile && !props.hideDesktopRail && <DesktopRail {...props} />}
      {props.isMobile && <PhonePanel {...props} />}
    </>
  );
}

/**
 * Has no download entry and no tap guard, so each click acts at once.
 */
function DesktopRail(props: MenuDashboardRailProps) {
  return (
    <nav className={styles.rail} aria-label="Pantallas">
      {props.visibleSideButtons.map(({ view, label, color }) => (
        <button
          key={view}
          type="button"
          aria-label={label}
          title={label}
          aria-current={props.isSideButtonActive(view, props.adminView) ? 'page' : undefined}
          style={entryColor(color)}
          onClick={() => (view === 'LOGOUT' ? props.onLogout() : props.onSideMenuNavigate(view))}
        >
          <span className={styles.icon}>
            {props.renderIcon(view, 14, 'currentColor')}
            {view === 'CRM' && <CrmUnreadBadge count={props.crmUnreadCount} compact />}
          </span>
        </button>
      ))}
    </nav>
  );
}

/** The download stands before the settings, else at the end. */
function withDownload(items: readonly AdminMenuItem[]): AdminMenuItem[] {
  // Takes out a download entry that is already there, so it can't appear twice under the same key.
  const entries = items.filter(({ view }) => view !== APK_DOWNLOAD_ENTRY.view);
  const settings = entries.findIndex(({ view }) => view === 'AJUSTES');
  // findIndex gives -1 without settings, and toSpliced would read that as the place before the
  // last entry, hence the switch to the length. PEDIDOS, AJUSTES, LOGOUT has settings at 1 and
  // becomes PEDIDOS, download, AJUSTES, LOGOUT. The input isn't changed.
  return entries.toSpliced(settings < 0 ? entries.length : settings, 0, APK_DOWNLOAD_ENTRY);
}

/** Closes the panel when the phone turns to something else. */
function useCloseWhenLeft(isOpen: boolean, close: () => void): void {
  // An effect event sees the latest close without being a dependency. The caller makes a new close
  // on every render, which would otherwise remove and add the listeners each time.
  const onLeave = useEffectEvent((event: Event) => {
    // visibilitychange fires on hiding and on coming back, and only hiding should close. The other
    // events close whatever the visibility.
    if (event.type !== 'visibilitychange' || document.hidden) close();
  });
  useEffect(() => {
    // Nothing is listened to while closed, so close isn't called for a panel that is already shut.
    if (!isOpen) return;
    const events = ['blur', 'pagehide', 'orientationchange', 'resize'];
    for (const name of events) window.addEventListener(name, onLeave);
    document.addEventListener('visibilitychange', onLeave);
    return () => {
      for (const name of events) window.removeEventListener(name, onLeave);
      document.removeEventListener('visibilitychange', onLeave);
    };
  }, [isOpen]);
}

function PhonePanel(props: MenuDashboardRailProps) {
  const isOpen = props.mobileHeaderMenuOpen;
  // React runs createTapGuard once for the mounted panel and passes no argument, so it uses
  // Date.now. Keeping it in state preserves the times of the last tap and scroll between renders.
  const [guard] = useState(createTapGuard);
  const close = () => props.onCloseMobileHeaderMenu();
  useCloseWhenLeft(isOpen, close);

  const choose = (view: ScreenId) => {
    // accepts also records the tap, so it must be asked just once per click; a second call would
    // be refused.
    if (!guard.accepts()) return;
    close();
    if (view === 'LOGOUT') props.onLogout();
    else if (view === APK_DOWNLOAD_ENTRY.view) openApkDownloads();
    else props.onSideMenuNavigate(view);
  };

  // The nav stays mounted when closed and only loses its open class; inert then keeps its buttons
  // out of focus and clicks. The cover exists only while open.
  return (
    <>
      {isOpen && (
        // biome-ignore lint/a11y/noStaticElementInteractions: the keyboard closes the panel by the header's menu button
        <div
          className={styles.cover}
          role="presentation"
          onClick={() => {
            // The same guard as the entries: a tap on the cover right after a scroll or another
            // tap doesn't close the panel.
            if (guard.accepts()) close();
          }}
        />
      )}
      <nav
        className={isOpen ? `${styles.panel} ${styles.open}` : styles.panel}
        aria-label="Menú lateral"
        inert={!isOpen}
        onScroll={guard.scrolled}
        onTouchStart={({ touches }) => guard.touchStarted(touches[0]?.clientY ?? 0)}
        onTouchMove={({ touches }) => guard.touchMoved(touches[0]?.clientY ?? 0)}
      >
        {withDownload(props.visibleSideButtons).map(({ view, label, color }) => (
          <button
            key={view}
            type="button"
            title={label}
            aria-current={props.isSideButtonActive(view, props.adminView) ? 'page' : undefined}
            style={entryColor(color)}
            onClick={() => choose(view)}
          >
            <span className={styles.icon}>
              {view === APK_DOWNLOAD_ENTRY.view ? (
                <AndroidGlyph size={21} />
              ) : (
                props.renderIcon(view, 21, 'currentColor')
              )}
              {view === 'CRM' && <CrmUnreadBadge count={props.crmUnreadCount} />}
            </span>
            {label}
          </button>
        ))}
      </nav>
    </>
  );
}
