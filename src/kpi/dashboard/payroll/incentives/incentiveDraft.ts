import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Incentivo } from '@/core/records/incentivo';
import type { Oferta } from '@/offers/record/oferta';

/** What the form holds. */
export interface IncentiveDraft extends Omit<Incentivo, 'id'> {
  /** Null for a new incentive. */
  editingId: string | null;
  /** Counts for a "RETO" only. */
  challengeMode: 'OFFER' | 'CRM';
  /** Never saved. */
  winningCrmPipelineStatus: string;
}

export const CRM_PIPELINE_STAGES = [
  { value: 'LEAD', label: 'Lead' },
  { value: 'CONTACTADO', label: 'Contactado' },
  { value: 'CALIFICADO', label: 'Calificado' },
  { value: 'PROPUESTA', label: 'Propuesta' },
  { value: 'NEGOCIACION', label: 'Negociación' },
  { value: 'GANADO', label: 'Ganado' },
  { value: 'PERDIDO', label: 'Perdido' },
];

const OFFER_TITLE = 'Reto Oferta:';
const WORKING_DAYS_OF_OFFER = 24;

const rewardTypeOf = (category: Incentivo['category']) =>
  category === 'CONCURSO' ? 'PRIZE' : 'MONEY';

export const isCrmMetric = (metricType: Incentivo['metricType']) =>
  metricType?.startsWith('CRM_') === true;

/** Whether its target is an amount of pesos. */
export const isMoneyMetric = (metricType: Incentivo['metricType']) =>
  metricType === 'SALES_VOLUME' || metricType === 'OUTSTANDING_COLLABORATOR';

export const isOfferChallenge = ({ category, challengeMode }: IncentiveDraft) =>
  category === 'RETO' && challengeMode === 'OFFER';

export function emptyDraft(
  category: Incentivo['category'],
  challengeMode: IncentiveDraft['challengeMode'] = 'OFFER',
): IncentiveDraft {
  const challengeMetric = challengeMode === 'CRM' ? 'CRM_ACTIVITY' : 'OFFER_TARGET';
  return {
    editingId: null,
    category,
    challengeMode,
    title: '',
    metricType: category === 'RETO' ? challengeMetric : 'SALES_VOLUME',
    targetValue: 0,
    winningThreshold: 100,
    startDate: '',
    endDate: '',
    assignedUserId: '',
    winningCrmPipelineStatus: '',
  };
}

export function draftOf({ id, ...fields }: Incentivo): IncentiveDraft {
  const mode = isCrmMetric(fields.metricType) ? 'CRM' : 'OFFER';
  return { ...emptyDraft(fields.category, mode), ...fields, editingId: id };
}

export function challengeModeFields(
  challengeMode: IncentiveDraft['challengeMode'],
  linked: Oferta | undefined,
): Partial<IncentiveDraft> {
  return challengeMode === 'CRM'
    ? { challengeMode, metricType: 'CRM_ACTIVITY', linkedOfferId: '', title: '' }
    : {
        challengeMode,
        metricType: 'OFFER_TARGET',
        title: linked ? `${OFFER_TITLE} ${linked.nombre}` : '',
      };
}

/** What picking an offer, or none, fills in. */
export function offerFields(offer: Oferta | undefined, title: string): Partial<IncentiveDraft> {
  const targetValue = toFiniteNumber(offer?.meta || offer?.cantidad || offer?.goal);
  const reward = offer?.bono || offer?.premio || offer?.incentivo || 0;
  const ownTitle = title.startsWith(OFFER_TITLE) ? '' : title;
  return {
    linkedOfferId: offer?.id ?? '',
    title: offer ? `${OFFER_TITLE} ${offer.nombre}` : ownTitle,
    targetValue,
    dailyTargetValue: Math.round(targetValue / WORKING_DAYS_OF_OFFER),
    bonusAmount: typeof reward === 'number' ? reward : 0,
    rewardDescription: typeof reward === 'string' ? reward : '',
  };
}

/** Why the draft is no incentive yet; "" when it is one. */
export function draftProblem(draft: IncentiveDraft): string {
  const { title, assignedUserId, linkedOfferId, startDate, endDate } = draft;
  if (!title.trim() || !assignedUserId) return 'Faltan datos.';
  if (isOfferChallenge(draft) && !linkedOfferId) return 'Por favor, selecciona una oferta.';
  return endDate && startDate > endDate ? 'La fecha de fin es anterior a la de inicio.' : '';
}

export function incentiveOf(
  draft: IncentiveDraft,
  offers: readonly Oferta[],
  now: number,
): Incentivo {
  const { editingId, challengeMode: _mode, winningCrmPipelineStatus: _stage, ...fields } = draft;
  const incentive: Incentivo = {
    ...fields,
    id: editingId ?? `ach_${now}`,
    metricType: draft.metricType || 'SALES_VOLUME',
    dailyTargetValue: draft.dailyTargetValue ?? 0,
    bonusAmount: draft.bonusAmount ?? 0,
    winningThreshold: draft.winningThreshold || 100,
    rewardType: rewardTypeOf(draft.category),
    linkedOfferId: null,
  };
  if (!isOfferChallenge(draft)) return incentive;
  const { linkedOfferId } = draft;
  const name = offers.find(({ id }) => id === linkedOfferId)?.nombre ?? 'Desconocida';
  return {
    ...incentive,
    metricType: 'OFFER_TARGET',
    linkedOfferId,
    title: `${OFFER_TITLE} ${name}`,
  };
}
