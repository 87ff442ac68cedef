import { AlertModal } from '@/core/messages/AlertModal';
import { CostAuditView } from '@/products/cost-audit/CostAuditView';
import { HomeProviders } from '@/shell/app/HomeProviders';
import { adminDashboardProps } from '@/shell/app/homeProps';
import { ProveedorSesion } from '@/shell/app/ProveedorSesion';
import { useApplication } from '@/shell/app/useApplication';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

function Audit() {
  const app = useApplication();
  const { sesion, categoria, currentUser, datos } = app;
  if (!sesion || !categoria || !currentUser) return null;
  const frame = {
    goBackAdmin() {},
    mobileHeaderMenuOpen: false,
    onCloseMobileHeaderMenu() {},
  };
  const { catalogo, setCatalogo } = adminDashboardProps(
    { ...app, sesion, categoria, currentUser },
    frame,
  );
  return (
    <HomeProviders app={app}>
      <CostAuditView
        catalogo={catalogo}
        setCatalogo={setCatalogo}
        currentUser={currentUser}
        allFacturasCompra={datos.facturasCompra.facturasCompra}
      />
    </HomeProviders>
  );
}

/** The cost audit with the lists of the App. */
export default function CostAudit() {
  return (
    <ProveedorSesion>
      <GlobalStyles />
      <AlertModal />
      <Audit />
    </ProveedorSesion>
  );
}
