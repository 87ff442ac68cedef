import { CalendarDays, Layers, type LucideIcon, Trash2, Wallet } from 'lucide-react';
import { NumberField } from '@/controls/NumberField';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { Rol } from '@/core/records/rol';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName } from '@/core/users/userNames';
import { FractionField } from '@/kpi/dashboard/payroll/FractionField';
import styles from './PayrollRules.module.css';

export type RuleDialog = 'simulation' | 'calendar' | 'tiers';

/** One working rule, and what may be done to it. */
export interface RuleEditor {
  rule: RemuneracionRule;
  name: string;
  role: string;
  /** Null without a commercial cycle. */
  workingDays: number | null;
  canEdit: boolean;
  canSimulate: boolean;
  change(fields: Partial<RemuneracionRule>): void;
  open(dialog: RuleDialog): void;
  remove(): void;
}

/** What a row and a card call the same controls. */
export interface RuleWords {
  simulate: string;
  frequency: string;
  monthly: string;
  fortnightly: string;
  salary: string;
  quota: string;
}

export function ruleTitle(
  { userId, roleId }: RemuneracionRule,
  users: readonly AdminUser[],
  roles: readonly Rol[],
) {
  if (!userId) return { name: 'INVÁLIDO', role: '' };
  const user = users.find(({ id }) => id === userId);
  if (!user) return { name: 'USUARIO DESCONOCIDO', role: 'ID' };
  const role = roles.find(({ id }) => id === roleId)?.nombre || roleId;
  return { name: getUserDisplayName(user, userId).toUpperCase(), role };
}

const tool = (title: string, Icon: LucideIcon, onClick: () => void, look = '') => (
  <button
    className={`icon-btn ${look}`}
    type="button"
    title={title}
    aria-label={title}
    onClick={onClick}
  >
    <Icon aria-hidden="true" />
  </button>
);

/** The controls of a rule, for a row or a card to lay out. */
export function ruleControls(editor: RuleEditor, words: RuleWords) {
  const { rule, workingDays, canEdit, change, open } = editor;
  const amount = (label: string, field: 'baseSalary' | 'salesQuota' | 'manualBonus') => (
    <NumberField
      className="input num"
      aria-label={label}
      placeholder="0"
      disabled={!canEdit}
      value={rule[field] || ''}
      onChange={(pesos) => change({ [field]: Number(pesos) })}
    />
  );
  const calendar =
    workingDays === null
      ? tool('Ciclo no definido', CalendarDays, () => open('calendar'), styles.dimmed)
      : tool(`Días Hábiles: ${workingDays}`, CalendarDays, () => open('calendar'));

  const frequency = (
    <select
      aria-label={words.frequency}
      disabled={!canEdit}
      value={rule.paymentFrequency}
      onChange={({ target }) =>
        change({ paymentFrequency: target.value === 'QUINCENAL' ? 'QUINCENAL' : 'MENSUAL' })
      }
    >
      <option value="MENSUAL">{words.monthly}</option>
      <option value="QUINCENAL">{words.fortnightly}</option>
    </select>
  );
  const quota = (
    <div className={styles.line}>
      {canEdit && calendar}
      {amount(words.quota, 'salesQuota')}
    </div>
  );
  const commission = (
    <div className={styles.line}>
      {canEdit &&
        tool(
          'Comisión escalonada',
          Layers,
          () => open('tiers'),
          rule.commissionTiers?.length ? styles.inUse : '',
        )}
      <FractionField
        aria-label="COMISIÓN %"
        disabled={!canEdit}
        value={rule.salesCommissionRate}
        onChange={(salesCommissionRate) => change({ salesCommissionRate })}
      />
    </div>
  );

  return {
    simulate:
      editor.canSimulate && tool(words.simulate, Wallet, () => open('simulation'), styles.inUse),
    remove: canEdit && tool('Eliminar regla', Trash2, editor.remove, 'danger'),
    fields: [
      { label: words.frequency, control: frequency },
      { label: words.salary, control: amount(words.salary, 'baseSalary') },
      { label: words.quota, control: quota },
      { label: 'COMISIÓN %', control: commission },
      { label: 'BONO MANUAL', control: amount('BONO MANUAL', 'manualBonus') },
    ],
  };
}
