import type { HeaderIdentity } from '@/controls/app/dashboardIdentity';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import {
  adminDashboardProps,
  type DashboardFrame,
  delivererHomeProps,
  merchandiserHomeProps,
  type SignedInApplication,
  sellerHomeProps,
  supervisorHomeProps,
} from '@/shell/app/homeProps';
import { ROLE_HOMES } from '@/shell/app/roleHomes';
import { CrmNotificationsProvider } from '@/supervision/notifications/CrmNotificationsProvider';

export interface RoleHomeScreenProps {
  app: SignedInApplication;
  identity: HeaderIdentity;
  frame: DashboardFrame;
}

/** The home of the signed-in role. */
export function RoleHomeScreen({ app, identity, frame }: RoleHomeScreenProps) {
  const { vendedor, mercaderista, entregador, supervisor, admin } = ROLE_HOMES;
  switch (app.categoria) {
    case 'vendedor':
      if (vendedor.Home) return <vendedor.Home {...sellerHomeProps(app, identity)} />;
      break;
    case 'mercaderista':
      if (mercaderista.Home) return <mercaderista.Home {...merchandiserHomeProps(app)} />;
      break;
    case 'entregador':
      if (entregador.Home) return <entregador.Home {...delivererHomeProps(app)} />;
      break;
    case 'supervisor':
      if (supervisor.Home) return <supervisor.Home {...supervisorHomeProps(app)} />;
      break;
    case 'admin':
      if (admin.Home) {
        const props = adminDashboardProps(app, frame);
        return (
          <CrmNotificationsProvider currentUser={props.currentUser}>
            <admin.Home {...props} />
          </CrmNotificationsProvider>
        );
      }
      break;
  }
  return <SectionPlaceholderCard viewName={ROLE_HOMES[app.categoria].name} />;
}
