import { type CSSProperties, Suspense, useEffect, useState } from 'react';
import { AlertModal } from '@/core/messages/AlertModal';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { AppHeader } from '@/shell/app/AppHeader';
import { BrandSplash } from '@/shell/app/BrandSplash';
import { effectiveRole } from '@/shell/app/effectiveRole';
import { buildHeaderIdentity } from '@/shell/app/headerIdentity';
import { setUpPage } from '@/shell/app/pageSetup';
import { ROLE_HOMES } from '@/shell/app/roleHomes';
import { SplashDoneMarker } from '@/shell/app/SplashDoneMarker';
import { useMobileHeaderMenu } from '@/shell/app/useMobileHeaderMenu';
import { useSesionAplicacion } from '@/shell/app/useSesionAplicacion';
import { useSettledViewport } from '@/shell/app/useSettledViewport';
import { useSyncVersionListener } from '@/shell/app/useSyncVersionListener';
import { SectionErrorBoundary } from '@/shell/controls/SectionErrorBoundary';
import { SectionPlaceholderCard } from '@/shell/controls/SectionPlaceholderCard';
import { LoginScreen } from '@/shell/login/LoginScreen';
import { AssignedRolePermissionsProvider } from '@/shell/session/AssignedRolePermissionsProvider';
import { useAssignedRole } from '@/shell/session/useAssignedRole';
import { useSessionLifecycle } from '@/shell/session/useSessionLifecycle';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';
import styles from './App.module.css';

/** The frame of the client: the login screen or the home of the signed-in role. */
export function App() {
  const { sesion } = useSesionAplicacion();
  const isMobile = useIsMobile();
  const [headerHeight, setHeaderHeight] = useState(0);
  const { idRol, categoria } = effectiveRole(sesion, []);
  const assigned = useAssignedRole({ idRol, habilitado: sesion !== null });
  const menu = useMobileHeaderMenu(isMobile && categoria === 'admin');
  const { onLogin, onLogout } = useSessionLifecycle({
    users: [],
    establecerKpis: () => {},
    establecerRolAsignado: assigned.establecerRolAsignado,
    establecerRoles: () => {},
    reiniciarVistasPrincipales: () => {},
    setAdminView: () => {},
    setSelectedClientId: () => {},
  });
  useEffect(setUpPage, []);
  useSettledViewport(sesion?.user);
  useSyncVersionListener();

  const homeReady = !sesion || assigned.resuelto || assigned.rolAsignado !== null;
  const narrowTop = 'calc(56px + env(safe-area-inset-top))';
  const measuredTop = headerHeight ? `max(${headerHeight}px, ${narrowTop})` : narrowTop;
  const top = !sesion ? '0px' : isMobile ? measuredTop : '60px';

  return (
    <div
      className={`container ${styles.frame} ${sesion ? '' : styles.signedOut}`}
      style={{ '--app-topbar-height': top } as CSSProperties}
    >
      <GlobalStyles />
      <AlertModal />
      {sesion && categoria && (
        <AppHeader
          identity={buildHeaderIdentity({
            session: sesion,
            category: categoria,
            effectiveRoleId: idRol,
            users: [],
          })}
          category={categoria}
          onLogout={onLogout}
          mobileHeaderMenuOpen={menu.mobileHeaderMenuOpen}
          onToggleMobileHeaderMenu={menu.onToggleMobileHeaderMenu}
          onHeightChange={setHeaderHeight}
        />
      )}
      <Suspense fallback={<BrandSplash />}>
        {homeReady && <SplashDoneMarker key={sesion ? `${categoria}:${sesion.user}` : 'login'} />}
        <SectionErrorBoundary name="Aplicación">
          {!homeReady && <BrandSplash />}
          {homeReady && sesion && categoria && (
            <AssignedRolePermissionsProvider
              idRol={idRol}
              roles={[]}
              rolAsignado={assigned.rolAsignado}
            >
              <SectionPlaceholderCard viewName={ROLE_HOMES[categoria].name} />
            </AssignedRolePermissionsProvider>
          )}
        </SectionErrorBoundary>
      </Suspense>
      {!sesion && <LoginScreen isMobile={isMobile} onLogin={onLogin} />}
    </div>
  );
}
