import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { accountingProps } from '@/admin/dashboard/props/accounting';
import { adminPanelProps } from '@/admin/dashboard/props/admin';
import { clientProps } from '@/admin/dashboard/props/clients';
import { dispatchProps } from '@/admin/dashboard/props/dispatch';
import { financeProps } from '@/admin/dashboard/props/finance';
import { intelligenceProps } from '@/admin/dashboard/props/intelligence';
import { kpiProps } from '@/admin/dashboard/props/kpi';
import { offerProps } from '@/admin/dashboard/props/offers';
import { orderProps } from '@/admin/dashboard/props/orders';
import { productProps } from '@/admin/dashboard/props/products';
import { purchasingProps } from '@/admin/dashboard/props/purchasing';
import { routeProps } from '@/admin/dashboard/props/routes';
import { settingsProps } from '@/admin/dashboard/props/settings';
import { supervisionProps } from '@/admin/dashboard/props/supervision';
import type { KnownScreenId } from '@/controls/navigation/screenIds';

/** The props of every screen. */
export const screenPropsBuilders: ScreenPropsBuilders<KnownScreenId> = {
  ...adminPanelProps,
  ...kpiProps,
  ...supervisionProps,
  ...offerProps,
  ...orderProps,
  ...dispatchProps,
  ...clientProps,
  ...routeProps,
  ...productProps,
  ...accountingProps,
  ...financeProps,
  ...purchasingProps,
  ...intelligenceProps,
  ...settingsProps,
};
