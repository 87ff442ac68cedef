/*
 * Gives the desk its handlers for changing order lines, along with the offers in force and their
 * availability. Handlers that change lines read them from the store when called, not from the last
 * drawing, so two quick changes build on each other. Lines added by hand or from a suggestion pass
 * one stock check, and offers are judged by one function both for display and on adding.
 * `earnsItsOffers` is meant to run just before a save and can itself change the lines.
 */
import { useWorkingDate } from '@/controls/useWorkingDate';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { MerchandiserDeskInputs } from '@/merchandiser/desk/deskInputs';
import { type DeskOrder, isLocked } from '@/merchandiser/desk/deskOrder';
import type { DeskOrderStore } from '@/merchandiser/desk/deskOrderStore';
import { deskCatalog } from '@/merchandiser/offerEngine/deskCatalog';
import { applyDeskOffer } from '@/merchandiser/offerEngine/deskOfferApplication';
import { evaluateDeskOffer } from '@/merchandiser/offerEngine/deskOfferAvailability';
import { countPastUse } from '@/merchandiser/offerEngine/deskOfferUsage';
import type { Oferta } from '@/offers/record/oferta';
import { offersInForce } from '@/offers/record/offersInForce';
import type { EditableLineField } from '@/orders/card/orderLineRules';
import { validateLineStock } from '@/seller/identity/lineStock';
import { takeBackLostOffers } from '@/seller/offers/recheckOffers';
import { showOfferNotice } from '@/seller/offers/showOfferNotice';
import { suggestedLine, updateLine, withHeldStock, withoutLine } from '@/seller/order/lineChanges';
import { normalizeOrderLines } from '@/seller/order/orderLines';
import type { OrderPriceList } from '@/seller/order/orderPriceList';

// Hooks of their own, so that no typed key walks the orders or the catalogue.

function useOffersInForce(
  ofertas: readonly Oferta[],
  orders: readonly Pedido[],
  clientCode: string,
  shownOrderId: string | undefined,
) {
  // One working day both selects the offers and goes into the count of past use, so the two can't
  // be based on different days.
  const day = useWorkingDate();
  const offers = offersInForce(ofertas, day);
  return { offers, pastUse: countPastUse(orders, offers, { clientCode, day, shownOrderId }) };
}

/** An edit may draw on the goods that its stored order holds. */
function useAvailableCatalog(catalogo: readonly Producto[], saved: Pedido | null) {
  'use memo';
  // The directive has React Compiler memoize this hook. A new order has no saved record and gets
  // the strict catalogue as it is.
  const strict = deskCatalog(catalogo);
  return saved ? withHeldStock(strict, normalizeOrderLines(saved.items)) : strict;
}

/** Everything that changes the lines of the desk's order. */
export function useDeskLines(
  order: DeskOrder,
  store: DeskOrderStore,
  inputs: MerchandiserDeskInputs,
  priceList: OrderPriceList,
) {
  const { clientCode } = order;
  const { offers, pastUse } = useOffersInForce(
    inputs.ofertas,
    inputs.allPedidos,
    clientCode,
    order.saved?.id,
  );
  const catalogo = useAvailableCatalog(inputs.catalogo, order.saved);

  /** Null, with a warning, while they are locked. */
  const openLines = () => {
    // Asks the store, not the drawn order, since a save may have begun after the last drawing.
    // Callers must stop on null.
    if (!isLocked(store.latest())) return store.latest().lines;
    showWarningAlert('VENDEDOR_PEDIDO_BLOQUEADO');
    return null;
  };
  // The updater receives the newest lines and must return the full new list. It is not called at
  // all while the order is locked.
  const setOrdenActual = (update: (lines: ItemPedido[]) => ItemPedido[]) => {
    const lines = openLines();
    if (lines) store.change({ lines: update(lines) });
  };
  // Returns true only if the line was added; a locked order and a failed stock check both give
  // false and leave the lines alone.
  const handleAddManualLine = (line: ItemPedido) => {
    const lines = openLines();
    if (!lines) return false;
    const { valido, errores } = validateLineStock(line, catalogo);
    if (valido) store.change({ lines: [...lines, line] });
    else showErrorAlert('VENDEDOR_STOCK_ERROR_AGREGAR', [errores.join('\n')]);
    return valido;
  };
  // The lines are a parameter because display judges the drawn ones, while adding judges the
  // store's newest.
  const evaluate = (offer: Oferta, lines: readonly ItemPedido[]) =>
    evaluateDeskOffer(offer, { lines, clientCode, catalogo, pastUse });

  return {
    setOrdenActual,
    handleAddManualLine,
    handleAñadirSugerido: (...suggestion: Parameters<typeof suggestedLine>) =>
      handleAddManualLine(suggestedLine(...suggestion)),
    handleRemoveLine: (index: number) => setOrdenActual((lines) => withoutLine(lines, index)),
    handleUpdateLine: (index: number, field: EditableLineField, value: number | string) => {
      // Stops without the warning that the other line handlers give on a locked order.
      if (isLocked(store.latest())) return;
      const { lines, errors } = updateLine(store.latest().lines, { index, field, value }, catalogo);
      // The lines are stored even when there are errors; the alert afterwards tells which value
      // caused them.
      store.change({ lines });
      if (errors.length === 0) return;
      showErrorAlert('VENDEDOR_STOCK_ERROR_CANTIDAD', [toFiniteNumber(value), errors.join('\n')]);
    },

    ofertasActivas: offers,
    // Uses the drawn lines, so the availability shown matches the lines on the same screen.
    evaluarDisponibilidadOferta: (offer: Oferta) => evaluate(offer, order.lines),
    handleAgregarOfertaGlobal: (offer: Oferta) => {
      const present = openLines();
      if (!present) return;
      // Judged again on the newest lines, which may have changed since the offer was drawn as
      // available.
      const { disponible, mensaje } = evaluate(offer, present);
      if (!disponible) return showWarningAlert('VENDEDOR_OFERTA_NO_DISPONIBLE', [mensaje]);
      // No discount takes over a bonus here, so a bonus is known by its own plan alone.
      const outcome = applyDeskOffer(offer, { lines: present, catalogo, priceList, offers: [] });
      // Lines and notice are independent: an outcome may carry either one, both or neither.
      if (outcome.lines) store.change({ lines: outcome.lines });
      if (outcome.notice) showOfferNotice(outcome.notice);
    },
    /** False when a plan took something back: the new total has to be seen first. */
    earnsItsOffers: () => {
      const held = store.latest();
      // Receives the full list of offers, not just those in force on the working date.
      const context = { lines: held.lines, catalogo, priceList, offers: inputs.ofertas };
      const day = held.saved ? '' : todayLocalISODate();
      const stored = normalizeOrderLines(held.saved?.items);
      const lines = takeBackLostOffers(context, applyDeskOffer, day, stored);
      // Lines come back only if something was taken away. They are stored at once, and the false
      // result holds back the save.
      if (lines) store.change({ lines });
      return !lines;
    },
  };
}
