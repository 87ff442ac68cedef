import { toFiniteNumber } from '@/core/formatting/numbers';
import type { DraftPurchaseOrderLine } from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import type { ProductClass } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { getSuggestedUnitPrice } from '../plan/suggestedUnitPrice';
import type { PlannedPurchase } from '../useRotationPlan';

const NO_COVERAGE_LIMIT = 999;

function classByBuyers(recentBuyers: number): ProductClass {
  if (recentBuyers >= 4) return 'ESTRELLA';
  if (recentBuyers >= 2) return 'GANCHO';
  return recentBuyers >= 1 ? 'JOYA' : 'HUESO';
}

/** In the form of inventory health's own lines; what tells of the commercial cycle stays 0. */
export function buildRotationDraftLine({
  product,
  plan,
  values,
}: PlannedPurchase): DraftPurchaseOrderLine {
  const precio = values.unitPrice || getSuggestedUnitPrice(product);
  const costo = values.unitCost || toFiniteNumber(product.costo);
  const stock = Math.max(0, toFiniteNumber(product.stock_disponible));
  const monthly = Math.max(0, plan.monthlyDemandUnits);
  const daily = plan.dailyDemandUnits;
  return {
    sku: product.sku,
    nombre: product.nombre,
    presentacion: product.presentacion ?? '',
    stock,
    precio,
    costo,
    tipo: classByBuyers(plan.recentBuyers),
    ventasMensualesPromedio: monthly,
    coberturaDias: daily > 0 ? stock / daily : NO_COVERAGE_LIMIT,
    margenPorcentaje: precio > 0 ? ((precio - costo) / precio) * 100 : 0,
    accionRecomendada: 'Comprar para proveedor',
    unidadesVendidasMesActual: 0,
    ventaRealMesActual: 0,
    proyeccionEsperada: monthly * precio,
    facturacionMensualPromedio: monthly * precio,
    diarioDineroNecesario: daily * precio,
    diarioUnidadesNecesarias: daily,
    velocidadRealUnidades: daily,
    cierreProyectadoUnidades: monthly,
    cumpleTendencia: true,
    aceleracionNecesaria: 0,
    dailyRateForCoverage: daily,
    daysSinceLastSale: 0,
    daysLostInCycle: 0,
    lostUnitsInCycle: 0,
    lostMoneyInCycle: 0,
    cantidadAPedir: values.quantity,
  };
}
