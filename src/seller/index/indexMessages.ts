import type {
  ProjectedRecord,
  SourceList,
  VendorDataIndex,
  VendorIndexRequest,
} from '@/seller/index/vendorDataIndex';

// Copying a whole history in one message would hold up the page for seconds, in either direction. So the sources go
// out in slices, and the page asks for the index slice by slice.

/** From the page to the worker. `recordKey` is the index's place in the browser's database. */
export type IndexCommand =
  | { kind: 'restore'; recordKey: string; userId: string }
  | { kind: 'sources'; list: SourceList; records: ProjectedRecord[] }
  | ({ kind: 'build'; recordKey: string } & Omit<VendorIndexRequest, SourceList>)
  | { kind: 'next' };

/** From the worker to the page: "head", its slices, "whole", "end"; "end" alone when there is no index. */
export type IndexReply =
  | { kind: 'head'; index: VendorDataIndex }
  | { kind: 'slice'; list: IndexList; records: readonly unknown[] }
  | { kind: 'whole' }
  | { kind: 'end'; failure?: { of: 'build' | 'save'; text: string } };

/** Records in one message; a day's sale brings all its products along. */
const SLICE_LENGTHS = {
  vendorOrders: 1000,
  vendorVisits: 1000,
  allOrders: 1000,
  offerLines: 2000,
  paretoSales: 300,
};

export type IndexList = keyof typeof SLICE_LENGTHS;

export const INDEX_LISTS: readonly IndexList[] = [
  'vendorOrders',
  'vendorVisits',
  'allOrders',
  'offerLines',
  'paretoSales',
];

/** The index with empty lists, then what fills them. */
export function* sliceIndex(index: VendorDataIndex): Generator<IndexReply> {
  const emptied = { ...index };
  for (const list of INDEX_LISTS) emptied[list] = [];
  yield { kind: 'head', index: emptied };
  for (const list of INDEX_LISTS) {
    const length = SLICE_LENGTHS[list];
    for (let start = 0; start < index[list].length; start += length) {
      yield { kind: 'slice', list, records: index[list].slice(start, start + length) };
    }
  }
  yield { kind: 'whole' };
}
