import type { ClientBenefitsEditorProps } from '@/offers/editor/ClientBenefitsEditor';
import type { CrmSheetCardProps } from '@/offers/editor/CrmSheetCard';
import type { PlanEditorProps } from '@/offers/editor/PlanEditor';
import type { BenefitMechanicsModalProps } from '@/offers/mechanics/BenefitMechanicsModal';
import type { ActivationRulesEditorProps } from '@/offers/sections/ActivationRulesEditor';
import type { PlanCombinabilityEditorProps } from '@/offers/sections/PlanCombinabilityEditor';
import type { PlanSectionEditorProps } from '@/offers/sections/sectionEditorProps';
import type { ActionPlanWizardProps } from '@/offers/wizard/ActionPlanWizard';
import { Modal } from '@/shell/controls/Modal';
import { SectionPlaceholderCard } from '@/shell/controls/SectionPlaceholderCard';

// The places of editors that aren't built yet. Whoever lands one imports it in `ActionPlanModals` or `StrategyView`
// and deletes it here; the file goes with the last.

function plannedDialog<Props extends { onClose(): void }>(name: string) {
  return ({ onClose }: Props) => (
    <Modal open onClose={onClose} title={name}>
      <SectionPlaceholderCard viewName={name} />
    </Modal>
  );
}

const PlanDialog = plannedDialog<PlanEditorProps>('Editar Plan');

export function PlanEditor(props: PlanEditorProps) {
  if (props.isInline) return <SectionPlaceholderCard viewName="Configuración" />;
  return props.isHidden ? null : <PlanDialog {...props} />;
}
export const CrmSheetCard = (_props: CrmSheetCardProps) => (
  <SectionPlaceholderCard viewName="Ficha CRM" />
);
export const ClientBenefitsEditor = plannedDialog<ClientBenefitsEditorProps>('Beneficios');
export const BenefitMechanicsModal = plannedDialog<BenefitMechanicsModalProps>('Beneficio');

export const ActionPlanWizard = plannedDialog<ActionPlanWizardProps>('Crear Plan de Acción');
export const ActivationRulesEditor = plannedDialog<ActivationRulesEditorProps>('Reglas');
export const UsageLimitsEditor = plannedDialog<PlanSectionEditorProps>('Límites');
export const PlanDescriptionEditor = plannedDialog<PlanSectionEditorProps>('Descripción');
export const PlanDatesEditor = plannedDialog<PlanSectionEditorProps>('Fechas');
export const PlanLabelEditor = plannedDialog<PlanSectionEditorProps>('Etiqueta');
export const PlanCombinabilityEditor = plannedDialog<PlanCombinabilityEditorProps>('Combinación');
