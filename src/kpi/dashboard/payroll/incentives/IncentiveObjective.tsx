import { TabMenu } from '@/controls/TabMenu';
import { INCENTIVE_METRIC_TYPES } from '@/core/records/incentivo';
import type { DraftFieldsProps } from '@/kpi/dashboard/payroll/incentives/IncentiveForm';
import { IncentiveSelect } from '@/kpi/dashboard/payroll/incentives/IncentiveSelect';
import {
  CRM_PIPELINE_STAGES,
  challengeModeFields,
  isCrmMetric,
  isOfferChallenge,
  offerFields,
} from '@/kpi/dashboard/payroll/incentives/incentiveDraft';
import type { Oferta } from '@/offers/record/oferta';

const CHALLENGE_MODES = [
  { id: 'OFFER', label: 'Oferta' },
  { id: 'CRM', label: 'CRM' },
] as const;

const METRICS = INCENTIVE_METRIC_TYPES.map(({ id, label }) => ({ value: id, label }));
const CRM_METRICS = METRICS.filter(({ value }) => isCrmMetric(value));
const BONUS_METRICS = METRICS.filter(
  ({ value }) => value !== 'CRM_ACTIVITY' && value !== 'CRM_OPPORTUNITY',
);
const STAGES = [{ value: '', label: 'Seleccionar estado...' }, ...CRM_PIPELINE_STAGES];

/** What the incentive measures: a metric, or for a challenge an offer or work in the CRM. */
export function IncentiveObjective({
  draft,
  ofertas,
  onChange,
}: DraftFieldsProps & { ofertas: readonly Oferta[] }) {
  const isChallenge = draft.category === 'RETO';
  const offerOf = (offerId: string | null | undefined) => ofertas.find(({ id }) => id === offerId);
  return (
    <div className="field">
      <span>OBJETIVO</span>
      {isChallenge && (
        <TabMenu
          tabs={CHALLENGE_MODES}
          active={draft.challengeMode}
          label="Tipo de reto"
          onSelect={(mode) => onChange(challengeModeFields(mode, offerOf(draft.linkedOfferId)))}
        />
      )}
      {isOfferChallenge(draft) ? (
        <select
          aria-label="Oferta"
          value={draft.linkedOfferId ?? ''}
          onChange={({ target }) => onChange(offerFields(offerOf(target.value), draft.title))}
        >
          <option value="">Elegir Oferta...</option>
          {ofertas.map(({ id, nombre }) => (
            <option key={id} value={id}>
              {nombre}
            </option>
          ))}
        </select>
      ) : (
        <IncentiveSelect
          label="OBJETIVO"
          placeholder="Seleccionar objetivo..."
          options={isChallenge ? CRM_METRICS : BONUS_METRICS}
          value={draft.metricType}
          onChange={(metricType) => onChange({ metricType })}
        />
      )}
      {isChallenge && draft.metricType === 'CRM_PIPELINE_STATUS' && (
        <>
          <span>ESTADO QUE GANA EL RETO</span>
          <IncentiveSelect
            label="ESTADO QUE GANA EL RETO"
            placeholder="Seleccionar estado..."
            options={STAGES}
            value={draft.winningCrmPipelineStatus}
            onChange={(winningCrmPipelineStatus) => onChange({ winningCrmPipelineStatus })}
          />
        </>
      )}
    </div>
  );
}
