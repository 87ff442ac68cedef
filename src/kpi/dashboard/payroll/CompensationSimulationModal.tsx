/*
 * Shows a collaborator's pay for a month, by goal or by real sales. The viewer's role picks the
 * frame: sellers and merchandisers get a page, others a dialog with a choice of month. Both frames
 * hold the same mode tabs and the same statement, which are built once before the choice. Mode and
 * month live here, and `PayStatement` gets them as `mode` and `period`.
 */
import { Wallet } from 'lucide-react';
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { TabMenu } from '@/controls/TabMenu';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { AdminUser } from '@/core/users/adminUsers';
import { isMerchandiserRole, isSellerRole } from '@/core/users/roleCategories';
import { getUserDisplayName } from '@/core/users/userNames';
import type { Usuario } from '@/core/users/userRecords';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { PayStatement } from '@/kpi/dashboard/payroll/PayStatement';
import { type PayMode, type PayrollCycle, payPeriod } from '@/kpi/dashboard/payroll/payCycle';
import styles from './Simulation.module.css';

export interface CompensationSimulationModalProps {
  /**
   * Its `userId` tells whose pay this is, which need not be the person looking.
   */
  rule: RemuneracionRule;
  onClose(): void;
  allPedidos: readonly Pedido[];
  /** Only the two dates are used; the current month without them. */
  cycleConfig?: Partial<PayrollCycle> | null;
  adminUsers: readonly AdminUser[];
  achievements?: readonly Incentivo[];
  /** Called only with `canEditRule`; a whole number, 0 to 100. */
  onUpdateRule?(field: 'advancePercent', value: number): void;
  /** Who looks at it: decides between dialog and page. */
  currentUser?: (Pick<Usuario, 'id'> & Partial<Pick<Usuario, 'username' | 'roleId'>>) | null;
  /** Shows the pay buttons. */
  canRegisterExpenses?: boolean;
  /** Lets the advance percentage be changed. */
  canEditRule?: boolean;
}

const MODES = [
  { id: 'GOAL', label: 'Objetivo (Meta)' },
  { id: 'REAL', label: 'Avance Real' },
] as const;

/**
 * The position in the list is the number of months back: '-2 meses' stands at index 2 and gives 2.
 */
const MONTHS_BACK = ['Actual', 'Mes ant.', '-2 meses', '-3 meses'];

/** A collaborator's month in pay: for the goal and for the real sales. */
export function CompensationSimulationModal(props: CompensationSimulationModalProps) {
  const { currentUser, cycleConfig, onClose } = props;
  const [mode, setMode] = useState<PayMode>('GOAL');
  const [monthsBack, setMonthsBack] = useState(0);
  const isPhone = useIsMobile();
  // The choice counts backwards, so it is negated: 2 becomes an offset of -2. The page for the
  // field has no month list, so its offset stays 0 there.
  const period = payPeriod(cycleConfig, -monthsBack, useWorkingDate());
  // Goes by who looks, not by whose rule it is: an office user who opens a seller's rule gets the
  // dialog.
  const isInField = isSellerRole(currentUser?.roleId) || isMerchandiserRole(currentUser?.roleId);

  const modes = <TabMenu<PayMode> tabs={MODES} active={mode} onSelect={setMode} label="Cálculo" />;
  // The statement receives the props whole, so the permissions and `onUpdateRule` reach it without
  // being named here.
  const statement = (
    <PayStatement host={props} mode={mode} period={period} isInOffice={!isInField} />
  );

  // This return stands after the hooks, as React needs the same hooks to run in each render
  // whatever the role.
  if (isInField) {
    return (
      <section className={`layout-section ${styles.page}`}>
        <ScreenHeader
          icon={<Wallet aria-hidden="true" />}
          color="var(--success-deep)"
          title="Básico y Comisiones"
          subtitle="Tu pago de este mes"
        >
          <button className="icon-btn" type="button" aria-label="Cerrar" onClick={() => onClose()}>
            ×
          </button>
        </ScreenHeader>
        {modes}
        {statement}
      </section>
    );
  }

  // May be undefined when the list lacks the rule's user; the dialog then leaves out the heading
  // with the name and still shows the statement.
  const collaborator = props.adminUsers.find(({ id }) => id === props.rule.userId);
  // `open` is fixed, so the dialog is there as long as this component is mounted, and the parent
  // has to remove it on `onClose`. The subtitle gives the dates of the chosen month and follows
  // the list below.
  return (
    <Modal
      open
      onClose={onClose}
      title="Registro de pago"
      subtitle={`${isPhone ? '' : 'Esquema flexible '}(${period.start} al ${period.end})`}
      maxWidth="650px"
      maxHeight={isPhone ? undefined : '90vh'}
      zIndex={12050}
    >
      <div className="layout-section">
        {collaborator && (
          <h3 className="card-title">{getUserDisplayName(collaborator, collaborator.id)}</h3>
        )}
        <div className={styles.choices}>
          {modes}
          <select
            aria-label="Mes"
            value={monthsBack}
            onChange={({ target }) => setMonthsBack(Number(target.value))}
          >
            {MONTHS_BACK.map((label, months) => (
              <option key={label} value={months}>
                {label}
              </option>
            ))}
          </select>
        </div>
        {statement}
      </div>
    </Modal>
  );
}
