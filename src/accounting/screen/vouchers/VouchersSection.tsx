import { useRef } from 'react';
import shared from '@/accounting/screen/shell/accounting.module.css';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { PageSteps } from '@/accounting/screen/shell/PageSteps';
import { ManualJournalEntryForm } from '@/accounting/screen/vouchers/ManualJournalEntryForm';
import { useVoucherPage } from '@/accounting/screen/vouchers/useVoucherPage';
import { VoucherDetail } from '@/accounting/screen/vouchers/VoucherDetail';
import { VoucherFilters } from '@/accounting/screen/vouchers/VoucherFilters';
import { VoucherList } from '@/accounting/screen/vouchers/VoucherList';
import { voucherTypes } from '@/accounting/screen/vouchers/voucherGroups';
import type { VoucherListFilters } from '@/accounting/screen/vouchers/voucherListState';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import styles from './vouchers.module.css';

/** Only inside the accounting screen. */
export function VouchersSection() {
  const screen = useAccountingScreen();
  const { vouchers, reloadVouchers } = screen;
  const { set, statusFilter } = vouchers;
  const { listed, count, shown, selected } = useVoucherPage(screen.comprobantes, vouchers);
  const { page, pages, total, rows } = shown;
  const detailRef = useRef<HTMLDivElement>(null);

  /** Whatever the user does ends the message of the last operation. */
  const act = (patch: Partial<VoucherListFilters>) =>
    set({ ...patch, actionMessage: '', awaitsSelected: false });
  const select = (selectedId: string) => {
    act({ selectedId });
    detailRef.current?.scrollIntoView({ block: 'nearest' });
  };
  const showCreated = async (selectedId: string) => {
    set({
      search: '',
      statusFilter: statusFilter === 'TODOS' ? statusFilter : 'BORRADOR',
      typeFilter: 'TODOS',
      selectedId,
      awaitsSelected: true,
      actionMessage: '',
    });
    await reloadVouchers();
  };

  return (
    <div className="layout-stack-md">
      <ManualJournalEntryForm
        companyId={screen.companyId}
        cuentas={screen.cuentas}
        periodos={screen.periodos}
        contactsSource={screen.props.contactsSource}
        puedeCrear={screen.capabilities.canCreateManualJournals}
        onCreado={showCreated}
      />
      <div ref={detailRef} className={styles.detailPlace}>
        <VoucherDetail voucher={selected} />
      </div>
      <section className={`card ${shared.panel}`} aria-label="Comprobantes contables">
        <h2 className="card-title">Comprobantes contables</h2>
        <VoucherFilters
          filters={vouchers}
          types={voucherTypes(listed)}
          onChange={(patch) => act({ ...patch, page: 1 })}
        />
        {rows.length > 0 ? (
          <VoucherList key={page} groups={rows} selectedId={selected?.id} onSelect={select} />
        ) : screen.loadingVouchers ? (
          <LoadingRows />
        ) : (
          <EmptyState list={null} message="No hay comprobantes con estos filtros." />
        )}
        <PageSteps
          shown={shown}
          text={`${count} comprobantes en ${total} operaciones · Página ${page} de ${pages}`}
          onPage={(next) => act({ page: next })}
        />
      </section>
    </div>
  );
}
