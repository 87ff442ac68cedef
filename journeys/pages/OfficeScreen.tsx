import { useEffect, useEffectEvent } from 'react';
import { AdminDashboard } from '@/admin/dashboard/AdminDashboard';
import { AlertModal } from '@/core/messages/AlertModal';
import { HomeProviders } from '@/shell/app/HomeProviders';
import { adminDashboardProps } from '@/shell/app/homeProps';
import { ProveedorSesion } from '@/shell/app/ProveedorSesion';
import { useApplication } from '@/shell/app/useApplication';
import type { ScreenId } from '@/shell/navigation/screenIds';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

function Office() {
  const app = useApplication();
  const { sesion, categoria, currentUser, vistas } = app;
  const open = useEffectEvent(() => {
    const [screen, client = ''] = location.hash.slice(1).split('/');
    vistas.establecerClienteSeleccionadoId(client);
    vistas.establecerVistaAdministrativa((screen || 'DASHBOARD') as ScreenId);
  });
  useEffect(() => {
    const follow = () => open();
    follow();
    window.addEventListener('hashchange', follow);
    return () => window.removeEventListener('hashchange', follow);
  }, []);

  if (!sesion || !categoria || !currentUser) return null;
  const frame = {
    goBackAdmin: () => vistas.establecerVistaAdministrativa('DASHBOARD'),
    mobileHeaderMenuOpen: false,
    onCloseMobileHeaderMenu() {},
  };
  return (
    <div className="container">
      <GlobalStyles />
      <AlertModal />
      <HomeProviders app={app}>
        <AdminDashboard
          {...adminDashboardProps({ ...app, sesion, categoria, currentUser }, frame)}
        />
      </HomeProviders>
    </div>
  );
}

/** The office's dashboard on the screen and the client that the address names: #CLIENTES_EDIT/C-900. */
export default function OfficeScreen() {
  return (
    <ProveedorSesion>
      <Office />
    </ProveedorSesion>
  );
}
