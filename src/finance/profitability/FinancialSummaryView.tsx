/*
 * Switches between the financial overview and its three sub-views. The current view and its setter
 * come from one hook, and the setter goes to the overview as `onOpen`, which is how a button there
 * changes what is rendered here. The overview is imported directly, while the other views load on
 * demand behind a shared Suspense fallback.
 */
import { lazy, Suspense } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { Usuario } from '@/core/users/userRecords';
import { useFinancialSubView } from '@/finance/profitability/useFinancialSubView';
import { FinancialOverview } from './FinancialOverview';

/**
 * `lazy` expects a module with a default export. These views are exported by name, so each import
 * is wrapped to present the named one as `default`.
 */
const ScheduledPaymentsView = lazy(async () => ({
  default: (await import('@/finance/planning/ScheduledPaymentsView')).ScheduledPaymentsView,
}));
const MonthlyBudgetView = lazy(async () => ({
  default: (await import('@/finance/planning/MonthlyBudgetView')).MonthlyBudgetView,
}));
const DigitalWalletView = lazy(async () => ({
  default: (await import('@/finance/wallet/DigitalWalletView')).DigitalWalletView,
}));

/**
 * Given to the scheduled payments view when `currentUser` is null or left out, so that view always
 * receives a user object.
 */
const SYSTEM_USER = { id: 'sistema', username: 'Sistema', roleId: '' };

export interface FinancialSummaryViewProps {
  catalogo: Producto[];
  allPedidos: Pedido[];
  currentUser?: Pick<Usuario, 'id' | 'username' | 'roleId'> | null;
  nit?: string;
  /** The reports hub has none. */
  contactsSource?: Cliente[];
}

export function FinancialSummaryView(props: FinancialSummaryViewProps) {
  const { catalogo, allPedidos, currentUser, nit = '', contactsSource } = props;
  const [view, open] = useFinancialSubView();
  const isAwaited = useIsAwaited('orders', 'products');
  // Just these two views take orders and products, so the others open without waiting for them.
  // The return stands after the hooks because React needs them called in the same order at each
  // render.
  if (isAwaited && (view === 'GENERAL' || view === 'WALLET')) return <LoadingRows />;
  return (
    <Suspense fallback={<LoadingRows />}>
      {view === 'GENERAL' && (
        <FinancialOverview catalogo={catalogo} allPedidos={allPedidos} onOpen={open} />
      )}
      {view === 'PAGOS' && (
        <ScheduledPaymentsView
          currentUser={currentUser ?? SYSTEM_USER}
          nit={nit}
          contactsSource={contactsSource}
        />
      )}
      {view === 'PRESUPUESTO' && <MonthlyBudgetView nit={nit} />}
      {view === 'WALLET' && <DigitalWalletView catalogo={catalogo} allPedidos={allPedidos} />}
    </Suspense>
  );
}
