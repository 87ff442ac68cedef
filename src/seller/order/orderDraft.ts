import { createRecordReader } from '@/core/documents/fieldKinds';
import type { ItemPedido } from '@/core/records/orderRecord';
import {
  listScopedKeys,
  readScopedItem,
  readScopedJson,
  removeScopedItem,
  writeScopedItem,
} from '@/core/storage/scopedStorage';
import { readOrderLines } from '@/seller/order/orderLines';

/** An order that isn't saved yet, kept in the user's scoped storage: one for each user, client and date. */
export interface VendedorOrderDraft {
  /** Sent with the order, so that a second attempt doesn't create a second order. */
  requestId: string;
  userId: string;
  clientId: string;
  /** `YYYY-MM-DD`. */
  selectedDate: string;
  items: ItemPedido[];
  comentario: string;
  /** Local `YYYY-MM-DDTHH:mm` or ''. */
  customCreationDate: string;
  /** Name of a price list, or ''. */
  overridePriceList: string;
  /** The seller has asked to invoice it, and the server hasn't confirmed that. */
  unsent?: boolean;
  /** Milliseconds. */
  updatedAt: number;
}

/** Signing out keeps the keys that begin with this. */
const DRAFT_KEY = 'vendedor_order_draft_v1';

const keyOf = (...parts: string[]) => [DRAFT_KEY, ...parts.map(encodeURIComponent)].join(':');

const orderDraftKey = (userId: string, clientId: string, date: string): string =>
  keyOf(userId, clientId, date);

const readDraft = createRecordReader<VendedorOrderDraft>(
  {
    requestId: 'text',
    userId: 'text',
    clientId: 'text',
    selectedDate: 'text',
    items: readOrderLines,
    comentario: 'text',
    customCreationDate: 'text',
    overridePriceList: 'text',
    unsent: 'flag',
  },
  { requestId: '', items: [], comentario: '', customCreationDate: '', overridePriceList: '' },
);

function readDraftAt(key: string): VendedorOrderDraft | null {
  const draft = readDraft(readScopedJson(key));
  const isInItsPlace = key === orderDraftKey(draft.userId, draft.clientId, draft.selectedDate);
  return isInItsPlace && draft.items.length > 0 ? draft : null;
}

/** Null unless the stored draft belongs to this user, client and date and has lines. */
export const readOrderDraft = (userId: string, clientId: string, date: string) =>
  readDraftAt(orderDraftKey(userId, clientId, date));

/** All drafts of a user, of any client and day. */
export const listOrderDrafts = (userId: string): VendedorOrderDraft[] =>
  listScopedKeys(keyOf(userId, '')).flatMap((key) => readDraftAt(key) ?? []);

/** Whether the device has it now: a full storage refuses without a word. */
export function writeOrderDraft(draft: VendedorOrderDraft): boolean {
  const key = orderDraftKey(draft.userId, draft.clientId, draft.selectedDate);
  const text = JSON.stringify(draft);
  writeScopedItem(key, text);
  return readScopedItem(key) === text;
}

export function removeOrderDraft(userId: string, clientId: string, date: string): void {
  removeScopedItem(orderDraftKey(userId, clientId, date));
}
