/*
 * Builds the list of strategies for the plans screen. Each commercial template is joined with the
 * definition of its family, which supplies the descriptions, and a few families get another name
 * and icon. One strategy that has no template is added at the end. The list is built once, when
 * the module loads, and the templates themselves stay unchanged because each entry is a new
 * object.
 */
import { strategyDefinitions } from '@/offers/strategies/strategyDefinitions';
import { getStrategyFamily } from '@/offers/strategies/strategyFamily';
import {
  commercialStrategyTemplates,
  type EstrategiaComercial,
  type ExecutionChannel,
} from '@/offers/strategies/strategyTemplates';

/** A strategy as the plans screen offers it: a template with its definition, or the screen's own "EXHIBICION". */
export interface PlanStrategy extends Omit<EstrategiaComercial, 'canal_ejecucion'> {
  /**
   * Optional, as the added "EXHIBICION" has no channel. `Omit` makes that possible: an interface
   * can't loosen a required field that it inherits.
   */
  canal_ejecucion?: ExecutionChannel;
  definicion_tecnica?: string;
  /**
   * Filled from the definition's `logic`; missing if the family has no definition.
   */
  objetivo?: string;
}

/** Families that the screen shows under another name and icon than the wizard. */
const RENAMED: Partial<Record<string, Pick<PlanStrategy, 'nombre' | 'icon'>>> = {
  KIT: { nombre: 'KIT ESTACIONAL', icon: 'gift' },
  SEMILLA: { nombre: 'MICRO EXHIBIDOR', icon: 'grid' },
};

/**
 * Later spreads win, so the order matters: the template first, then the family's new name and
 * icon, then the definition's texts. A KIT template ends up as "KIT ESTACIONAL" with the gift icon
 * and the definition's `shortDef` as its description.
 */
function withDefinition(template: EstrategiaComercial): PlanStrategy {
  const family = getStrategyFamily(template.id);
  // May be undefined. Spreading that adds nothing, so the template then keeps its own
  // `descripcion`.
  const definition = strategyDefinitions[family];
  return {
    ...template,
    ...RENAMED[family],
    ...(definition && {
      descripcion: definition.shortDef,
      definicion_tecnica: definition.longDef,
      objetivo: definition.logic,
    }),
  };
}

/** In display order. */
export const planStrategies: readonly PlanStrategy[] = [
  ...commercialStrategyTemplates.map(withDefinition),
  {
    id: 'EXHIBICION',
    nombre: 'EXHIBICION TEMATICA',
    descripcion: 'Impacto Visual Masivo',
    grupo: 'VISIBILIDAD',
    icon: 'layout',
    color: '#fdf4ff',
    textColor: '#86198f',
    requiere_aprobacion: false,
    definicion_tecnica:
      'Grandes exhibiciones montadas alrededor de un tema en distribuidores, supermercados y autoservicios, para que la marca domine el local.',
    objetivo:
      'Sugerirla a clientes con mucho espacio y tráfico, cuando el pedido alcance para montar una exhibición de piso.',
  },
];
