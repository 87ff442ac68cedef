import { formatQuantity } from '../rotationFormats';
import type { RotationContext, RotationPlan } from './rotationRecords';

/** From the full figures, not from those shown with one decimal. */
export function assessRisk(
  context: RotationContext,
  hasOffers: boolean,
): Pick<RotationPlan, 'riskLevel' | 'warnings'> {
  const { quantity, dailyDemandUnits: daily, targetSellWindowDays: days } = context;
  const lift = context.requiredDemandLift ?? 0;
  const coverage = context.pressureMonths ?? 0;
  const buyers = context.directClients.length;
  const hasNoDemand = daily === 0;
  const earnsNothing = context.unitPrice <= context.unitCost;
  const warnings = [
    hasNoDemand && 'No hay demanda reciente suficiente para estimar salida con confianza.',
    earnsNothing &&
      'El precio de venta esta igual o por debajo del costo; la utilidad quedaria comprometida.',
    coverage > 2.5 &&
      'La compra cubriria mas de 2.5 meses de demanda; conviene negociar salida antes de cargar tanto inventario.',
    buyers === 0 &&
      'No aparecen compradores directos recientes de este SKU; la venta dependera de prospectos o de una activacion.',
    !hasOffers &&
      'No hay ofertas activas creadas que conecten directo con este SKU; puede tocar activar un plan nuevo.',
    context.targetWindowMode === 'MANUAL' &&
      lift > 1.15 &&
      `Para venderlo en ${days} dias necesitas ${formatQuantity(quantity / days)} uds/dia, por encima del ritmo historico de ${formatQuantity(daily)} uds/dia.`,
    lift > 1.6 &&
      'La meta comercial exige acelerar demasiado la salida; toca entrar con una estrategia agresiva o bajar cantidad.',
  ].filter((warning) => warning !== false);

  const isHigh = warnings.length >= 4 || hasNoDemand || earnsNothing || lift >= 1.6;
  const isMedium = coverage > 1.35 || buyers < 2 || lift > 1.15;
  return { warnings, riskLevel: isHigh ? 'ALTO' : isMedium ? 'MEDIO' : 'BAJO' };
}
