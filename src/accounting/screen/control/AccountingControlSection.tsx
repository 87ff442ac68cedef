import { TriangleAlert } from 'lucide-react';
import { AccountingIncidentsTab } from '@/accounting/screen/control/AccountingIncidentsTab';
import { AccountingPeriodsTab } from '@/accounting/screen/control/AccountingPeriodsTab';
import { ControlTools } from '@/accounting/screen/control/ControlTools';
import type { ControlTab } from '@/accounting/screen/control/controlState';
import { DeliveriesTab } from '@/accounting/screen/control/DeliveriesTab';
import { ExpensesTab } from '@/accounting/screen/control/ExpensesTab';
import { PurchasesTab } from '@/accounting/screen/control/PurchasesTab';
import { useAccountingScreen } from '@/accounting/screen/shell/accountingScreen';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import styles from './Control.module.css';

const LISTS = {
  PERIODOS: AccountingPeriodsTab,
  COMPRAS: PurchasesTab,
  GASTOS: ExpensesTab,
  ENTREGAS: DeliveriesTab,
  INCIDENCIAS: AccountingIncidentsTab,
};

const WARNING = (
  <span className={styles.warning} title="Hay incidencias abiertas">
    <TriangleAlert aria-hidden="true" />
  </span>
);

/** Where the accountant closes periods, and sees that every operation has reached the books. */
export function AccountingControlSection() {
  const { incidencias, control } = useAccountingScreen();
  const hasIncidents = incidencias.some(({ status }) => status === 'ABIERTA');
  const tabs: Tab<ControlTab>[] = [
    { id: 'PERIODOS', label: 'Períodos' },
    { id: 'COMPRAS', label: 'Compras' },
    { id: 'GASTOS', label: 'Gastos' },
    { id: 'ENTREGAS', label: 'Entregas' },
    { id: 'INCIDENCIAS', label: 'Incidencias', icon: hasIncidents ? WARNING : null },
  ];
  const List = LISTS[control.tab];

  return (
    <div className="layout-section">
      <TabMenu
        label="Listas de control contable"
        tabs={tabs}
        active={control.tab}
        onSelect={(tab) => control.set({ tab })}
      />
      {control.tab === 'PERIODOS' ? null : <ControlTools />}
      <List />
    </div>
  );
}
