/*
 * Turns the card's line edits into changes of the held order. Each handler starts from
 * `holder.latest()` and not from the rendered lines, so two calls between renders build on each
 * other. Results go through `holder.change`, which also keeps the draft of a new order in step. An
 * added line must pass the stock check first, while an updated one is stored along with whatever
 * errors it raised.
 */
import type { SetStateAction } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { EditableLineField } from '@/orders/card/orderLineRules';
import { validateLineStock } from '@/seller/identity/lineStock';
import type { HeldOrder } from '@/seller/order/heldOrder';
import { suggestedLine, updateLine, withoutLine } from '@/seller/order/lineChanges';
import type { OrderHolder } from '@/seller/order/useHeldOrder';

export interface LineHandlers {
  setOrdenActual(lines: SetStateAction<ItemPedido[]>): void;
  handleRemoveLine(index: number): void;
  handleUpdateLine(index: number, field: EditableLineField, value: number | string): void;
  /** True when the line was taken, as for a suggested product. */
  handleAddManualLine(line: ItemPedido): boolean;
  handleAñadirSugerido(
    product: Pick<ItemPedido, 'sku' | 'nombre' | 'precio'>,
    units: number,
    packaging?: string,
  ): boolean;
}

/** Says why not: lines put on a locked order, or on nobody's, would never be saved. */
export function acceptsLines({ clientId, isLocked }: HeldOrder): boolean {
  // The missing client is tested first, so an order that is also locked gives one warning, not
  // two.
  if (!clientId) showWarningAlert('VENDEDOR_NO_VENTA_SIN_CLIENTE');
  else if (isLocked) showWarningAlert('VENDEDOR_PEDIDO_BLOQUEADO');
  return !!clientId && !isLocked;
}

export function useLineHandlers(
  holder: OrderHolder,
  catalogo: readonly Producto[],
  canEditPrice: boolean,
): LineHandlers {
  'use memo';
  const setOrdenActual: LineHandlers['setOrdenActual'] = (next) => {
    const held = holder.latest();
    if (!acceptsLines(held)) return;
    // An updater function gets the latest held lines. When it returns none, `change` removes the
    // draft of an unsaved order.
    holder.change({ lines: typeof next === 'function' ? next(held.lines) : next });
  };

  const handleAddManualLine = (line: ItemPedido) => {
    const held = holder.latest();
    if (!acceptsLines(held)) return false;
    const { valido, errores } = validateLineStock(line, catalogo);
    if (valido) holder.change({ lines: [...held.lines, line] });
    else showErrorAlert('VENDEDOR_STOCK_ERROR_AGREGAR', [errores.join('\n')]);
    return valido;
  };

  return {
    setOrdenActual,
    handleAddManualLine,
    handleRemoveLine: (index) => setOrdenActual((lines) => withoutLine(lines, index)),
    handleUpdateLine: (index, field, value) => {
      const held = holder.latest();
      // Both refusals are silent, unlike those of `acceptsLines`.
      if (held.isLocked || (field === 'precio' && !canEditPrice)) return;
      const { lines, errors } = updateLine(held.lines, { index, field, value }, catalogo);
      // Stored even when there are errors: `updateLine` alone decides what the line holds after a
      // refused value.
      holder.change({ lines });
      if (errors.length > 0) {
        showErrorAlert('VENDEDOR_STOCK_ERROR_CANTIDAD', [toFiniteNumber(value), errors.join('\n')]);
      }
    },
    handleAñadirSugerido: (product, units, packaging) =>
      handleAddManualLine(suggestedLine(product, units, packaging)),
  };
}
