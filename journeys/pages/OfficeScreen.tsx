import { useEffect, useEffectEvent } from 'react';
import { AdminDashboard } from '@/admin/dashboard/AdminDashboard';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { GlobalStyles } from '@/controls/styles/GlobalStyles';
import { AlertModal } from '@/core/messages/AlertModal';
import { HomeProviders } from '@/shell/app/HomeProviders';
import { adminDashboardProps } from '@/shell/app/homeProps';
import { ProveedorSesion } from '@/shell/app/ProveedorSesion';
import { useApplication } from '@/shell/app/useApplication';

const settings = new URLSearchParams(location.search);

function Office() {
  const app = useApplication();
  const { sesion, categoria, currentUser, vistas } = app;
  const open = useEffectEvent(() => {
    vistas.establecerClienteSeleccionadoId(settings.get('client') ?? '');
    vistas.establecerVistaAdministrativa((settings.get('screen') ?? 'DASHBOARD') as ScreenId);
  });
  useEffect(() => open(), []);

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

/** The office's dashboard opened at once on a screen and a client: ?screen=CLIENTES_EDIT&client=C-900. */
export default function OfficeScreen() {
  return (
    <ProveedorSesion>
      <Office />
    </ProveedorSesion>
  );
}
