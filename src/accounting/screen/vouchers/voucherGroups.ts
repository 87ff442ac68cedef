import type { VoucherListFilters } from '@/accounting/screen/vouchers/voucherListState';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { pageOf } from '@/core/lists/pageOf';
import { rememberForList } from '@/core/lists/rememberForList';

const VOUCHER_GROUPS_PER_PAGE = 40;

/** The vouchers of one order, or a single voucher. */
export interface VoucherGroup {
  id: string;
  sourceId: string;
  /** The latest date of its vouchers, YYYY-MM-DD. */
  date: string;
  esEntrega: boolean;
  /** Those that pass the filters. */
  comprobantes: ComprobanteContable[];
  /** How the order was collected; "" for a single voucher. */
  etiquetaRelacion: string;
}

type Vouchers = readonly ComprobanteContable[];

/** A reversed voucher and its reversal count in the statements only. */
export const listedVouchers = rememberForList((vouchers: Vouchers) =>
  vouchers.filter(({ status, sourceType }) => status !== 'REVERSADO' && sourceType !== 'REVERSO'),
);

export const voucherTypes = rememberForList((vouchers: Vouchers) =>
  [...new Set(vouchers.map(({ sourceType }) => sourceType))].filter(Boolean).sort(),
);

/** The live list keeps the vouchers that didn't change, and so their texts. */
const searchTexts = new WeakMap<ComprobanteContable, string>();

function searchTextOf(voucher: ComprobanteContable): string {
  let text = searchTexts.get(voucher);
  if (text === undefined) {
    const { number, description, sourceId, date, sourceType, status } = voucher;
    text = [number, description, sourceId, date, sourceType, status]
      .filter(Boolean)
      .join(' ')
      .toLowerCase();
    searchTexts.set(voucher, text);
  }
  return text;
}

export function filterVouchers(
  listed: Vouchers,
  {
    search,
    statusFilter,
    typeFilter,
  }: Pick<VoucherListFilters, 'search' | 'statusFilter' | 'typeFilter'>,
): ComprobanteContable[] {
  const query = search.trim().toLowerCase();
  return listed.filter(
    (voucher) =>
      (statusFilter === 'TODOS' || voucher.status === statusFilter) &&
      (typeFilter === 'TODOS' || voucher.sourceType === typeFilter) &&
      (!query || searchTextOf(voucher).includes(query)),
  );
}

const COLLECTION_LABELS: Partial<Record<string, string>> = {
  CONTABILIZADO: 'Recaudo contabilizado',
  BORRADOR: 'Recaudo en borrador',
};

/** By order id; an order without a collection voucher is missing. */
const collectionLabels = rememberForList((listed: Vouchers) => {
  const labels = new Map<string, string>();
  for (const { sourceType, sourceId = '', status } of listed) {
    if (sourceType === 'RECAUDO')
      labels.set(sourceId, COLLECTION_LABELS[status] ?? 'Recaudo registrado');
  }
  return labels;
});

const latestFirst = (one: VoucherGroup, other: VoucherGroup) =>
  one.date === other.date ? 0 : one.date < other.date ? 1 : -1;

/** Latest day first. Within a day they get their order from `pageOfGroups`. */
export function groupVouchersByOperation(listed: Vouchers, filtered: Vouchers): VoucherGroup[] {
  const labels = collectionLabels(listed);
  const groups: VoucherGroup[] = [];
  const deliveries = new Map<string, VoucherGroup>();
  for (const voucher of filtered) {
    const { id, sourceId = '', sourceType, date } = voucher;
    const esEntrega = sourceType === 'REMISION' || sourceType === 'RECAUDO';
    const known = esEntrega ? deliveries.get(sourceId) : undefined;
    if (known) {
      if (date > known.date) known.date = date;
      if (sourceType === 'REMISION') known.comprobantes.unshift(voucher);
      else known.comprobantes.push(voucher);
      continue;
    }
    const group = {
      id: esEntrega ? `PEDIDO:${sourceId}` : `COMPROBANTE:${id}`,
      sourceId,
      date,
      esEntrega,
      comprobantes: [voucher],
      etiquetaRelacion: esEntrega ? (labels.get(sourceId) ?? 'Recaudo pendiente') : '',
    };
    groups.push(group);
    if (esEntrega) deliveries.set(sourceId, group);
  }
  return groups.sort(latestFirst);
}

const SOURCE_ORDER = new Intl.Collator('es', { numeric: true });

const inListOrder = (one: VoucherGroup, other: VoucherGroup) =>
  latestFirst(one, other) ||
  SOURCE_ORDER.compare(other.sourceId, one.sourceId) ||
  SOURCE_ORDER.compare(one.id, other.id);

/** Only the days that reach into the page are put in order: collating every group would stall each key. */
export function pageOfGroups(groups: VoucherGroup[], wantedPage: number) {
  const { rows, ...page } = pageOf(groups, wantedPage, VOUCHER_GROUPS_PER_PAGE);
  const first = groups.findIndex(({ date }) => date === rows[0]?.date);
  const last = groups.findLastIndex(({ date }) => date === rows.at(-1)?.date);
  const skipped = (page.page - 1) * VOUCHER_GROUPS_PER_PAGE - first;
  const days = groups.slice(first, last + 1).sort(inListOrder);
  return { ...page, rows: days.slice(skipped, skipped + rows.length) };
}

/** None for a voucher that no group holds. */
export function pageHolding(groups: VoucherGroup[], voucherId: string): number | undefined {
  const holder = groups.find(({ comprobantes }) => comprobantes.some(({ id }) => id === voucherId));
  if (!holder) return undefined;
  const before = groups.filter((group) => inListOrder(group, holder) < 0).length;
  return Math.floor(before / VOUCHER_GROUPS_PER_PAGE) + 1;
}
