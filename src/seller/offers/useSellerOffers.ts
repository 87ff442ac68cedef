import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Oferta } from '@/offers/record/oferta';
import { offersInForce } from '@/offers/record/offersInForce';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { selectedClientAliases } from '@/seller/identity/clientIdentity';
import type { OfferLineUse } from '@/seller/index/vendorDataIndex';
import { applyOffer } from '@/seller/offers/offerApplication';
import { evaluateOfferAvailability } from '@/seller/offers/offerAvailability';
import {
  type ActiveOfferKey,
  computeCartUsage,
  computeOfferUsage,
  groupLinesByOffer,
  toOfferKeys,
  type UsageScope,
} from '@/seller/offers/offerUsage';
import { showOfferNotice } from '@/seller/offers/showOfferNotice';
import type { CurrentOrder } from '@/seller/order/useCurrentOrder';
import { acceptsLines } from '@/seller/order/useLineHandlers';

export interface OffersApi {
  /** Switched on and in force on the working date. */
  ofertasActivas: Oferta[];
  /** A new function whenever an answer may have changed. */
  evaluarDisponibilidadOferta(offer: Oferta | null | undefined): DisponibilidadOferta;
  /** Applies the offer to the current order and reports the result. */
  handleAgregarOfertaGlobal(offer: Oferta): void;
}

export interface SellerOffersContext {
  input: SellerControllerInput;
  selectedClientId: string;
  selected: Cliente;
  order: CurrentOrder;
}

// Hooks of their own, so that all earlier lines are walked for new offers or a new index only, and those of the offers
// for another client.

function useActiveOffers(ofertas: readonly Oferta[], date: string) {
  'use memo';
  const active = offersInForce(ofertas, date);
  return { active, keys: toOfferKeys(active) };
}

function useLinesByOffer(
  lines: readonly OfferLineUse[] | undefined,
  keys: readonly ActiveOfferKey[],
) {
  'use memo';
  return groupLinesByOffer(lines ?? [], keys);
}

function useOfferUsage(linesByOffer: ReadonlyMap<string, OfferLineUse[]>, scope: UsageScope) {
  'use memo';
  return computeOfferUsage(linesByOffer, scope);
}

export function useSellerOffers(context: SellerOffersContext): OffersApi {
  const { selectedClientId: clientId, selected: client } = context;
  const { ofertas, selectedDate: date, vendorDataIndex, segmentos, canales } = context.input;
  const { holder, ordenActual, availableCatalog: catalogo, editingFacturaId } = context.order;
  const { currentListaPreciosId, currentListaPrecios } = context.order;
  const { active, keys } = useActiveOffers(ofertas, date);
  const usage = useOfferUsage(useLinesByOffer(vendorDataIndex?.offerLines, keys), {
    clientAliases: selectedClientAliases(clientId, client),
    date,
    shownOrderId: editingFacturaId,
  });

  const evaluate = (offer: Oferta | null | undefined, lines: readonly ItemPedido[]) => {
    const cart = computeCartUsage(lines, keys);
    return evaluateOfferAvailability(offer, {
      lines,
      client,
      clientId,
      usage,
      cart,
      catalogo,
      segmentos,
      canales,
    });
  };

  const handleAgregarOfertaGlobal = (offer: Oferta) => {
    // The lines of this moment, or a double tap would pass a limit twice.
    const held = holder.latest();
    if (!acceptsLines(held)) return;
    const { disponible, mensaje } = evaluate(offer, held.lines);
    if (!disponible) return showWarningAlert('VENDEDOR_OFERTA_NO_DISPONIBLE', [mensaje]);
    const priceList = { id: currentListaPreciosId, name: currentListaPrecios };
    const { lines, notice } = applyOffer(offer, {
      lines: held.lines,
      catalogo,
      priceList,
      offers: ofertas,
    });
    if (lines) holder.change({ lines });
    if (notice) showOfferNotice(notice);
  };

  return {
    ofertasActivas: active,
    evaluarDisponibilidadOferta: (offer) => evaluate(offer, ordenActual),
    handleAgregarOfertaGlobal,
  };
}
