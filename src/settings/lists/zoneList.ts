import type { MaestroItem } from '@/core/records/maestroItem';
import {
  estimateTripByMunicipalities,
  type TripCostEstimate,
  type VehicleType,
} from '@/dispatch/travel-cost/expenseCalculator';

export interface ZoneChange {
  nombre: string;
  /** Toll stations one way; null: counted by the estimator. */
  manualTolls: number | null;
}

export interface EstimatedZone {
  item: MaestroItem;
  /** Null when the name holds no known municipality: the zone then keeps its earlier costs. */
  estimate: TripCostEstimate | null;
}

/** Null for a field that is empty or no number. */
export function readManualTolls(text: string): number | null {
  const count = Number(text);
  return text.trim() && Number.isFinite(count) ? Math.max(0, count) : null;
}

/** Trip to the municipalities that the zone's name holds. */
export function estimateZoneTrip(
  name: string,
  manualTolls?: number | null,
  vehicle: VehicleType = 'CARRO',
): TripCostEstimate | null {
  const options = manualTolls == null ? {} : { manualRoutePeajesIda: manualTolls };
  return estimateTripByMunicipalities(name, vehicle, options) ?? null;
}

/** The zone with its new name, toll count and trip costs. */
export function applyZoneEstimate(
  item: MaestroItem,
  { nombre, manualTolls }: ZoneChange,
  isNew: boolean,
): EstimatedZone {
  const estimate = estimateZoneTrip(nombre, manualTolls);
  const changed: MaestroItem = { ...item, nombre };
  delete changed.peajesIda;
  // A new zone that leads nowhere known has nothing to count tolls for.
  if (manualTolls !== null && (estimate || !isNew)) changed.peajesIda = manualTolls;
  if (estimate) {
    changed.kmTotal = estimate.kmTotal;
    changed.gastoGasolinaCOP = estimate.gastoGasolinaCOP;
    changed.costoPeajesTotalCOP = estimate.costoPeajesTotalCOP;
    changed.costoTotalViajeCOP = estimate.costoTotalViajeCOP;
  }
  return { item: changed, estimate };
}
