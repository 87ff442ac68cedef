import { formatCount } from '@/core/formatting/numberFormats';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Incentivo } from '@/core/records/incentivo';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import { assignedRule } from '@/kpi/dashboard/payroll/incentiveProgress';
import { hasLoaded } from '@/kpi/dashboard/payroll/payrollLists';

function withBonus(rule: RemuneracionRule, incentive: Incentivo): RemuneracionRule {
  const { id, startDate, endDate, assignedUserId, bonusAmount = 0 } = incentive;
  if (rule.userId !== assignedUserId || hasLoaded(rule, incentive)) return rule;
  return {
    ...rule,
    challengesBonus: (rule.challengesBonus ?? 0) + bonusAmount,
    paidIncentives: [...(rule.paidIncentives ?? []), { id, startDate, endDate }],
  };
}

/** Checks and asks, then adds the bonus to the collaborator's working rule; nothing is written yet. */
export function payIncentiveBonus(
  incentive: Incentivo,
  rules: readonly RemuneracionRule[],
  changeRules: (update: (rules: readonly RemuneracionRule[]) => RemuneracionRule[]) => void,
): void {
  if (incentive.rewardType !== 'MONEY') showWarningAlert('Solo bonos monetarios.');
  else if (!assignedRule(incentive, rules)) showWarningAlert('Usuario no está en nómina.');
  else {
    confirmAction(`¿Pagar $${formatCount(Math.round(incentive.bonusAmount ?? 0))}?`, () => {
      changeRules((working) => working.map((rule) => withBonus(rule, incentive)));
      showSuccessAlert('Bono cargado a nómina.');
    });
  }
}
