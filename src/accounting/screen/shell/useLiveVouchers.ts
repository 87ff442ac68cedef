/*
 * Keeps a company's vouchers current through a subscription, beginning with what the cache holds.
 * The watch lives outside React: it holds the state of one company and hands each change to the
 * hook, which starts a new watch when the id changes and stops the old one. If the subscription
 * fails, that watch turns to direct reads for the rest of its life, and from then on `reload` and
 * `retry` have an effect.
 */
import { useEffect, useRef, useState } from 'react';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import type { LedgerList } from '@/accounting/screen/shell/useLedgerList';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import {
  listJournalEntries,
  listJournalEntriesCached,
  subscribeJournalEntries,
} from '@/accounting/services/journalReads';

interface HeldVouchers {
  companyId: string;
  list?: ComprobanteContable[];
  isLoading: boolean;
  failure: string;
}

const NONE: ComprobanteContable[] = [];

/** Follows the live list, and after its failure reads directly whenever it is asked to. */
function watchVouchers(companyId: string, show: (held: HeldVouchers) => void) {
  let held: HeldVouchers = { companyId, isLoading: true, failure: '' };
  let isCurrent = true;
  let isLive = true;
  const update = (patch: Partial<HeldVouchers>) => {
    held = { ...held, ...patch };
    // After `stop`, a read still under way may finish, but it no longer reaches the component.
    if (isCurrent) show(held);
  };
  const deliver = (list: ComprobanteContable[]) => update({ list, isLoading: false, failure: '' });

  async function reload() {
    // While the subscription is live it delivers changes by itself, so there is nothing to read.
    if (isLive || !isCurrent) return;
    update({ isLoading: true });
    try {
      deliver(await listJournalEntries(companyId));
    } catch (error) {
      const failure = failureText(error, 'No fue posible cargar los comprobantes.');
      update({ isLoading: false, failure });
      throw error;
    }
  }

  const first = listJournalEntriesCached(companyId);
  // An empty cache isn't delivered, because it would mark the list as ready and pass for a company
  // without vouchers.
  if (first.length > 0) deliver(first);
  const unsubscribe = subscribeJournalEntries(companyId, deliver, (error) => {
    console.warn('[contabilidad] La suscripción de comprobantes cambió a lectura directa:', error);
    // Must come before `reload`, which does nothing while `isLive` is true. The rejection can be
    // dropped there, as `reload` has already put the failure into the state.
    isLive = false;
    reload().catch(() => {});
  });

  return {
    reload,
    stop() {
      isCurrent = false;
      unsubscribe();
    },
  };
}

/** Every voucher of a company; none for the id "". */
export function useLiveVouchers(
  companyId: string,
): LedgerList<ComprobanteContable> & { isLoading: boolean } {
  const [last, setLast] = useState<HeldVouchers>();
  const watch = useRef<ReturnType<typeof watchVouchers>>(null);

  useEffect(() => {
    if (!companyId) return;
    watch.current = watchVouchers(companyId, setLast);
    // Can be handed over without its object, since `stop` works on the variables around it and not
    // on `this`.
    return watch.current.stop;
  }, [companyId]);

  // After a change of company the state still holds the former one's vouchers until the new watch
  // reports; the comparison of ids keeps them off the screen.
  const held = last?.companyId === companyId ? last : undefined;
  const reload = async () => watch.current?.reload();
  return {
    list: held?.list ?? NONE,
    isLoading: held?.isLoading ?? true,
    isReady: !companyId || held?.list !== undefined,
    failure: held?.failure ?? '',
    // A failure shows through `failure`.
    retry: () => void reload().catch(() => {}),
    reload,
  };
}
