/*
 * Draws the chart categories as a tab menu, turning each entry's icon key into the icon itself.
 * Selection stays with the caller: `active`, `onSelect` and `className` pass straight through,
 * while `spellsOut` is taken out and changes one label.
 */
import { TabMenu } from '@/controls/TabMenu';
import { CHART_CATEGORY_TABS } from '@/kpi/dashboard/grid/chartCategoryTabs';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

export interface ChartCategoryMenuProps {
  active: ChartDomain;
  onSelect(category: ChartDomain): void;
  /** "Punto de Venta" instead of "PDV". */
  spellsOut?: boolean;
  className?: string;
}

export function ChartCategoryMenu({ spellsOut, ...menu }: ChartCategoryMenuProps) {
  const tabs = CHART_CATEGORY_TABS.map(({ key, label, icon, color }) => ({
    id: key,
    label: spellsOut && key === 'pdv' ? 'Punto de Venta' : label,
    icon: kpiUiIcons[icon],
    color,
  }));
  return <TabMenu {...menu} tabs={tabs} label="Categorías de gráficos" />;
}
