import type { SyntheticEvent } from 'react';
import type { SellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import type { Cliente } from '@/core/records/cliente';
import type { EnvioResumenDiario } from '@/core/records/envioResumenDiario';
import type { Pedido } from '@/core/records/orderRecord';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { Oferta } from '@/offers/record/oferta';
import type { VisitaRutaDia } from '@/seller/day-route/dayRouteRows';
import type { CandidatoRuta } from '@/seller/day-route/sellerRouteCandidates';
import type { VendorDataIndex } from '@/seller/index/vendorDataIndex';
import type { RouteIndicatorsApi } from '@/seller/indicators/useRouteIndicators';
import type { RouteRowsApi } from '@/seller/indicators/useRouteRows';
import type { NoSaleApi } from '@/seller/no-sale/useNoSale';
import type { OffersApi } from '@/seller/offers/useSellerOffers';
import type { CurrentOrderApi } from '@/seller/order/useCurrentOrder';
import type { OrderSaveApi } from '@/seller/order/useOrderSave';
import type { RouteEditsApi } from '@/seller/route-edits/useRouteEdits';
import type { VendedorHomeProps } from '@/seller/VendedorHome';

/** Screens of the seller's home. 'CREAR_CLIENTE' opens an overlay over the current one. */
export type SellerScreenId =
  | 'DASHBOARD'
  | 'RUTA'
  | 'RUTA_KPI'
  | 'REGISTRAR_VENTA'
  | 'VISITA'
  | 'HISTORIAL'
  | 'CLIENTE'
  | 'CLIENTE_KPI_FACTURACION'
  | 'PEDIDOS_CLIENTE'
  | 'FACTURAS_ANTERIORES'
  | 'CREAR_CLIENTE'
  | 'CAMBIOS_DEVOLUCIONES'
  | 'REGISTRAR_NO_VENTA'
  | 'KPI'
  | 'OFERTAS'
  | 'RESUMEN'
  | 'PARETO_VIEW'
  | 'INCENTIVOS_VIEW'
  | 'COMISIONES_VIEW'
  | 'SIN_STOCK'
  | 'CRM_VIEW';

/** The home's props with the day's route and the commercial index; `clientes` carry their computed channel. */
export interface SellerControllerInput extends VendedorHomeProps {
  displayedRoute: VisitaRutaDia[];
  vendorActiveRoute: CandidatoRuta | null;
  vendorRouteHistory: CandidatoRuta[];
  isLoadingRuta: boolean;
  vendorDataIndex: VendorDataIndex | null;
  actualizarRutaLocal(route: CandidatoRuta): void;
}

export interface SellerNavigationApi {
  /** A stored text that names no screen shows a placeholder. */
  currentScreen: SellerScreenId | (string & {});
  /** With the checks and client selection that a screen needs; `clientId` is the selected client when not given. */
  handleNavigation(screen: SellerScreenId, clientId?: string): void;
  switchSellerScreen(screen: SellerScreenId): void;
  /** '' without one. */
  selectedClientId: string;
  setSelectedClientId(clientId: string): void;
  /** A placeholder with an empty `codigo` when no client is selected. */
  selected: Cliente;
  /** Selects a client, or clears the selection; a client without a position is asked about first. */
  handleSelectClient(clientId: string | null): void;
  handleOpenClientView(): void;
  handleOpenClientEdit(): void;
  isClientEditing: boolean;
  /** The prompt for a client without a position. */
  showGPSAlert: boolean;
  pendingClientId: string;
  handleContinuarSinGPS(): void;
  handleActualizarGPS(): void;
  handleCancelarGPS(): void;
  showCrearClienteModal: boolean;
  closeNewClient(): void;
  showRouteMap: boolean;
  setShowRouteMap(shown: boolean): void;
  onViewClientKpi(clientId: string): void;
}

export interface SellerFiguresApi {
  /** True when stored, "kept" while it waits on the phone for a signal. */
  handleSummarySubmit(
    form: Pick<EnvioResumenDiario, 'fecha' | 'estadoAnimo' | 'observaciones' | 'retos'>,
  ): Promise<boolean | 'kept'>;
  activeRouteName?: string;
  /** Orders of the selected client; empty on screens that don't show them. */
  clientePedidosHistoricos: Pedido[];
  /** By SKU. */
  productNameMap: Record<string, string>;
  lastCommentForSelectedClient?: string;
  clientsInRoute: Cliente[];
  /** From 0. */
  clientOrderIndex: number;
  isMobile: boolean;
  /** The company's commercial cycle, dates as `YYYY-MM-DD`. */
  globalCycleConfig?: {
    start: string;
    end: string;
    label: string;
    includeSaturdays: boolean;
    excludedDates: string[];
  };
  currentVendorRemunerationRule?: RemuneracionRule;
  /** Does nothing without the right to edit pay. */
  handleUpdateRemuneracionRuleFromModal(
    userId: string,
    field: keyof RemuneracionRule,
    value: unknown,
  ): void;
}

export interface SellerOfferViewApi {
  ofertaSeleccionada: Oferta | null;
  handleViewOfferDetails(offer: Oferta): void;
  handleCloseOfferModal(): void;
  handleViewOfferImage(event: SyntheticEvent, offer: Oferta): void;
  /** Address of the picture that lies over the page. */
  offerImage: string | null;
  handleCloseOfferImage(): void;
}

/** What the seller may do. */
export type SellerPolicyApi = Pick<
  SellerSalesPolicy,
  | 'canSearchAllClientes'
  | 'canEditDiscount'
  | 'canEditPrice'
  | 'canManageReturns'
  | 'unlimitedReturnsAndExchanges'
  | 'maxReturnExchangePercent'
  | 'maxReturnExchangeUnits'
>;

/** Everything that the seller's screens read and call. */
export interface SellerController
  extends SellerNavigationApi,
    SellerFiguresApi,
    SellerOfferViewApi,
    SellerPolicyApi,
    CurrentOrderApi,
    OrderSaveApi,
    RouteEditsApi,
    NoSaleApi,
    OffersApi,
    RouteIndicatorsApi,
    RouteRowsApi {
  props: SellerControllerInput;
}
