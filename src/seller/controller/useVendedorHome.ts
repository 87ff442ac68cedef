/*
 * Joins the hooks of the seller's area into the one object that its screens use. Rights come
 * first, since navigation and orders depend on them; navigation then supplies the screen and the
 * selected client to nearly everything after it. Each later hook takes results of earlier ones, so
 * the order of the calls follows the data and can't be changed freely. The hooks are called
 * without conditions, as React requires.
 */
import { getSellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import { usePermissions } from '@/core/permissions/usePermissions';
import { describeSeller } from '@/seller/identity/signedInSeller';
import { useRouteIndicators } from '@/seller/indicators/useRouteIndicators';
import { useRouteRows } from '@/seller/indicators/useRouteRows';
import { useNoSale } from '@/seller/no-sale/useNoSale';
import { useSellerOffers } from '@/seller/offers/useSellerOffers';
import { useCurrentOrder } from '@/seller/order/useCurrentOrder';
import { useOrderSave } from '@/seller/order/useOrderSave';
import { useUnsentDrafts } from '@/seller/order/useUnsentDrafts';
import { usePendingSyncs } from '@/seller/route-edits/usePendingSyncs';
import { useRouteEdits } from '@/seller/route-edits/useRouteEdits';
import type { SellerController, SellerControllerInput } from './sellerController';
import { useOfferView } from './useOfferView';
import { useSellerFigures } from './useSellerFigures';
import { useSellerNavigation } from './useSellerNavigation';

/**
 * The policy comes from the seller's profile together with the permissions of the signed-in user,
 * so both have to be at hand before it is worked out.
 */
function useSellerRights({ session, adminUsers }: SellerControllerInput) {
  const { has, hasFullAccess } = usePermissions();
  const seller = describeSeller(session, adminUsers);
  const policy = getSellerSalesPolicy(seller.profile, {
    hasFullAccess,
    canSearchAllClientes: has('clientes:ver_todos'),
    canEditDiscount: has('pedidos:editar_descuentos'),
    canEditPrice: has('pedidos:editar_precios'),
    canManageReturns: has('pedidos:gestionar_devoluciones'),
  });
  return { seller, policy };
}

/** Everything that the seller's screens read and call. */
export function useVendedorHome(input: SellerControllerInput): SellerController {
  const { seller, policy } = useSellerRights(input);
  const navigation = useSellerNavigation(input, policy.canManageReturns);
  const { currentScreen, switchSellerScreen, selected, selectedClientId, setSelectedClientId } =
    navigation;
  const figures = useSellerFigures(input, seller, navigation);
  const offerView = useOfferView();

  // Comes before the indicators, which take in the visits recorded here as localVisits.
  const noSale = useNoSale({ input, selected, switchSellerScreen });
  const today = useRouteIndicators({ input, currentScreen, localVisits: noSale.localVisits });
  // Needs today's completed visits, and its result is in turn passed to saving, offers and unsent
  // drafts.
  const order = useCurrentOrder({
    input,
    selectedClientId,
    selected,
    policy,
    todayCompletedVisits: today.todayCompletedVisits,
    switchSellerScreen,
    setSelectedClientId,
  });
  const save = useOrderSave({ input, selected, policy, order });
  const offers = useSellerOffers({ input, selectedClientId, selected, order });
  const routeEdits = useRouteEdits({ input, selectedClientId, setSelectedClientId });
  const { clientePedidosHistoricos } = figures;
  // The clients with waiting drafts go on to the route rows below.
  const waitingClients = useUnsentDrafts({
    input,
    currentScreen,
    order,
    setSelectedClientId,
    switchSellerScreen,
  });
  const rows = useRouteRows({
    input,
    currentScreen,
    selected,
    clientePedidosHistoricos,
    today,
    waitingClients,
  });
  // Returns nothing that is used here; it is called for what it does while the seller's area is
  // mounted.
  usePendingSyncs(input);

  // On equal names the later spread wins, so a new field in one hook can hide a field of an
  // earlier one. The input comes last and under its own name, which keeps its fields apart from
  // the results.
  return {
    ...policy,
    ...navigation,
    ...figures,
    ...offerView,
    ...noSale,
    ...today,
    ...order,
    ...save,
    ...offers,
    ...routeEdits,
    ...rows,
    props: input,
  };
}
