import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { ReglaActivacion, RuleCombination } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import { completeComboCandado } from '@/offers/record/offerBenefit';
import type { EstrategiaComercial } from '@/offers/strategies/strategyTemplates';

export interface WizardDraft {
  nombre: string;
  descripcion: string;
  fecha_inicio: string;
  fecha_fin: string;
  /** Keeps what was set under every template that was looked at. */
  beneficio: BeneficioOferta;
  /** The one product of a clearance; empty for all. */
  clearedSku?: string;
  regla_activacion: ReglaActivacion[];
  operadorRegla: RuleCombination;
}

export interface WizardStepProps {
  draft: WizardDraft;
  onChange(fields: Partial<WizardDraft>): void;
}

export const emptyWizardDraft = (): WizardDraft => ({
  nombre: '',
  descripcion: '',
  fecha_inicio: todayLocalISODate(),
  fecha_fin: '',
  beneficio: {},
  regla_activacion: [],
  operadorRegla: 'AND',
});

/** Written when a template's panel shows, unless they are set already. */
export const STARTING_VALUES = new Map<string, BeneficioOferta>([
  ['DOCENA_13', { cada_unidades: 12, bonificacion_cantidad: 1 }],
  ['REMATAZO', { descuento_agresivo: 50 }],
]);

export function buildWizardPlan(
  id: string,
  template: EstrategiaComercial,
  { beneficio, clearedSku, ...fields }: WizardDraft,
): Oferta {
  // The order cards test a clearance's keys first: left in another plan, they would discount every order.
  const isClearance = template.id === 'REMATAZO';
  const { descuento_agresivo, ...withoutClearance } = beneficio;
  const benefit = isClearance ? beneficio : withoutClearance;
  return completeComboCandado({
    ...fields,
    id,
    tipo: 'DESCUENTO_PRODUCTO',
    activo: true,
    fecha_inicio: fields.fecha_inicio || todayLocalISODate(),
    condiciones: isClearance && clearedSku !== undefined ? { sku: clearedSku } : {},
    ...(Object.keys(benefit).length > 0 && { beneficio: benefit }),
    limite_uso: [],
    combinable: true,
    ofertasIncompatibles: [],
    estrategia_id: template.id,
    grupo: template.grupo,
    canal_ejecucion: template.canal_ejecucion,
    requiere_aprobacion: template.requiere_aprobacion,
  });
}
