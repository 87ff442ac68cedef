import { useEffect } from 'react';
import { OnDemand } from '@/controls/onDemandView';
import type { SellerController } from '@/seller/controller/sellerController';
import { LocationPrompt } from './LocationPrompt';
import { OfferImage } from './OfferImage';
import { advanceDateLabel } from './routeHeaderValues';
import { SELLER_VIEWS } from './sellerSubviews';

/** What lies over the current screen. */
export function SellerOverlays({ controller }: { controller: SellerController }) {
  const { props, ofertaSeleccionada, offerImage } = controller;
  return (
    <>
      {ofertaSeleccionada && (
        <OnDemand
          view={SELLER_VIEWS.OfferDetailModal}
          props={{
            oferta: ofertaSeleccionada,
            onClose: controller.handleCloseOfferModal,
            tiposOfertas: props.tiposOfertas,
            catalogo: props.catalogo,
            segmentos: props.segmentos,
            canales: props.canales,
            listasPrecios: props.listasDePrecios,
          }}
          onCloseDialog={controller.handleCloseOfferModal}
        />
      )}
      {offerImage && <OfferImage source={offerImage} onClose={controller.handleCloseOfferImage} />}
      <LocationPrompt controller={controller} />
      {controller.showRouteMap && <RouteMap controller={controller} />}
    </>
  );
}

function RouteMap({ controller }: { controller: SellerController }) {
  const { advanceStats, isAdvanceRange, setShowRouteMap } = controller;
  const close = () => setShowRouteMap(false);
  // Several days have no one route.
  useEffect(() => {
    if (isAdvanceRange) setShowRouteMap(false);
  }, [isAdvanceRange, setShowRouteMap]);

  const route =
    controller.currentScreen === 'RUTA_KPI'
      ? {
          clients: advanceStats.mapClients,
          routeName: `${advanceStats.routeName} ${advanceDateLabel(controller)}`,
        }
      : { clients: controller.clientsInRoute, routeName: `Ruta ${controller.props.selectedDate}` };
  return (
    <OnDemand
      view={SELLER_VIEWS.MapModal}
      props={{ ...route, mode: 'route', onClose: close }}
      onCloseDialog={close}
    />
  );
}
