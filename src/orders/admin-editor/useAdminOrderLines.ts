import { type Dispatch, type SetStateAction, use } from 'react';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { foldText } from '@/core/text/foldText';
import type { Oferta } from '@/offers/record/oferta';
import { applyOfferToAdminOrder } from '@/orders/admin-editor/adminOfferLines';
import {
  appendManualLine,
  changeLineField,
  type LineChange,
  repriceLines,
  sumLineSubtotals,
} from '@/orders/admin-editor/adminOrderLines';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import type { EditableLineField } from '@/orders/card/orderLineRules';

export interface AdminOrderLinesInput {
  lines: ItemPedido[];
  setLines: Dispatch<SetStateAction<ItemPedido[]>>;
  catalogo: Producto[];
  listasDePrecios: ListaPrecios[];
  /** Name of the price list in force. */
  currentListName: string;
  setListName(name: string): void;
  canEditPrice: boolean;
  canEditDiscount: boolean;
  isLocked: boolean;
  /** The order as stored, while one is being edited. */
  storedOrder?: Pedido;
}

export interface AdminOrderLineOperations {
  /** Pesos: sum of the subtotals. */
  total: number;
  handleUpdateLine(index: number, field: EditableLineField, value: number | string): void;
  handleRemoveLine(index: number): void;
  handleAddManualLine(line: ItemPedido): void;
  /** Sets the list and gives every line its price in it. */
  repriceOrderForPriceList(listName: string): void;
  /** The office isn't bound by the limits of an offer, only by what it can add. */
  evaluarDisponibilidadOferta(offer: Oferta): DisponibilidadOferta;
  handleAgregarOfertaGlobal(offer: Oferta): void;
}

const AVAILABLE: DisponibilidadOferta = { disponible: true, requisitos: [], mensaje: 'OK' };

export function useAdminOrderLines(input: AdminOrderLinesInput): AdminOrderLineOperations {
  const { lines, setLines, catalogo, listasDePrecios, storedOrder, isLocked } = input;
  const { canEditPrice, canEditDiscount, currentListName, setListName } = input;
  const awaited = use(AwaitedListsContext);

  /** Units are held against the stock, which is known once the products are here. */
  const isStockKnown = () => {
    const text = awaitedText(awaited, 'products');
    if (text) showWarningAlert(text);
    return !text;
  };

  /** Warns by the lines on screen, and changes those that are there when the change comes to pass. */
  const change = (apply: (present: ItemPedido[]) => LineChange) => {
    const { warnings } = apply(lines);
    if (warnings.length) showWarningAlert(warnings.join('\n'));
    setLines((present) => apply(present).lines);
  };

  const applyOffer = (offer: Oferta, present: ItemPedido[]) =>
    applyOfferToAdminOrder(offer, {
      lines: present,
      catalogo,
      listName: currentListName,
      listId: listasDePrecios.find(({ nombre }) => foldText(nombre) === foldText(currentListName))
        ?.id,
    });

  return {
    total: sumLineSubtotals(lines),

    handleUpdateLine(index, field, value) {
      if (isLocked) return;
      if (field === 'precio' && !canEditPrice) return;
      if (field === 'descuento' && !canEditDiscount) return;
      if (field === 'unidades' && !isStockKnown()) return;
      const stock = { catalogo, storedOrder };
      change((present) => changeLineField(present, index, field, value, stock));
    },

    handleRemoveLine: (index) =>
      setLines((present) => present.filter((_, place) => place !== index)),

    handleAddManualLine: (line) => change((present) => appendManualLine(present, line, catalogo)),

    repriceOrderForPriceList(nombre) {
      if (!canEditPrice || !isStockKnown()) return;
      setListName(nombre);
      const id = listasDePrecios.find((list) => list.nombre === nombre)?.id;
      change((present) => repriceLines(present, catalogo, { nombre, id }));
    },

    evaluarDisponibilidadOferta(offer) {
      const outcome = applyOffer(offer, lines);
      if (!('warning' in outcome)) return AVAILABLE;
      return { disponible: false, requisitos: [], mensaje: outcome.warning };
    },

    handleAgregarOfertaGlobal(offer) {
      const outcome = applyOffer(offer, lines);
      if ('warning' in outcome) {
        showWarningAlert(outcome.warning);
        return;
      }
      setLines((present) => {
        const applied = applyOffer(offer, present);
        return 'warning' in applied ? present : applied.lines;
      });
      showSuccessAlert('Oferta aplicada');
    },
  };
}
