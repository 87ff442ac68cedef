import { DatePickerButton } from '@/controls/DatePickerButton';
import { NumberField } from '@/controls/NumberField';
import { TabMenu } from '@/controls/TabMenu';
import type { AdminUser } from '@/core/users/adminUsers';
import { getUserDisplayName } from '@/core/users/userNames';
import { IncentiveLookFields } from '@/kpi/dashboard/payroll/incentives/IncentiveLookFields';
import { IncentiveObjective } from '@/kpi/dashboard/payroll/incentives/IncentiveObjective';
import { IncentiveSelect } from '@/kpi/dashboard/payroll/incentives/IncentiveSelect';
import {
  emptyDraft,
  type IncentiveDraft,
  isMoneyMetric,
  isOfferChallenge,
} from '@/kpi/dashboard/payroll/incentives/incentiveDraft';
import type { Oferta } from '@/offers/record/oferta';
import styles from './Incentives.module.css';

export interface DraftFieldsProps {
  draft: IncentiveDraft;
  onChange(fields: Partial<IncentiveDraft>): void;
}

export interface IncentiveFormProps extends DraftFieldsProps {
  users: readonly AdminUser[];
  ofertas: readonly Oferta[];
  onReplace(draft: IncentiveDraft): void;
  onSubmit(): void;
}

const CATEGORIES = (['BONO', 'RETO', 'CONCURSO'] as const).map((id) => ({ id, label: id }));

export function IncentiveForm({
  draft,
  users,
  ofertas,
  onChange,
  onReplace,
  onSubmit,
}: IncentiveFormProps) {
  const isEditing = draft.editingId !== null;
  const collaborators = [
    { value: '', label: 'Seleccionar...' },
    { value: 'ALL', label: 'Todos los Vendedores (Global)' },
    ...users.map((user) => ({
      value: user.id,
      label: getUserDisplayName(user, user.id).toUpperCase(),
    })),
  ];

  return (
    <form
      className={`card layout-section ${styles.form}`}
      aria-label="Incentivo"
      onSubmit={(event) => {
        event.preventDefault();
        onSubmit();
      }}
    >
      <h2 className="card-title">Crear Nuevo Incentivo</h2>
      <TabMenu
        tabs={CATEGORIES}
        active={draft.category}
        label="Categoría"
        onSelect={(category) => onReplace(emptyDraft(category))}
      />
      {isEditing && <p className="notice info">✏️ Editando: {draft.title}</p>}
      <label className="field">
        <span>TÍTULO</span>
        <input
          className="input"
          placeholder="Ej: Meta Marzo"
          value={draft.title}
          disabled={isOfferChallenge(draft)}
          onChange={({ target }) => onChange({ title: target.value })}
        />
      </label>
      <div className="field">
        <span>COLABORADOR</span>
        <IncentiveSelect
          label="COLABORADOR"
          placeholder="Seleccionar..."
          options={collaborators}
          value={draft.assignedUserId}
          onChange={(assignedUserId) => onChange({ assignedUserId })}
        />
      </div>
      <div className={styles.pair}>
        <fieldset className="field">
          <legend>INICIO</legend>
          <DatePickerButton
            fullWidth
            value={draft.startDate}
            onChange={(startDate) => onChange({ startDate })}
          />
        </fieldset>
        <fieldset className="field">
          <legend>FIN</legend>
          <DatePickerButton
            fullWidth
            value={draft.endDate}
            onChange={(endDate) => onChange({ endDate })}
          />
        </fieldset>
      </div>
      <IncentiveObjective draft={draft} ofertas={ofertas} onChange={onChange} />
      <div className={styles.pair}>
        <div className="field">
          <span>META GLOBAL</span>
          <NumberField
            className="input num"
            kind={isMoneyMetric(draft.metricType) ? 'pesos' : 'decimals'}
            aria-label="META GLOBAL"
            placeholder="0"
            value={draft.targetValue || ''}
            onChange={(target) => onChange({ targetValue: Number(target) })}
          />
        </div>
        <div className="field">
          <span>% GANAR</span>
          <NumberField
            className="input num"
            kind="percent"
            aria-label="% GANAR"
            placeholder="100"
            value={draft.winningThreshold || ''}
            onChange={(percent) => onChange({ winningThreshold: Number(percent) })}
          />
        </div>
      </div>
      <IncentiveLookFields draft={draft} onChange={onChange} />
      {draft.category === 'CONCURSO' ? (
        <label className="field">
          <span>DESCRIPCIÓN PREMIO</span>
          <input
            className="input"
            placeholder="Ej: Viaje"
            value={draft.rewardDescription ?? ''}
            onChange={({ target }) => onChange({ rewardDescription: target.value })}
          />
        </label>
      ) : (
        <div className="field">
          <span>BONO MONETARIO ($)</span>
          <NumberField
            className="input num"
            aria-label="BONO MONETARIO ($)"
            placeholder="$ 0"
            value={draft.bonusAmount || ''}
            onChange={(pesos) => onChange({ bonusAmount: Number(pesos) })}
          />
        </div>
      )}
      <button className="btn secondary" type="submit">
        {isEditing ? 'Actualizar Incentivo' : 'Crear Nuevo Incentivo'}
      </button>
      {isEditing && (
        <button
          className="btn small"
          type="button"
          onClick={() => onReplace(emptyDraft(draft.category, draft.challengeMode))}
        >
          + Crear Nuevo en lugar de editar
        </button>
      )}
    </form>
  );
}
