/*
 * Shows sales, costs, expenses and profit for a period picked in the panel's header. The period is
 * the only state set here; together with the working date it becomes a day range, which goes to a
 * hook along with the orders and products. The hook answers with figures, a failure flag and a
 * retry function, and the body shows tiles, a failure or a loading row accordingly.
 */
import { DollarSign, Package, Receipt, TrendingUp, Wallet } from 'lucide-react';
import { useState } from 'react';
import { LoadFailure } from '@/controls/LoadFailure';
import { LoadingRows } from '@/controls/LoadingRows';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { getSummaryPeriodRange, THIS_MONTH } from '@/finance/profitability/summaryPeriod';
import { useProfitAndLoss } from '@/finance/profitability/useProfitAndLoss';
import { Panel } from '@/finance/shared/Panel';
import { formatPesos } from '@/finance/shared/pesos';
import { PeriodSelector } from './PeriodSelector';
import styles from './profitability.module.css';
import { SummaryStatTile } from './SummaryStatTile';

/**
 * Zero counts as 'success': -1 gives 'danger', 0 doesn't.
 */
const toneOf = (profit: number) => (profit < 0 ? 'danger' : 'success');

export function ProfitAndLossCard({
  catalogo,
  allPedidos,
}: {
  catalogo: Producto[];
  allPedidos: Pedido[];
}) {
  // Starts from a shared constant, which stays intact because PeriodSelector hands back a new
  // object for each change.
  const [period, setPeriod] = useState(THIS_MONTH);
  const isNarrow = useIsMobile();
  // Derived at render time, not stored, so a new working date is taken into account without the
  // user picking the period again.
  const range = getSummaryPeriodRange(period, useWorkingDate());
  const { figures, hasFailed, retry } = useProfitAndLoss({
    ...range,
    pedidos: allPedidos,
    catalogo,
  });
  // Exactly one of the three bodies is drawn. Figures come first: once they exist they stay
  // visible even if `hasFailed` is set, and the failure with its retry appears just when there is
  // nothing to show. The two profits are toned separately, so a gross profit of 400,000 can stand
  // in 'success' beside a net loss of 50,000 in 'danger'.
  return (
    <Panel
      title={isNarrow ? 'Financiero' : 'Resumen Financiero'}
      subtitle={isNarrow ? 'Estado P&L' : 'Estado de Pérdidas y Ganancias (P&L)'}
      aside={
        <PeriodSelector
          label="Periodo del resumen financiero"
          period={period}
          onChange={setPeriod}
        />
      }
    >
      {!figures && hasFailed && (
        <LoadFailure message="No fue posible cargar los gastos del periodo." onRetry={retry} />
      )}
      {!figures && !hasFailed && <LoadingRows rows={1} label="Cargando resumen financiero..." />}
      {figures && (
        <div className={styles.tiles}>
          <SummaryStatTile
            label="Ventas Totales"
            value={formatPesos(figures.ingresos)}
            icon={<DollarSign />}
          />
          <SummaryStatTile
            label="Costo de Ventas (COGS)"
            value={formatPesos(figures.totalCostos)}
            icon={<Package />}
          />
          <SummaryStatTile
            label="Utilidad Bruta"
            value={formatPesos(figures.utilidadBruta)}
            icon={<TrendingUp />}
            tone={toneOf(figures.utilidadBruta)}
            isHighlighted
          />
          <SummaryStatTile
            label="Gastos Operacionales"
            value={formatPesos(figures.totalGastosOperacionales)}
            icon={<Receipt />}
          />
          <SummaryStatTile
            label="Utilidad Neta"
            value={formatPesos(figures.utilidadNeta)}
            icon={<Wallet />}
            tone={toneOf(figures.utilidadNeta)}
            isHighlighted
          />
        </div>
      )}
    </Panel>
  );
}
