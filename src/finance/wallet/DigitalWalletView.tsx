import { Wallet } from 'lucide-react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { useWorkingDate } from '@/controls/useWorkingDate';
import {
  subscribeAllGeneralExpenses,
  subscribeDeliveryManifests,
  subscribeProviderPayments,
  subscribeScheduledPayments,
} from '@/core/live/financeLiveLists';
import { useLiveSource } from '@/core/live/useLiveSource';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { WALLET_IDS } from '@/finance/expenses/list/expenseClassification';
import shared from '@/finance/shared/finance.module.css';
import { computeWalletStats, mergeOutflows, sumMovements } from '@/finance/wallet/walletBalances';
import { buildWalletHistory } from '@/finance/wallet/walletHistory';
import { liveMovements } from '@/finance/wallet/walletService';
import { TransferPanel } from './TransferPanel';
import { WalletBalanceCard } from './WalletBalanceCard';
import { WalletHistoryPanel } from './WalletHistoryPanel';

export interface DigitalWalletViewProps {
  catalogo: Producto[];
  allPedidos: Pedido[];
}

export function DigitalWalletView({ catalogo, allPedidos: pedidos }: DigitalWalletViewProps) {
  const manifests = useLiveSource('all', subscribeDeliveryManifests);
  const scheduled = useLiveSource('all', subscribeScheduledPayments);
  const expenses = useLiveSource('all', subscribeAllGeneralExpenses);
  const supplierPayments = useLiveSource('all', subscribeProviderPayments);
  const movements = useLiveSource('all', liveMovements);
  const today = useWorkingDate();
  const failed = [manifests, scheduled, expenses, supplierPayments, movements].filter(
    ({ data, hasFailed }) => hasFailed && !data,
  );

  // No balance is made of a part of the lists.
  const manifiestos = manifests.data;
  const pagosProgramados = scheduled.data;
  const salidas =
    expenses.data && supplierPayments.data && mergeOutflows(expenses.data, supplierPayments.data);
  const stats =
    manifiestos &&
    pagosProgramados &&
    salidas &&
    computeWalletStats({ catalogo, pedidos, manifiestos, pagosProgramados, salidas }, today);
  const manual = movements.data && sumMovements(movements.data);
  const history =
    movements.data &&
    salidas &&
    manifiestos &&
    buildWalletHistory(movements.data, salidas, manifiestos);

  const retry = () => {
    for (const source of failed) source.retry();
  };

  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<Wallet />}
        color="#059669"
        title="Billetera Digital"
        subtitle="Gestión de saldos y movimientos"
      />
      {stats && manual ? (
        <div className={shared.columns}>
          {WALLET_IDS.map((wallet) => (
            <WalletBalanceCard key={wallet} wallet={wallet} stats={stats} manual={manual} />
          ))}
        </div>
      ) : failed.length > 0 ? (
        <LoadFailure
          message="No fue posible calcular los saldos de las billeteras. Revisa tu conexión."
          onRetry={retry}
        />
      ) : (
        <LoadingRows label="Calculando saldos de billeteras..." />
      )}
      <TransferPanel />
      {history && <WalletHistoryPanel rows={history} />}
    </div>
  );
}
