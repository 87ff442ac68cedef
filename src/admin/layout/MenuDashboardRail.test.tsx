/*
 * Checks the phone panel through its rendered buttons, and the tap guard on its own. The panel
 * tests use the real menu table and real filtering with mocked callbacks, and run on the real
 * clock. The guard test passes in its own clock, so the limits can be checked to the millisecond.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { MenuDashboardRail } from '@/admin/layout/MenuDashboardRail';
import { createTapGuard } from '@/admin/layout/tapGuard';
import { visibleMenuItems } from '@/admin/registry/adminMenu';
import { isSideButtonActive } from '@/admin/registry/screenParents';
import type { PermissionId } from '@/core/permissions/permissionCatalog';

afterEach(cleanup);

function openPanel(permissions: PermissionId[]) {
  const calls = { navigate: vi.fn(), close: vi.fn(), logout: vi.fn() };
  render(
    <MenuDashboardRail
      visibleSideButtons={visibleMenuItems('DASHBOARD', (ids) =>
        ids.some((id) => permissions.includes(id)),
      )}
      adminView="DASHBOARD"
      isMobile
      hideDesktopRail
      mobileHeaderMenuOpen
      onCloseMobileHeaderMenu={calls.close}
      isSideButtonActive={isSideButtonActive}
      onSideMenuNavigate={calls.navigate}
      onLogout={calls.logout}
      renderIcon={() => null}
      crmUnreadCount={12}
    />,
  );
  // The mocked close doesn't change mobileHeaderMenuOpen, so the panel stays open after a tap.
  return calls;
}

const labels = () => screen.getAllByRole('button').map(({ textContent }) => textContent);

test('the download stands before the settings, or last', () => {
  openPanel(['ajustes:ver', 'crm:ver']);
  // The badge sits in the icon's span, ahead of the label, so its text comes first: 12 unread
  // gives '9+CRM'.
  expect(labels()).toEqual(['9+CRM', 'APP APK', 'AJUSTES', 'Salir']);
  // Without this the first panel's buttons would be counted with the second's.
  cleanup();
  openPanel(['pedidos:ver']);
  expect(labels()).toEqual(['PEDIDOS', 'Salir', 'APP APK']);
});

test('a doubled tap opens one screen, and the panel closes when the phone is turned', () => {
  const { navigate, close } = openPanel(['pedidos:ver']);
  fireEvent.click(screen.getByTitle('PEDIDOS'));
  fireEvent.click(screen.getByTitle('PEDIDOS'));
  expect(navigate.mock.calls).toEqual([['PEDIDOS_LIST']]);
  expect(close).toHaveBeenCalledOnce();
  fireEvent(window, new Event('orientationchange'));
  // One call from the accepted tap and one from the turn; the listeners are still on because the
  // panel is still open.
  expect(close).toHaveBeenCalledTimes(2);
});

test('a tap counts when nothing was tapped or scrolled just before', () => {
  let time = 1000;
  const guard = createTapGuard(() => time);
  const acceptsAt = (moment: number) => {
    time = moment;
    return guard.accepts();
  };
  // 179 ms after the first tap is refused and 180 accepted. The refused tap doesn't restart the
  // wait.
  expect([acceptsAt(1000), acceptsAt(1179), acceptsAt(1180)]).toEqual([true, false, true]);
  time = 2000;
  guard.touchStarted(300);
  // A slip of 300 - 292 = 8 pixels is still no scroll.
  guard.touchMoved(292);
  expect(acceptsAt(2001)).toBe(true);
  time = 3000;
  // 9 pixels count as a scroll at 3000, so taps are refused until 3220.
  guard.touchMoved(291);
  expect([acceptsAt(3219), acceptsAt(3220)]).toEqual([false, true]);
});
