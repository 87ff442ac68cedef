import { countStartImpact } from '@/accounting/screen/configuration/companyConfiguration';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatCount } from '@/core/formatting/numberFormats';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Pedido } from '@/core/records/orderRecord';
import type { FacturaCompra } from '@/core/records/purchaseRecords';

export interface StartImpactProps {
  startDate: string;
  orders: Pedido[];
  purchases: FacturaCompra[];
  expenses: GastoGeneral[];
}

const FIGURES = [
  ['deliveries', 'entregas desde esa fecha'],
  ['purchases', 'compras recibidas'],
  ['expenses', 'gastos disponibles'],
  ['leftOut', 'operaciones anteriores que quedarían fuera'],
] as const;

export function StartImpact({ startDate, orders, purchases, expenses }: StartImpactProps) {
  const isAwaited = useIsAwaited('orders', 'purchases');
  const impact = countStartImpact(startDate, orders, purchases, expenses);
  return (
    <ul className="seguimiento-grid">
      {FIGURES.map(([figure, text]) => (
        <li key={figure} className="seguimiento-item">
          <strong>{isAwaited ? '…' : formatCount(impact[figure])}</strong> {text}
        </li>
      ))}
    </ul>
  );
}
