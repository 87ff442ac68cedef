import type { Producto } from '@/core/records/producto';
import type { RetoAsignado } from '@/offers/goals/generalGoals';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { ReglaActivacion, RuleCombination } from '@/offers/record/activationRules';
import type { Oferta } from '@/offers/record/oferta';
import { readOfferBenefit } from '@/offers/record/offerBenefit';
import { type LimiteUso, readUsageLimits } from '@/offers/record/usageLimits';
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

/** Never takes `condiciones`, comments, strategy, guide or CRM sheet: a save leaves those as stored. */
export function formFromPlan(plan: Partial<Oferta>, today: string): PlanFormState {
  const { condiciones } = plan;
  return {
    id: plan.id,
    nombre: plan.nombre ?? '',
    tipo: plan.tipo ?? '',
    activo: Boolean(plan.activo),
    url_imagen: plan.url_imagen ?? '',
    descripcion: plan.descripcion ?? '',
    etiqueta: plan.etiqueta ?? '',
    fecha_inicio: plan.fecha_inicio || today,
    fecha_fin: plan.fecha_fin ?? '',
    combinable: plan.combinable ?? true,
    porcentajeDescuento: String(plan.porcentajeDescuento ?? ''),
    skuObsequio: plan.skuObsequio ?? '',
    skuCombo1: condiciones?.skus?.[0] ?? '',
    skuCombo2: condiciones?.skus?.[1] ?? '',
    precioFijoSKU: String(condiciones?.precioFijo ?? ''),
    precioCombo: '',
    regla_activacion: plan.regla_activacion ?? [],
    operadorRegla: plan.operadorRegla || 'AND',
    limite_uso: readUsageLimits(plan),
    ofertasIncompatibles: plan.ofertasIncompatibles ?? [],
    retosAsignados: plan.retosAsignados ?? [],
    beneficio: readOfferBenefit(plan),
    grupo: plan.grupo ?? '',
  };
}

export function emptyPlanForm(catalogo: readonly Producto[], today: string): PlanFormState {
  const skus = catalogo.slice(0, 2).map(({ sku }) => sku);
  return {
    ...formFromPlan({ tipo: 'DOCENA_13', activo: true, condiciones: { skus } }, today),
    precioFijoSKU: undefined,
  };
}
