import { Trash2 } from 'lucide-react';
import { useState } from 'react';
import { NumberField } from '@/controls/NumberField';
import type { CommissionTier, RemuneracionRule } from '@/core/records/remuneracionRule';
import { FractionField } from '@/kpi/dashboard/payroll/FractionField';
import { RuleDialogFrame } from '@/kpi/dashboard/payroll/rules/RuleDialogFrame';
import styles from './PayrollRules.module.css';

export interface RuleTiersDialogProps {
  rule: RemuneracionRule;
  onSave(fields: Partial<RemuneracionRule>): void;
  onClose(): void;
}

export function RuleTiersDialog({ rule, onSave, onClose }: RuleTiersDialogProps) {
  const [tiers, setTiers] = useState(
    rule.commissionTiers?.length
      ? rule.commissionTiers
      : [{ minPercentage: 100, rate: rule.salesCommissionRate }],
  );
  const change = (place: number, tier: CommissionTier) => setTiers(tiers.with(place, tier));

  return (
    <RuleDialogFrame
      title="Configurar Comisión Escalonada"
      saveLabel="Guardar"
      onSave={() => onSave({ commissionTiers: tiers })}
      onClose={onClose}
    >
      {tiers.map((tier, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a tier is known by its place alone
        <div key={place} className={styles.line}>
          <NumberField
            className="input num"
            kind="percent"
            aria-label={`Cumplimiento del nivel ${place + 1}`}
            value={tier.minPercentage}
            onChange={(percent) => change(place, { ...tier, minPercentage: Number(percent) })}
          />
          <span className="num">% gana</span>
          <FractionField
            aria-label={`Comisión del nivel ${place + 1}`}
            value={tier.rate}
            onChange={(rate) => change(place, { ...tier, rate })}
          />
          %
          <button
            className="icon-btn danger"
            type="button"
            aria-label={`Eliminar nivel ${place + 1}`}
            onClick={() => setTiers(tiers.toSpliced(place, 1))}
          >
            <Trash2 aria-hidden="true" />
          </button>
        </div>
      ))}
      <button
        className="btn small"
        type="button"
        onClick={() => setTiers([...tiers, { minPercentage: 0, rate: 0 }])}
      >
        + Agregar Nivel
      </button>
    </RuleDialogFrame>
  );
}
