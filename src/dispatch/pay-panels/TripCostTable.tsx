import { EmptyState } from '@/controls/EmptyState';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { formatCount } from '@/core/formatting/numberFormats';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { useAxisLock } from '@/dispatch/pay-panels/useAxisLock';
import {
  estimateTripByMunicipalities,
  type TripCostEstimate,
  type VehicleType,
} from '@/dispatch/travel-cost/expenseCalculator';
import { getMunicipalityCatalog } from '@/dispatch/travel-cost/municipalityCatalog';
import styles from './PayPanels.module.css';

interface TripCostTableProps {
  vehicle: VehicleType;
  kmPerGallon: number;
  /** Pesos per gallon; 0 while none is known. */
  fuelPrice: number;
  fuelLabel: string;
  isFuelLoading: boolean;
  /** Pesos by normalised station name. */
  tollTariffs: Record<string, number>;
  tollLabel: string;
  areTollsLoading: boolean;
}

const pesos = (amount: number) => `$${formatCount(amount)}`;

type TripInputs = Pick<TripCostTableProps, 'vehicle' | 'kmPerGallon' | 'fuelPrice' | 'tollTariffs'>;

/** There and back to each municipality that is some way off. */
function estimateTrips(
  { vehicle, kmPerGallon, fuelPrice, tollTariffs }: TripInputs,
  today: string,
): TripCostEstimate[] {
  const options = {
    calculationDate: today,
    fuelPriceHistory: [{ effectiveDate: today, pricePerGallonCOP: fuelPrice }],
    officialTollTariffs: tollTariffs,
    vehicleEfficiencyKmPerGallon: kmPerGallon,
  };
  return getMunicipalityCatalog().flatMap(({ municipio }) => {
    const trip = estimateTripByMunicipalities(municipio, vehicle, options);
    return trip && trip.kmTotal > 0 ? { ...trip, municipio } : [];
  });
}

/** What a trip to each municipality costs in fuel and tolls. */
export function TripCostTable(props: TripCostTableProps) {
  const { vehicle, kmPerGallon, fuelPrice, tollTariffs } = props;
  const trips = estimateTrips({ vehicle, kmPerGallon, fuelPrice, tollTariffs }, useWorkingDate());
  const axisLock = useAxisLock();
  const hasTolls = vehicle === 'CARRO';
  return (
    <section className={`card ${styles.costs}`}>
      <header>
        <DispatchIcon name="fuelPump" size={20} />
        <div>
          <h2>Referencia Costos</h2>
          <p>
            {props.isFuelLoading
              ? 'Consultando gasolina oficial...'
              : `${props.fuelLabel}: ${pesos(fuelPrice)} / gal`}
          </p>
          <p>{props.areTollsLoading ? 'Consultando peajes oficiales...' : props.tollLabel}</p>
        </div>
      </header>
      <div className={`fades-sideways ${styles.costRows}`} {...axisLock}>
        <table>
          <thead>
            <tr>
              <th scope="col">Municipio</th>
              <th scope="col">Km</th>
              {hasTolls ? (
                <>
                  <th scope="col">N° Peajes</th>
                  <th scope="col">Costo Peajes</th>
                </>
              ) : null}
              <th scope="col">Gasolina Ruta</th>
              <th scope="col">Total Ruta</th>
            </tr>
          </thead>
          <tbody>
            {trips.map((trip) => (
              <tr key={trip.municipio}>
                <th scope="row">{trip.municipio}</th>
                <td>{formatCount(trip.kmTotal)}</td>
                {hasTolls ? (
                  <>
                    <td>{trip.peajesRutaCount}</td>
                    <td>{pesos(trip.costoPeajesTotalCOP)}</td>
                  </>
                ) : null}
                <td>{pesos(trip.gastoGasolinaCOP)}</td>
                <td>{pesos(trip.costoTotalViajeCOP)}</td>
              </tr>
            ))}
          </tbody>
        </table>
        {trips.length ? null : <EmptyState list={null} message="No hay rutas disponibles" />}
      </div>
    </section>
  );
}
