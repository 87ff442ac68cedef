import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import { useCardSources } from '@/kpi/dashboard/grid/useCardSources';
import { SalesKpiCard } from '@/kpi/dashboard/sales-view/SalesKpiCard';
import type { SalesKpiViewProps } from '@/kpi/dashboard/sales-view/SalesKpiView';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './SalesKpiView.module.css';

/** The indicators that are marked for the sales screen. */
export function SalesCards({ host, scope }: { host: SalesKpiViewProps; scope: CardScope }) {
  const { pedidos, visitas, catalogo, clientes, adminUsers, achievements, kpis } = host;
  const shown = kpis
    .filter(({ showInVentasView }) => showInVentasView === true)
    .sort((a, b) => toFiniteNumber(a.order) - toFiniteNumber(b.order));

  const { isAwaitedBy, ...sources } = useCardSources(shown, scope, (key) => key.startsWith('des_'));
  const isAwaited = useIsAwaited('orders', 'visits', 'payRules');
  const records: CardRecords = {
    peds: pedidos,
    globalPeds: pedidos,
    visits: visitas,
    globalVisits: visitas,
    catalogo,
    clientes,
    adminUsers,
    achievements,
    ...sources,
  };

  if (!shown.length) {
    return (
      <EmptyState
        list="indicators"
        icon={kpiUiIcons.BarChart}
        message="Sin indicadores configurados"
        hint='No hay KPIs asignados a la Vista Ventas. Ve al constructor de KPIs y activa "Vista Ventas" en los indicadores que desees mostrar aquí.'
      />
    );
  }
  return (
    <section className={styles.grid} aria-label="Indicadores">
      {shown.map((kpi, index) => (
        <SectionErrorBoundary key={kpi.id ?? index} name={kpi.label}>
          <SalesKpiCard
            kpi={kpi}
            scope={scope}
            records={isAwaited || isAwaitedBy(kpi) ? null : records}
          />
        </SectionErrorBoundary>
      ))}
    </section>
  );
}
