import { useState } from 'react';
import { showSuccessAlert } from '@/core/messages/alertService';
import { normalizeSkuKey } from '@/core/records/skuKey';
import {
  type DraftPurchaseOrderLine,
  readDraftOrder,
  writeDraftOrder,
} from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';

/** The draft order that inventory health shows too. */
export interface RotationDraft {
  lines: readonly DraftPurchaseOrderLine[];
  /** Takes the place of a line with the same SKU, and adds its quantity. */
  add(line: DraftPurchaseOrderLine): void;
  setQuantity(sku: string, units: number): void;
  remove(line: DraftPurchaseOrderLine): void;
}

const isOf = (line: DraftPurchaseOrderLine, sku: string) =>
  normalizeSkuKey(line.sku) === normalizeSkuKey(sku);

export function useRotationDraft(): RotationDraft {
  const [lines, setLines] = useState(readDraftOrder);
  const store = (next: DraftPurchaseOrderLine[]) => {
    setLines(next);
    writeDraftOrder(next);
  };
  return {
    lines,
    add(line) {
      const held = lines.find((other) => isOf(other, line.sku));
      const summed = { ...line, cantidadAPedir: line.cantidadAPedir + (held?.cantidadAPedir ?? 0) };
      store(held ? lines.with(lines.indexOf(held), summed) : [...lines, line]);
      showSuccessAlert(`${line.nombre} ${held ? 'sumado' : 'agregado'} al pedido del proveedor`);
    },
    setQuantity(sku, cantidadAPedir) {
      store(lines.map((line) => (isOf(line, sku) ? { ...line, cantidadAPedir } : line)));
    },
    remove({ sku, nombre }) {
      store(lines.filter((line) => !isOf(line, sku)));
      showSuccessAlert(`${nombre || sku} eliminado del pedido`);
    },
  };
}
