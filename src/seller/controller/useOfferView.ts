/*
 * Holds two separate overlays of the offers screen, the details of an offer and its enlarged
 * picture; opening or closing one leaves the other as it is.
 */
import { useState } from 'react';
import { safePictureSource } from '@/core/links/safePictureSource';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Oferta } from '@/offers/record/oferta';
import type { SellerOfferViewApi } from './sellerController';

/** The offer whose details or picture lie over the screen. */
export function useOfferView(): SellerOfferViewApi {
  const [ofertaSeleccionada, setOffer] = useState<Oferta | null>(null);
  const [offerImage, setOfferImage] = useState<string | null>(null);
  return {
    ofertaSeleccionada,
    handleViewOfferDetails: setOffer,
    handleCloseOfferModal: () => setOffer(null),
    offerImage,
    // Stopping the event keeps a click on the picture from also setting off the click handler of
    // an element around it.
    handleViewOfferImage(event, offer) {
      event.stopPropagation();
      // An empty url_imagen falls through to imagen_url.
      const source = safePictureSource(offer.url_imagen || offer.imagen_url);
      if (source) setOfferImage(source);
      else showWarningAlert('VENDEDOR_OFERTA_SIN_IMAGEN');
    },
    handleCloseOfferImage: () => setOfferImage(null),
  };
}
