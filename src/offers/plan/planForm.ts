import type { RetoAsignado } from '@/offers/goals/generalGoals';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { ReglaActivacion, RuleCombination } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import type { LimiteUso } from '@/offers/record/usageLimits';
import type { StrategyGroupId } from '@/offers/strategies/strategyTemplates';

/**
 * The plan form. It always carries the fields below; any other field of a plan is there once a control has set it,
 * and one that it lacks keeps its stored value on save.
 */
export interface PlanFormState extends Partial<Oferta> {
  /** Absent or empty for a new plan. */
  id?: string;
  nombre: string;
  tipo: string;
  activo: boolean;
  url_imagen: string;
  descripcion: string;
  etiqueta: string;
  fecha_inicio: string;
  fecha_fin: string;
  combinable: boolean;
  porcentajeDescuento: string;
  skuObsequio: string;
  skuCombo1: string;
  skuCombo2: string;
  precioCombo: string;
  regla_activacion: ReglaActivacion[];
  operadorRegla: RuleCombination;
  limite_uso: LimiteUso[];
  ofertasIncompatibles: string[];
  retosAsignados: RetoAsignado[];
  beneficio: BeneficioOferta;
  grupo: StrategyGroupId | '';
}

/** A control's change event, or a hand-made one: `name` is a field of the form. */
export interface PlanFieldChange {
  target: { name: string; value: unknown };
}
