import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { confirmAction } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import { type RemuneracionRule, ruleKey } from '@/core/records/remuneracionRule';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { CompensationSimulationModal } from '@/kpi/dashboard/payroll/CompensationSimulationModal';
import { countCycleWorkingDays } from '@/kpi/dashboard/payroll/cycleWorkingDays';
import type { IncentivesPayrollViewProps } from '@/kpi/dashboard/payroll/IncentivesPayrollView';
import { AddCollaboratorBar } from '@/kpi/dashboard/payroll/rules/AddCollaboratorBar';
import { PayrollRuleCard } from '@/kpi/dashboard/payroll/rules/PayrollRuleCard';
import { PayrollRuleRow } from '@/kpi/dashboard/payroll/rules/PayrollRuleRow';
import { RuleCalendarDialog } from '@/kpi/dashboard/payroll/rules/RuleCalendarDialog';
import { RuleTiersDialog } from '@/kpi/dashboard/payroll/rules/RuleTiersDialog';
import {
  type RuleDialog,
  type RuleEditor,
  ruleTitle,
} from '@/kpi/dashboard/payroll/rules/ruleControls';
import type { IncentivesPayroll } from '@/kpi/dashboard/payroll/useIncentivesPayroll';
import styles from './PayrollRules.module.css';

export interface PayrollSectionProps {
  host: IncentivesPayrollViewProps;
  payroll: IncentivesPayroll;
}

const FIGURE_COLUMNS = ['SUELDO BASE', 'CUOTA VENTA', 'COMISIÓN %', 'BONO MANUAL'];

/** The pay rule of each collaborator, and the dialogs that open from one. */
export function PayrollSection({ host, payroll }: PayrollSectionProps) {
  const { rules, cycle, changeRule, changeRules } = payroll;
  const { has } = usePermissions();
  const isPhone = useIsMobile();
  const [opened, setOpened] = useState<{ dialog: RuleDialog; rule: RemuneracionRule } | null>(null);
  const canEdit = has('liquidaciones:editar');
  const close = () => setOpened(null);
  const changeOpened = (fields: Partial<RemuneracionRule>) => {
    if (opened && canEdit) changeRule(ruleKey(opened.rule), fields);
  };
  const saveAndClose = (fields: Partial<RemuneracionRule>) => {
    changeOpened(fields);
    close();
  };

  const editorOf = (rule: RemuneracionRule): RuleEditor => ({
    rule,
    ...ruleTitle(rule, host.adminUsers, host.roles),
    workingDays:
      cycle &&
      countCycleWorkingDays(
        cycle.start,
        cycle.end,
        rule.includeSaturdays ?? true,
        rule.excludedDates ?? [],
      ),
    canEdit,
    canSimulate: has('liquidaciones:calcular'),
    change: (fields) => changeRule(ruleKey(rule), fields),
    open: (dialog) => setOpened({ dialog, rule }),
    remove: () =>
      confirmAction('¿Eliminar regla?', () =>
        changeRules((list) => list.filter((other) => ruleKey(other) !== ruleKey(rule))),
      ),
  });

  const RuleView = isPhone ? PayrollRuleCard : PayrollRuleRow;
  const shown = rules.map((rule) => <RuleView key={ruleKey(rule)} editor={editorOf(rule)} />);
  const addBar = canEdit && <AddCollaboratorBar users={host.adminUsers} payroll={payroll} />;
  const empty = !rules.length && (
    <EmptyState list="payRules" message="No hay reglas configuradas." />
  );

  return (
    <>
      {isPhone ? (
        <section className="layout-stack-md" aria-label="Configuración de Nómina">
          {addBar}
          {empty || shown}
        </section>
      ) : (
        <section className="card">
          <header className="card-header">
            <h2 className="card-title">Configuración de Nómina</h2>
            {addBar}
          </header>
          <div className="card-content card-content-table">
            {empty || (
              <div className="inv-table-wrap">
                <table className={`inv-table ${styles.table}`}>
                  <thead>
                    <tr>
                      <th>COLABORADOR</th>
                      <th>FRECUENCIA</th>
                      {FIGURE_COLUMNS.map((column) => (
                        <th key={column} className="num">
                          {column}
                        </th>
                      ))}
                      <td />
                    </tr>
                  </thead>
                  <tbody>{shown}</tbody>
                </table>
              </div>
            )}
          </div>
        </section>
      )}
      {opened?.dialog === 'calendar' && (
        <RuleCalendarDialog
          rule={opened.rule}
          cycle={cycle}
          onSave={saveAndClose}
          onClose={close}
        />
      )}
      {opened?.dialog === 'tiers' && (
        <RuleTiersDialog rule={opened.rule} onSave={saveAndClose} onClose={close} />
      )}
      {opened?.dialog === 'simulation' && (
        <CompensationSimulationModal
          rule={opened.rule}
          onClose={close}
          allPedidos={host.allPedidos}
          cycleConfig={cycle}
          adminUsers={host.adminUsers}
          achievements={payroll.incentives}
          onUpdateRule={(field, value) => changeOpened({ [field]: value })}
          currentUser={host.currentUser}
          canEditRule={canEdit}
          canRegisterExpenses={has('liquidaciones:aprobar') && has('gastos:crear')}
        />
      )}
    </>
  );
}
