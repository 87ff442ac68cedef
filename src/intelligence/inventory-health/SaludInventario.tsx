import { ArrowLeft } from 'lucide-react';
import { type ComponentType, Suspense, useEffect } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import { TabMenu } from '@/controls/TabMenu';
import { InventoryAlertsTab } from '@/intelligence/inventory-health/alerts/InventoryAlertsTab';
import { CostAuditTab } from '@/intelligence/inventory-health/costing/CostAuditTab';
import { CostingTab } from '@/intelligence/inventory-health/costing/CostingTab';
import { DraftOrderTab } from '@/intelligence/inventory-health/draft-order/DraftOrderTab';
import { EmbeddedCrm } from '@/intelligence/inventory-health/embedded/EmbeddedCrm';
import { EmbeddedKardex } from '@/intelligence/inventory-health/embedded/EmbeddedKardex';
import { EmbeddedStrategies } from '@/intelligence/inventory-health/embedded/EmbeddedStrategies';
import { GoalStrategyTab } from '@/intelligence/inventory-health/goal/GoalStrategyTab';
import {
  InventoryHealthContext,
  type SaludInventarioProps,
} from '@/intelligence/inventory-health/inventoryHealthContext';
import {
  type InventoryHealthTabId,
  inventoryHealthTabs,
  TAB_BAR,
} from '@/intelligence/inventory-health/inventoryHealthTabs';
import { InventoryMatrixTab } from '@/intelligence/inventory-health/matrix/InventoryMatrixTab';
import { useInventoryHealth } from '@/intelligence/inventory-health/useInventoryHealth';
import { SalesHistoryLoading } from '@/intelligence/shared/SalesHistoryLoading';

const TAB_BODIES: Readonly<Record<InventoryHealthTabId, ComponentType>> = {
  MATRIX: InventoryMatrixTab,
  GOAL: GoalStrategyTab,
  ACTION_PLAN: InventoryAlertsTab,
  COST_AUDIT: CostAuditTab,
  COSTEO: CostingTab,
  PEDIDO: DraftOrderTab,
  KARDEX: EmbeddedKardex,
  CRM: EmbeddedCrm,
  OFERTAS: EmbeddedStrategies,
};

const MENU = TAB_BAR.map((id) => {
  const { barLabel = id, icon: Icon, accent } = inventoryHealthTabs[id];
  return { id, label: barLabel, icon: <Icon aria-hidden="true" />, color: accent };
});

/** Screen SALUD_INVENTARIO: the catalogue by class, the month's goal, the alerts and the purchase order. */
export function SaludInventario(props: SaludInventarioProps) {
  const state = useInventoryHealth(props);
  const { activeTab, setActiveTab, hasHistory } = state;
  const { hideTabs, initialModule = 'MATRIX' } = props;
  const { title, subtitle, icon: Icon, accent, needsHistory } = inventoryHealthTabs[activeTab];
  const Body = TAB_BODIES[activeTab];

  // biome-ignore lint/correctness/useExhaustiveDependencies: each tab is read from its top
  useEffect(() => {
    window.scrollTo(0, 0);
  }, [activeTab]);

  return (
    <InventoryHealthContext value={state}>
      <div className="layout-page">
        {!hideTabs && (
          <ScreenHeader
            icon={<Icon aria-hidden="true" />}
            color={accent}
            title={title}
            subtitle={subtitle}
            hasTabs
          >
            <TabMenu<InventoryHealthTabId>
              tabs={MENU}
              active={activeTab}
              onSelect={setActiveTab}
              className="no-edge-back"
            />
          </ScreenHeader>
        )}
        {hideTabs && activeTab !== initialModule && (
          <div>
            <button className="btn small" type="button" onClick={() => setActiveTab(initialModule)}>
              <ArrowLeft aria-hidden="true" />
              Volver
            </button>
          </div>
        )}
        <SectionErrorBoundary key={activeTab} name={title}>
          <Suspense fallback={<LoadingRows />}>
            {needsHistory && !hasHistory ? <SalesHistoryLoading /> : <Body />}
          </Suspense>
        </SectionErrorBoundary>
      </div>
    </InventoryHealthContext>
  );
}
