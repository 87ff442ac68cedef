/*
 * Lays out the entry page of the financial analysis: the value of undelivered orders, buttons that
 * lead to other views, and two cards for break-even and profit and loss. The pending figures are
 * computed here from the orders and products passed in, while the cards receive the same two lists
 * and derive their own figures. The page keeps no state of its own. A pressed button hands its
 * view id to `onOpen`, and the parent decides what is shown next.
 */
import { Calculator, CalendarClock, Wallet } from 'lucide-react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { FinancialSubView } from '@/finance/profitability/financialSubView';
import { computePendingDeliveryValue } from '@/finance/profitability/pendingDelivery';
import shared from '@/finance/shared/finance.module.css';
import { Panel } from '@/finance/shared/Panel';
import { formatPesos } from '@/finance/shared/pesos';
import { BreakEvenCard } from './BreakEvenCard';
import { ProfitAndLossCard } from './ProfitAndLossCard';
import styles from './profitability.module.css';
import { SummaryStatTile } from './SummaryStatTile';

/**
 * `view` serves both as the argument of `onOpen` and as the React key, so it must be a
 * FinancialSubView and occur once. `Icon` has a capital because JSX takes a lower-case tag for an
 * HTML element.
 */
const ACTIONS = [
  {
    view: 'PAGOS',
    title: 'Pagos Programados',
    description: 'Gestionar obligaciones',
    Icon: CalendarClock,
  },
  {
    view: 'PRESUPUESTO',
    title: 'Presupuesto',
    description: 'Planificar gastos mensuales',
    Icon: Calculator,
  },
  { view: 'WALLET', title: 'Billetera', description: 'Saldos y movimientos', Icon: Wallet },
] as const;

export interface FinancialOverviewProps {
  catalogo: Producto[];
  allPedidos: Pedido[];
  /**
   * Called with the `view` of the pressed action; the change of screen is left to the caller.
   */
  onOpen(view: FinancialSubView): void;
}

export function FinancialOverview({ catalogo, allPedidos, onOpen }: FinancialOverviewProps) {
  // Runs at each render and can't tell an empty list from one still loading. The caller must
  // therefore wait for orders and products, as FinancialSummaryView does for 'GENERAL', or zeros
  // would pass for real figures.
  const pending = computePendingDeliveryValue(allPedidos, catalogo);
  // An expected profit of exactly zero still counts as 'success'; the tone changes below zero.
  return (
    <div className="view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="UTILIDAD" size={20} />}
        color="#6366f1"
        title="Análisis Financiero"
        subtitle="Punto de equilibrio, pérdidas y ganancias"
      />
      <div className={shared.columns}>
        <Panel
          title="Pedidos pendientes de entregar"
          subtitle={`${pending.count} pedidos sin entregar`}
        >
          <div className={styles.tiles}>
            <SummaryStatTile label="Valor de Venta" value={formatPesos(pending.totalVenta)} />
            <SummaryStatTile label="Costo de Mercancía" value={formatPesos(pending.totalCosto)} />
            <SummaryStatTile
              label="Utilidad Esperada"
              value={formatPesos(pending.utilidad)}
              tone={pending.utilidad < 0 ? 'danger' : 'success'}
            />
          </div>
        </Panel>
        <Panel title="Acciones financieras" subtitle="Control de pagos, presupuesto y saldos">
          <div className={shared.columns}>
            {ACTIONS.map(({ view, title, description, Icon }) => (
              <button
                key={view}
                className={styles.action}
                type="button"
                onClick={() => onOpen(view)}
              >
                <Icon aria-hidden="true" />
                <b>{title}</b>
                <small>{description}</small>
              </button>
            ))}
          </div>
        </Panel>
      </div>
      <BreakEvenCard catalogo={catalogo} allPedidos={allPedidos} />
      <ProfitAndLossCard catalogo={catalogo} allPedidos={allPedidos} />
    </div>
  );
}
