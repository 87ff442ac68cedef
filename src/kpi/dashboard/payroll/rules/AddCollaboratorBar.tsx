import { useState } from 'react';
import { DEFAULT_PAYROLL_RULE, ruleKey } from '@/core/records/remuneracionRule';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName } from '@/core/users/userNames';
import type { IncentivesPayroll } from '@/kpi/dashboard/payroll/useIncentivesPayroll';
import styles from './PayrollRules.module.css';

export interface AddCollaboratorBarProps {
  users: readonly AdminUser[];
  payroll: IncentivesPayroll;
}

export function AddCollaboratorBar({ users, payroll }: AddCollaboratorBarProps) {
  const [pickedId, setPickedId] = useState('');
  const taken = new Set(payroll.rules.map(ruleKey));
  const offered = users
    .filter(({ id }) => !taken.has(id))
    .map((user) => ({
      userId: user.id,
      roleId: user.roleId ?? '',
      name: getUserDisplayName(user, user.id),
    }))
    .sort((a, b) => a.name.localeCompare(b.name));
  const picked = offered.find(({ userId }) => userId === pickedId);

  const add = () => {
    if (!picked) return;
    const { userId, roleId } = picked;
    payroll.changeRules((rules) => [...rules, { userId, roleId, ...DEFAULT_PAYROLL_RULE }]);
    setPickedId('');
  };

  return (
    <div className={styles.line}>
      <select
        aria-label="Añadir Colaborador"
        value={pickedId}
        disabled={payroll.saving}
        onChange={({ target }) => setPickedId(target.value)}
      >
        <option value="">+ Añadir Colaborador</option>
        {offered.map(({ userId, name }) => (
          <option key={userId} value={userId}>
            {name}
          </option>
        ))}
      </select>
      <button className="btn secondary" type="button" disabled={!picked} onClick={add}>
        +
      </button>
    </div>
  );
}
