/*
 * Draws the page of a signed-in user from the one app object of useApplication: the header, the
 * role's home and the client map. Role, device and current screens make up a frame state, which
 * decides whether the header stands and how the home scrolls. The header reports its height back,
 * and that becomes a CSS variable on the container. Until the role is settled the splash holds the
 * home's place.
 */
import { Suspense, useEffect, useRef, useState } from 'react';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { AppHeader } from '@/shell/app/AppHeader';
import { BrandSplash } from '@/shell/app/BrandSplash';
import { ClientMapDialog } from '@/shell/app/ClientMapDialog';
import {
  type FrameState,
  isFixedLanding,
  isHeaderShown,
  topbarHeight,
} from '@/shell/app/frameLayout';
import { HomeProviders } from '@/shell/app/HomeProviders';
import { buildHeaderIdentity } from '@/shell/app/headerIdentity';
import { RoleHomeScreen } from '@/shell/app/RoleHomeScreen';
import { preloadKpiDashboard } from '@/shell/app/roleHomes';
import { SplashDoneMarker } from '@/shell/app/SplashDoneMarker';
import { useApplication } from '@/shell/app/useApplication';
import { useBackNavigation } from '@/shell/app/useBackNavigation';
import { useMobileHeaderMenu } from '@/shell/app/useMobileHeaderMenu';
import { useSettledViewport, useTopAfterReturn } from '@/shell/app/useSettledViewport';
import styles from './App.module.css';

/** The frame around the home of the signed-in role, with all that a session holds. */
export function SignedInApp() {
  const app = useApplication();
  // Session, category and user can each be absent here. The checks before RoleHomeScreen narrow
  // them, and the spread there puts the narrowed values back so that app fits SignedInApplication.
  const { sesion, categoria, currentUser, rol, vistas, mapa, acceso } = app;
  const isMobile = useIsMobile();
  const container = useRef<HTMLDivElement>(null);
  // Zero until the header reports its height; topbarHeight uses the standard phone height for as
  // long.
  const [headerHeight, setHeaderHeight] = useState(0);
  const menu = useMobileHeaderMenu(isMobile && categoria === 'admin');
  const { goBackAdmin } = useBackNavigation(app, container, isMobile);

  useSettledViewport(sesion?.user);
  useTopAfterReturn(
    isMobile && categoria === 'vendedor' && vistas.pantallaVendedor === 'DASHBOARD',
  );
  useEffect(() => {
    // On the street the first screen comes first; the seller's home fetches the indicators in its own time.
    if (categoria && categoria !== 'vendedor' && categoria !== 'entregador') preloadKpiDashboard();
  }, [categoria]);

  const frame: FrameState = {
    category: categoria,
    isMobile,
    adminView: vistas.vistaAdministrativa,
    merchandiserScreen: vistas.pantallaMercaderista,
  };
  // An admin on a phone gets the landing layer at DASHBOARD; at PRODUCTOS the header stays, but
  // the home takes the ordinary class.
  const landing = isFixedLanding(frame);
  // Either sign is enough: a role already at hand lets the home be drawn while resuelto is still
  // false.
  const homeReady = rol.resuelto || rol.rolAsignado !== null;
  const identity = buildHeaderIdentity({
    session: sesion,
    category: categoria,
    effectiveRoleId: app.idRol,
    users: app.datos.adminUsers,
  });

  // The marker shares the Suspense with the home, so its effect runs only when nothing in there is
  // still suspended; another role or user changes its key and tells the page again. The map stands
  // outside with a Suspense of its own, so fetching its code leaves the home on screen.
  return (
    <div
      ref={container}
      className={['container', styles.frame, landing && styles.landing].filter(Boolean).join(' ')}
      style={{ '--app-topbar-height': topbarHeight(frame, headerHeight) }}
    >
      {categoria && isHeaderShown(frame) && (
        <AppHeader
          identity={identity}
          category={categoria}
          onLogout={acceso.onLogout}
          mobileHeaderMenuOpen={menu.mobileHeaderMenuOpen}
          onToggleMobileHeaderMenu={menu.onToggleMobileHeaderMenu}
          onHeightChange={setHeaderHeight}
        />
      )}
      <Suspense fallback={<BrandSplash />}>
        {homeReady && <SplashDoneMarker key={`${categoria}:${sesion?.user}`} />}
        <SectionErrorBoundary name="Aplicación">
          {!homeReady && <BrandSplash />}
          {homeReady && sesion && categoria && currentUser && (
            <div className={landing ? `authenticated-mobile-landing ${styles.layer}` : styles.home}>
              <HomeProviders app={app}>
                <RoleHomeScreen
                  app={{ ...app, sesion, categoria, currentUser }}
                  identity={identity}
                  frame={{
                    goBackAdmin,
                    mobileHeaderMenuOpen: menu.mobileHeaderMenuOpen,
                    onCloseMobileHeaderMenu: menu.onCloseMobileHeaderMenu,
                  }}
                />
              </HomeProviders>
            </div>
          )}
        </SectionErrorBoundary>
      </Suspense>
      <ClientMapDialog map={mapa} />
    </div>
  );
}
