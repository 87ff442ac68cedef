/*
 * Derives from the App's lists what the seller's screens show about the selected client, the route
 * and the catalogue. The helper hooks each take the input and do one search or conversion, and the
 * main hook joins their results. It also supplies two handlers, one that changes a remuneration
 * rule in the App's list and one that turns the summary form into a stored record.
 */
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import { keepVendedorSummary } from '@/core/services/dailySummaries';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { resolvePayrollCycle } from '@/kpi/dashboard/payroll/payrollCycle';
import {
  filterOrdersByClientAliases,
  selectedClientAliases,
} from '@/seller/identity/clientIdentity';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import { findClientByCode } from './placeholderClient';
import type {
  SellerControllerInput,
  SellerFiguresApi,
  SellerNavigationApi,
} from './sellerController';

/**
 * Only these screens get the client's past orders; on the others the id passed on is empty and the
 * long list isn't walked.
 */
const CLIENT_HISTORY_SCREENS = ['HISTORIAL', 'PEDIDOS_CLIENTE', 'CLIENTE_KPI_FACTURACION'];

// Each of these walks a long list. As hooks of their own they are worked out again for their own inputs only.

function useClientHistory(
  { allPedidos }: SellerControllerInput,
  clientId: string,
  client: Cliente,
) {
  'use memo';
  return clientId
    ? filterOrdersByClientAliases(allPedidos, selectedClientAliases(clientId, client))
    : [];
}

/**
 * If a sku occurs twice, the later product gives the name.
 */
function useCatalogFacts({ catalogo }: SellerControllerInput) {
  'use memo';
  return {
    productNameMap: Object.fromEntries(catalogo.map(({ sku, nombre }) => [sku, nombre])),
  };
}

/** In the order of the route, which the map numbers. */
function useRouteClients({ displayedRoute, clientes }: SellerControllerInput) {
  'use memo';
  // A stop whose client isn't found yields an empty array, which flatMap drops.
  const clients = displayedRoute.flatMap(
    (stop) => findClientByCode(clientes, stop.cliente_id) ?? [],
  );
  // The Set keeps the first place of a client visited twice: stops A, B, A give A, B. A client
  // without the activo field counts as active.
  return [...new Set(clients)].filter((client) => client.activo !== false);
}

/**
 * Takes the first match, so the order of allComentarios decides which comment counts as the last.
 */
function useLastComment({ allComentarios }: SellerControllerInput, clientId: string) {
  'use memo';
  return allComentarios.find(({ clienteCodigo }) => clienteCodigo === clientId)?.comentario;
}

function useCycleConfig({ kpis }: SellerControllerInput) {
  return resolvePayrollCycle(kpis, useWorkingDate()) ?? undefined;
}

/** What the screens read of the App's lists, and the daily summary. */
export function useSellerFigures(
  input: SellerControllerInput,
  seller: SignedInSeller,
  { currentScreen, selectedClientId, selected }: SellerNavigationApi,
): SellerFiguresApi {
  const { vendorActiveRoute: route, remuneracionRules, setRemuneracionRules } = input;
  const activeRouteName = route?.nombre_ruta || undefined;
  const historyClientId = CLIENT_HISTORY_SCREENS.includes(currentScreen) ? selectedClientId : '';
  // The place is -1 when the selected client isn't on the route, and clientOrderIndex then becomes
  // 0, the same as for the first stop.
  const place = input.displayedRoute.findIndex((stop) => stop.cliente_id === selectedClientId);

  return {
    ...useCatalogFacts(input),
    clientePedidosHistoricos: useClientHistory(input, historyClientId, selected),
    clientsInRoute: useRouteClients(input),
    clientOrderIndex: Math.max(0, place),
    lastCommentForSelectedClient: useLastComment(input, selectedClientId),
    activeRouteName,
    isMobile: useIsMobile(),
    globalCycleConfig: useCycleConfig(input),
    currentVendorRemunerationRule: remuneracionRules.find(({ userId }) => userId === seller.userId),

    handleUpdateRemuneracionRuleFromModal(userId, field, value) {
      // Builds a new array and a new object for the changed rule, as React state needs. An unknown
      // userId changes no rule, and without a setter nothing happens.
      setRemuneracionRules?.(
        remuneracionRules.map((rule) =>
          rule.userId === userId ? { ...rule, [field]: value } : rule,
        ),
      );
    },

    // The form's observaciones and retos are stored as comentarios and obstaculos. The
    // satisfaction level isn't asked for and is stored as 3, and a seller without a named route
    // gets an empty zona.
    handleSummarySubmit: (form) =>
      keepVendedorSummary({
        vendedorId: seller.userId,
        usuarioNombre: seller.name,
        rol: seller.roleId,
        fecha: form.fecha,
        zona: activeRouteName ?? '',
        estadoAnimo: form.estadoAnimo,
        comentarios: form.observaciones,
        obstaculos: form.retos,
        nivelSatisfaccion: 3,
      }),
  };
}
