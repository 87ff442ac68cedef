import { Package, PiggyBank, TrendingUp } from 'lucide-react';
import type { WalletId } from '@/core/records/expenseRecord';
import { WALLET_STYLES } from '@/finance/expenses/list/walletLooks';
import shared from '@/finance/shared/finance.module.css';
import { formatPesos } from '@/finance/shared/pesos';
import { walletBalance } from '@/finance/wallet/walletBalances';
import type { WalletManualTotals, WalletStats } from '@/finance/wallet/walletRecords';
import styles from './wallet.module.css';

const HEADS = {
  COSTOS: { title: 'Costo de Mercancía', subtitle: 'Disponible para proveedores', Icon: Package },
  UTILIDAD: { title: 'Utilidad Bruta', subtitle: 'Disponible para gastos', Icon: TrendingUp },
  AHORROS: { title: 'Ahorros', subtitle: 'Tu fondo de reserva', Icon: PiggyBank },
};

/** The sign is -1 for what left the wallet. */
type Line = [label: string, sign: 1 | -1, amount: number];

function linesOf(wallet: WalletId, stats: WalletStats, manual: WalletManualTotals): Line[] {
  const moved: Line = ['Transacción', 1, manual[wallet].in];
  const lines: Record<WalletId, Line[]> = {
    COSTOS: [
      ['Costo Recaudado', 1, stats.totalCostoRecaudo],
      moved,
      ['Pagado a proveedores', -1, stats.totalPagadoProveedores],
    ],
    UTILIDAD: [
      ['Utilidad Recaudada', 1, stats.utilidadBrutaRecaudo],
      moved,
      ['Gastos operacionales', -1, stats.totalPagadoGastos],
    ],
    AHORROS: [['Ahorros recibidos', 1, stats.totalAhorrado], moved],
  };
  // A loss on the collections is no "+-".
  return lines[wallet].map(([label, sign, amount]) =>
    amount < 0 ? [label, sign > 0 ? -1 : 1, -amount] : [label, sign, amount],
  );
}

export interface WalletBalanceCardProps {
  wallet: WalletId;
  stats: WalletStats;
  manual: WalletManualTotals;
}

export function WalletBalanceCard({ wallet, stats, manual }: WalletBalanceCardProps) {
  const { title, subtitle, Icon } = HEADS[wallet];
  return (
    <section className={`card ${styles.balance}`} aria-label={title}>
      <header style={WALLET_STYLES[wallet]}>
        <Icon aria-hidden="true" />
        <h2>{title}</h2>
        <small>{subtitle}</small>
        <strong className={shared.figure}>
          {formatPesos(walletBalance(wallet, stats, manual))}
        </strong>
        <small>SALDO DISPONIBLE</small>
      </header>
      <ul>
        {linesOf(wallet, stats, manual).map(([label, sign, amount]) => (
          <li key={label} className={sign > 0 ? shared.gain : shared.loss}>
            <span>{label}</span>
            <b className="num">{`${sign > 0 ? '+' : '-'}${formatPesos(amount)}`}</b>
          </li>
        ))}
      </ul>
    </section>
  );
}
