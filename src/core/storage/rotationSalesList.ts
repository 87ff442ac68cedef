import { listOf, recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readScopedJson } from '@/core/storage/scopedStorage';
import { toTrimmedText } from '@/core/text/trimmedText';

/** One client and one product of the sales list, kept on the device for the user. */
export interface RotationSalesListEntry {
  /** Client code as the orders carry it. */
  clientId: string;
  clientName: string;
  status: 'CLIENTE_ACTUAL' | 'PROSPECTO';
  neighborhood: string;
  city: string;
  channel: string;
  /** 0 to 100. */
  score: number;
  sku: string;
  productName: string;
  presentation: string;
  estimatedUnits30d: number;
  /** Pesos. */
  estimatedRevenue30d: number;
  purchasedUnits: number;
  /** Date text; absent for prospects. */
  lastPurchaseDate?: string;
  targetSellWindowDays: number;
  /** Pesos. */
  suggestedUnitPrice: number;
  /** Units of the purchase behind the entry. */
  sourceQuantity: number;
}

/** Scoped storage key of the list. */
export const SALES_LIST_KEY = 'rr_sales_list';

/** Scoped storage key of its name. */
export const SALES_LIST_NAME_KEY = 'rr_sales_list_name';

const BLANK_ENTRY: RotationSalesListEntry = {
  clientId: '',
  clientName: '',
  status: 'PROSPECTO',
  neighborhood: '',
  city: '',
  channel: '',
  score: 0,
  sku: '',
  productName: '',
  presentation: '',
  estimatedUnits30d: 0,
  estimatedRevenue30d: 0,
  purchasedUnits: 0,
  targetSellWindowDays: 0,
  suggestedUnitPrice: 0,
  sourceQuantity: 0,
};

const figure = (stored: unknown) => toFiniteNumber(stored);

const readEntries = listOf(
  recordOf<RotationSalesListEntry>(
    {
      ...Object.fromEntries(
        Object.entries(BLANK_ENTRY).map(([field, blank]) => [field, blank === 0 ? figure : 'text']),
      ),
      lastPurchaseDate: 'text',
    },
    BLANK_ENTRY,
  ),
);

/** In the order in which entries were added; those that name no client or no product are dropped. */
export function readSalesList(): RotationSalesListEntry[] {
  return readEntries(readScopedJson(SALES_LIST_KEY)).filter(
    ({ clientId, clientName, sku }) => (clientId || clientName) && sku,
  );
}

/** As typed; "" when it was never set. */
export function readSalesListName(): string {
  const stored = readScopedJson(SALES_LIST_NAME_KEY);
  return typeof stored === 'string' ? stored : '';
}

/** The list holds one entry a key. */
export function getSalesListKey(clientId: unknown, sku: unknown): string {
  return `${toTrimmedText(clientId)}__${normalizeSkuKey(sku)}`;
}
