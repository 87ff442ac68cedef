/*
 * Lays out the card dialog in three columns around one working copy held by the form hook. The
 * sections share the same form and change, so an edit in one shows in the others: the metric
 * chosen in the first column, for example, decides what the period section offers in the second.
 */
import type { AdminUser } from '@/core/users/adminUsers';
import { BuilderColumn, BuilderDialog } from '@/kpi/dashboard/builder/BuilderDialog';
import { CardAudienceSection } from '@/kpi/dashboard/card-builder/CardAudienceSection';
import { CardChallengeSection } from '@/kpi/dashboard/card-builder/CardChallengeSection';
import { CardColorRanges } from '@/kpi/dashboard/card-builder/CardColorRanges';
import { CardIconSection } from '@/kpi/dashboard/card-builder/CardIconSection';
import { CardLookSection } from '@/kpi/dashboard/card-builder/CardLookSection';
import { CardMetricSection } from '@/kpi/dashboard/card-builder/CardMetricSection';
import { CardPeriodSection } from '@/kpi/dashboard/card-builder/CardPeriodSection';
import { CardSubMetrics } from '@/kpi/dashboard/card-builder/CardSubMetrics';
import {
  type KpiCardFormInputs,
  useKpiCardForm,
} from '@/kpi/dashboard/card-builder/useKpiCardForm';
import type { KpiDashboardView } from '@/kpi/dashboard/grid/dashboardViews';
import { DEFAULT_CARD_COLOR } from '@/kpi/engine/commercialCycle';

export interface KpiCardBuilderProps extends KpiCardFormInputs {
  adminUsers?: readonly AdminUser[];
  onCancel(): void;
}

/**
 * A view without an entry here is shown under its own id.
 */
const CONTEXT_WORDS: Partial<Record<KpiDashboardView, string>> = {
  VENTAS: 'Ventas',
  vendedor: 'Mi Desempeno',
  CLIENT: 'Cliente',
};

/**
 * A missing view counts as GLOBAL and adds nothing. 'CLIENT' gives " - Contexto: Cliente", and
 * 'PROVIDER', which has no word, gives " - Contexto: PROVIDER".
 */
const contextText = (view: KpiDashboardView = 'GLOBAL') =>
  view === 'GLOBAL' ? '' : ` - Contexto: ${CONTEXT_WORDS[view] ?? view}`;

/** Dialog for designing a number card. */
export function KpiCardBuilder({ adminUsers, onCancel, ...inputs }: KpiCardBuilderProps) {
  // What remains after taking out saving and submitKpiCard is spread into the sections, so the
  // hook has to return form and change under those names.
  const { saving, submitKpiCard, ...card } = useKpiCardForm(inputs);
  // This is the definition as it was passed in, not the working copy. The title, isNew and the
  // colour offered for new ranges are read from it and therefore do not follow edits in the form.
  const { kpi, initialContext } = inputs;
  return (
    <BuilderDialog
      kind="card"
      isNew={!kpi.id}
      title={kpi.id ? 'Editar Indicador' : 'Nuevo Indicador'}
      subtitle={`Constructor de indicadores${contextText(initialContext)}`}
      saveLabel="Guardar Tarjeta"
      saving={saving}
      onSave={submitKpiCard}
      onCancel={onCancel}
    >
      <BuilderColumn step={1} title="Configurar Datos">
        <CardMetricSection {...card} />
        <CardSubMetrics {...card} />
        <CardChallengeSection {...card} />
      </BuilderColumn>
      <BuilderColumn step={2} title="Tiempo y Visibilidad">
        <CardPeriodSection {...card} />
        <CardAudienceSection {...card} users={adminUsers ?? []} />
      </BuilderColumn>
      <BuilderColumn step={3} title="Personalización">
        <CardLookSection {...card} />
        <CardColorRanges {...card} newColor={kpi.cardIconColor || DEFAULT_CARD_COLOR} />
        <CardIconSection {...card} />
      </BuilderColumn>
    </BuilderDialog>
  );
}
