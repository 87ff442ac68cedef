/*
 * Chooses the home by the user's category, has the matching function of homeProps build its props
 * from app, and lets the fetched screen draw it. Only the seller's home takes identity; only the
 * admin's takes frame and stands inside the CRM notifications.
 */
import type { HeaderIdentity } from '@/controls/app/dashboardIdentity';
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
  // No default is needed: the keys of ROLE_HOMES are checked against RoleCategory, and these cases
  // are the same five. A new category needs an entry there and a case here.
  switch (app.categoria) {
    case 'vendedor':
      return vendedor.draw(sellerHomeProps(app, identity));
    case 'mercaderista':
      return mercaderista.draw(merchandiserHomeProps(app));
    case 'entregador':
      return entregador.draw(delivererHomeProps(app));
    case 'supervisor':
      return supervisor.draw(supervisorHomeProps(app));
    case 'admin':
      return (
        <CrmNotificationsProvider currentUser={app.currentUser}>
          {admin.draw(adminDashboardProps(app, frame))}
        </CrmNotificationsProvider>
      );
  }
}
