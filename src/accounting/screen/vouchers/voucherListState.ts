import { useState } from 'react';
import type { AccountingScreenBase } from '@/accounting/screen/shell/accountingScreen';
import { failureText } from '@/accounting/screen/shell/accountingTexts';
import { postJournalEntry, reverseJournalEntry } from '@/accounting/services/accountingOperations';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { useAction } from '@/controls/useAction';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { confirmAction } from '@/core/messages/alertService';

export interface VoucherListFilters {
  search: string;
  statusFilter: 'TODOS' | 'BORRADOR' | 'CONTABILIZADO';
  /** A `sourceType`, or TODOS. */
  typeFilter: string;
  page: number;
  /** "" for none. */
  selectedId: string;
  /** The server has just made the selected voucher: no other takes its place while the list lacks it. */
  awaitsSelected: boolean;
  actionMessage: string;
}

export type JournalAction = 'CONTABILIZAR' | 'REVERSAR';

export interface VoucherListState extends VoucherListFilters {
  /** Voucher that is being posted or reversed, "" for none. */
  runningId: string;
  runningAction?: JournalAction;
  set(patch: Partial<VoucherListFilters>): void;
  /** Selects the voucher with filters that show it, and opens the vouchers section. */
  openVoucher(voucher: ComprobanteContable): void;
  /** Asks first. */
  runJournalAction(action: JournalAction, voucherId: string): void;
}

/** The list as it opens. */
const ALL_DRAFTS: VoucherListFilters = {
  search: '',
  statusFilter: 'BORRADOR',
  typeFilter: 'TODOS',
  page: 1,
  selectedId: '',
  awaitsSelected: false,
  actionMessage: '',
};

const JOURNAL_ACTIONS = {
  CONTABILIZAR: {
    title: 'Contabilizar',
    question: '¿Confirmas contabilizar este comprobante? Sus líneas quedarán bloqueadas.',
    progress: 'Contabilizando...',
    async perform(companyId: string, id: string) {
      const { numero } = await postJournalEntry(companyId, id);
      return { actionMessage: `Comprobante ${numero || id} contabilizado correctamente.` };
    },
  },
  REVERSAR: {
    title: 'Reversar',
    question: '¿Confirmas crear un comprobante inverso? El comprobante original no será eliminado.',
    progress: 'Creando reverso...',
    async perform(companyId: string, id: string) {
      const reversal = await reverseJournalEntry(companyId, id, todayBogotaISODate());
      return {
        actionMessage: `Reverso ${reversal.numeroReverso || reversal.reversoId} creado correctamente.`,
        selectedId: reversal.reversoId,
        awaitsSelected: true,
      };
    },
  },
};

/** Called by the accounting screen alone. */
export function useVoucherListState(base: AccountingScreenBase): VoucherListState {
  const { companyId, reloadVouchers, openSection } = base;
  const [filters, setFilters] = useState(ALL_DRAFTS);
  const [pressed, setPressed] = useState<{ runningId: string; runningAction: JournalAction }>();
  const { isBusy, run } = useAction();
  const set: VoucherListState['set'] = (patch) => setFilters((last) => ({ ...last, ...patch }));

  const openVoucher = ({ id, status, sourceType, sourceId }: ComprobanteContable) => {
    setFilters({
      ...ALL_DRAFTS,
      search: sourceId ?? '',
      statusFilter: status === 'CONTABILIZADO' ? status : 'BORRADOR',
      typeFilter: sourceType,
      selectedId: id,
    });
    openSection('MOVIMIENTOS');
  };

  const runJournalAction = (action: JournalAction, voucherId: string) => {
    const { title, question, progress, perform } = JOURNAL_ACTIONS[action];
    const work = async () => {
      setPressed({ runningId: voucherId, runningAction: action });
      set({ actionMessage: progress });
      set(await perform(companyId, voucherId));
      // The operation stands; a list that can't be read is told above the section.
      await reloadVouchers().catch(() => {});
    };
    const tell = (error: unknown) =>
      set({ actionMessage: failureText(error, 'No fue posible completar la operación contable.') });
    confirmAction(question, () => void run(work, tell), undefined, title);
  };

  return { ...filters, runningId: '', ...(isBusy && pressed), set, openVoucher, runJournalAction };
}
