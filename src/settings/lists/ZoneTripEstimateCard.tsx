/*
 * Computes the trip estimate for a route name while rendering and shows distance, fuel, tolls and
 * total. It keeps no state, so new props give new figures at once, and it renders nothing if there
 * is no distance to show.
 */
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import type { VehicleType } from '@/dispatch/travel-cost/expenseCalculator';
import { estimateZoneTrip } from '@/settings/lists/zoneList';
import styles from './ZoneTripEstimateCard.module.css';

/**
 * Both optional props have defaults for undefined. For the tolls, leaving the prop out and passing
 * null come to the same; 0 is a real count and is passed on.
 */
export interface ZoneTripEstimateCardProps {
  /** One municipality or several. */
  routeName: string;
  /** A car when not given. */
  vehicleType?: VehicleType;
  /** Toll stations one way; null: counted by the estimator. */
  manualRoutePeajesIda?: number | null;
}

/** What a trip to the municipalities costs; nothing while the name holds none. */
export function ZoneTripEstimateCard({
  routeName,
  vehicleType = 'CARRO',
  manualRoutePeajesIda = null,
}: ZoneTripEstimateCardProps) {
  // The helper takes the tolls before the vehicle, unlike the order of the props here.
  const estimate = estimateZoneTrip(routeName, manualRoutePeajesIda, vehicleType);
  // Covers two cases in one test: a null estimate, and an estimate whose distance is 0.
  if (!estimate?.kmTotal) return null;
  return (
    <section className={styles.estimate}>
      <small>Presupuesto Operativo Estimado</small>
      <h3>{estimate.municipio}</h3>
      <dl className="facts">
        <div>
          <dt>Distancia Total (I/V + Local):</dt>
          <dd>{`${formatDecimal(estimate.kmTotal)} km`}</dd>
        </div>
        <div>
          <dt>Gasolina Est.:</dt>
          <dd>{formatCOP(estimate.gastoGasolinaCOP)}</dd>
        </div>
        <div>
          <dt>Peajes (Ida/Vuelta):</dt>
          <dd>
            {`${estimate.peajesRutaCount} peajes · ${formatCOP(estimate.costoPeajesTotalCOP)}`}
          </dd>
        </div>
        <div className="sum">
          <dt>COSTO TOTAL VIAJE:</dt>
          <dd>{formatCOP(estimate.costoTotalViajeCOP)}</dd>
        </div>
      </dl>
    </section>
  );
}
