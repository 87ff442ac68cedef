import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import type { SellerController } from '@/seller/controller/sellerController';
import { ClienteKpiCard } from '@/seller/dashboard/ClienteKpiCard';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import { USUAL_FREQUENCY_DAYS } from '@/seller/indicators/purchaseSuggestion';
import { BillingHistoryPanel } from '@/seller/route-panels/BillingHistoryPanel';
import { ChooseClientCard } from '@/seller/screens/ChooseClientCard';
import styles from '@/seller/screens/orderLayout.module.css';
import { printCurrentOrder } from '@/seller/screens/printCurrentOrder';
import type { ScreenMemory } from '@/seller/screens/useScreenMemory';

const SellerOrdersList = lazy(async () => ({
  default: (await import('@/seller/screens/SellerOrdersList')).SellerOrdersList,
}));

export interface SellerOrderScreensProps {
  controller: SellerController;
  memory: ScreenMemory;
  /**
   * On phones the top bar folds away while the product search has the focus; `fraction` is how much of it shows,
   * 0 to 1.
   */
  onProductSearchFocus(focused: boolean, fraction?: number): void;
}

/** Screens REGISTRAR_VENTA, HISTORIAL, FACTURAS_ANTERIORES and PEDIDOS_CLIENTE. */
export function SellerOrderScreens(props: SellerOrderScreensProps) {
  const { controller, memory } = props;
  switch (controller.currentScreen) {
    case 'REGISTRAR_VENTA':
      return (
        <div className={styles.page}>
          <SaleScreen {...props} />
        </div>
      );
    case 'HISTORIAL':
      return (
        <div className={styles.page}>
          <HistoryScreen {...props} />
        </div>
      );
    case 'FACTURAS_ANTERIORES':
    case 'PEDIDOS_CLIENTE':
      return (
        <Suspense fallback={<LoadingRows />}>
          <SellerOrdersList controller={controller} memory={memory} />
        </Suspense>
      );
    default:
      return null;
  }
}

function SaleScreen({ controller, onProductSearchFocus }: SellerOrderScreensProps) {
  const { selected, props: home } = controller;
  if (!controller.selectedClientId || !selected.codigo) {
    return (
      <ChooseClientCard
        message="Selecciona un cliente de la ruta para iniciar la visita."
        buttonLabel="Ver Ruta"
        onOpenRoute={() => controller.handleNavigation('RUTA')}
      />
    );
  }
  const [creationDay, creationTime] = controller.customCreationDate.split('T');
  return (
    <OrderInvoiceCard
      selected={selected}
      clientOrderIndex={controller.clientOrderIndex}
      catalogo={home.catalogo}
      currentListaPrecios={controller.currentListaPrecios}
      currentListaPreciosId={controller.currentListaPreciosId}
      empaques={controller.empaques}
      ordenActual={controller.ordenActual}
      detalleFinal={controller.detalleFinal}
      totalFinal={controller.totalFinal}
      isOrdenLocked={controller.isOrdenLocked}
      isEditingFactura={controller.isEditingFactura}
      facturaNum={controller.facturaNum}
      fechaFactura={controller.fechaFactura || creationDay}
      horaFactura={controller.horaFactura || creationTime}
      pedidoSaveStatus={controller.pedidoSaveStatus}
      visitaComentario={controller.visitaComentario}
      setVisitaComentario={controller.setVisitaComentario}
      visitaCompletadaHoy={controller.visitaCompletadaHoy}
      hasNoVentaToday={controller.hasNoVentaToday}
      canEditDiscount={controller.canEditDiscount}
      canEditPrice={controller.canEditPrice}
      handleAddManualLine={controller.handleAddManualLine}
      handleUpdateLine={controller.handleUpdateLine}
      handleRemoveLine={controller.handleRemoveLine}
      ofertas={controller.ofertasActivas}
      evaluarDisponibilidadOferta={controller.evaluarDisponibilidadOferta}
      handleAgregarOfertaGlobal={controller.handleAgregarOfertaGlobal}
      handleViewOfferImage={controller.handleViewOfferImage}
      handleGuardarPedido={controller.handleFacturarPedido}
      handleEditarFactura={controller.handleEditarFactura}
      handleCancelarEdicion={controller.handleCancelarEdicion}
      handlePrintFactura={() => printCurrentOrder(controller)}
      onNoSaleClick={controller.handleOpenNoSaleModal}
      handleOpenClientView={controller.handleOpenClientView}
      handleOpenClientEdit={controller.handleOpenClientEdit}
      handleOpenClientMap={home.handleOpenClientMap}
      onViewClientKpi={controller.onViewClientKpi}
      onMobileProductSearchFocusChange={onProductSearchFocus}
      footerAfterActions={
        <ClienteKpiCard
          cliente={selected}
          allPedidos={home.allPedidos}
          motivosVisita={home.motivosVisita}
        />
      }
    />
  );
}

function HistoryScreen({ controller, memory }: SellerOrderScreensProps) {
  const { selected, historialData } = controller;
  const clientKey = normalizeClientKey(selected.codigo);
  if (!clientKey) {
    return (
      <ChooseClientCard
        message="Selecciona un cliente de la ruta para ver su historial de pedidos."
        onOpenRoute={() => controller.handleNavigation('RUTA')}
      />
    );
  }
  return (
    <BillingHistoryPanel
      key={clientKey}
      historialData={historialData.detalle}
      totalSugerido={historialData.totalSugerido}
      onAñadirSugerido={controller.handleAñadirSugerido}
      isOrdenLocked={controller.isOrdenLocked}
      frecuenciaVisitaCliente={selected.frecuencia_dias || USUAL_FREQUENCY_DAYS}
      empaques={controller.empaques}
      catalogo={controller.props.catalogo}
      filtroProducto={memory.historyProductFilterByClient.get(clientKey) ?? ''}
      onFiltroProductoChange={(text) => memory.setHistoryFilter(clientKey, text)}
    />
  );
}
