/*
 * Keeps the commercial sales list in React state and in scoped storage, so that it outlives the
 * component. Both entries and name are read from storage once, at the first render, and every
 * change writes the two places together. Lookups and the client count are derived from the entries
 * on each render.
 */
import { useState } from 'react';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import {
  getSalesListKey,
  type RotationSalesListEntry,
  readSalesList,
  readSalesListName,
  SALES_LIST_KEY,
  SALES_LIST_NAME_KEY,
} from '@/core/storage/rotationSalesList';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import type { RotationClientTarget } from '../plan/rotationRecords';
import { getSuggestedUnitPrice } from '../plan/suggestedUnitPrice';
import type { PlannedPurchase } from '../useRotationPlan';

/**
 * What the assistant and the dialog work with; changes go through its methods so that storage
 * keeps up.
 */
export interface RotationSalesList {
  entries: readonly RotationSalesListEntry[];
  name: string;
  setName(text: string): void;
  isListed(clientId: string, sku: string): boolean;
  distinctClients: number;
  /** Warns when the client is listed for the product already. */
  add(client: RotationClientTarget, purchase: PlannedPurchase): void;
  /** The name stays. */
  clear(): void;
}

/**
 * Copies the client, product and plan figures into a flat record that no longer depends on the
 * plan.
 */
function toEntry(
  client: RotationClientTarget,
  { product, plan, values }: PlannedPurchase,
): RotationSalesListEntry {
  // A price of 0 in the form gives way to the catalogue's suggestion.
  return {
    clientId: client.clientId,
    clientName: client.clientName,
    status: client.status,
    neighborhood: client.neighborhood,
    city: client.city,
    channel: client.channel,
    score: client.score,
    sku: product.sku,
    productName: product.nombre,
    presentation: product.presentacion ?? '',
    estimatedUnits30d: client.predictedUnits30d,
    estimatedRevenue30d: client.predictedRevenue30d,
    purchasedUnits: client.purchasedUnits,
    lastPurchaseDate: client.lastPurchaseDate,
    targetSellWindowDays: plan.targetSellWindowDays,
    suggestedUnitPrice: values.unitPrice || getSuggestedUnitPrice(product),
    sourceQuantity: values.quantity,
  };
}

export function useRotationSalesList(): RotationSalesList {
  // The reader is passed, not called, so storage isn't read again on later renders.
  const [entries, setEntries] = useState(readSalesList);
  const [name, setName] = useState(readSalesListName);
  // One key per client and product: the same client may be listed for several products.
  const keys = new Set(entries.map(({ clientId, sku }) => getSalesListKey(clientId, sku)));
  const isListed = (clientId: string, sku: string) => keys.has(getSalesListKey(clientId, sku));
  // Entries should change only through here, or the stored list falls behind the screen.
  const store = (next: RotationSalesListEntry[]) => {
    setEntries(next);
    writeScopedJson(SALES_LIST_KEY, next);
  };
  return {
    entries,
    name,
    // The inner call reaches the state setter, not this method, since a method's name isn't in
    // scope in its own body.
    setName(text) {
      setName(text);
      writeScopedJson(SALES_LIST_NAME_KEY, text);
    },
    isListed,
    distinctClients: new Set(entries.map(({ clientId }) => clientId)).size,
    add(client, purchase) {
      const { sku, nombre } = purchase.product;
      // Checked before storing, so a repeated add leaves the first entry and its figures
      // untouched.
      if (isListed(client.clientId, sku)) {
        showWarningAlert(`${client.clientName} ya esta agregado a la lista por ${nombre}.`);
        return;
      }
      store([...entries, toEntry(client, purchase)]);
      showSuccessAlert(`${client.clientName} agregado a la lista comercial`);
    },
    clear() {
      store([]);
      showSuccessAlert('Lista comercial vaciada');
    },
  };
}
