import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { ControlTowerValue } from '@/dispatch/control-tower/controlTowerContext';
import { measureTravelRoute } from '@/dispatch/new-dispatch/travelRoute';
import { activateProfile } from '@/dispatch/pay-schemes/activateProfile';
import { firstKmRate, firstPercentRate } from '@/dispatch/pay-schemes/payRules';
import type { TravelPaySettings } from '@/dispatch/pay-schemes/paySettings';
import type { RouteTravelEstimate } from '@/dispatch/pay-schemes/routeEstimate';
import { fetchOfficialFuelPrice } from '@/dispatch/travel-cost/officialFuelPrice';
import {
  fetchOfficialTollStations,
  fetchOfficialTollTariffs,
} from '@/dispatch/travel-cost/officialTolls';

/** A manifest doesn't name its vehicle, but holds the rates by which it is paid. */
function vehicleOf(manifest: ManifiestoEntrega, pay: TravelPaySettings): TravelPaySettings {
  const paidLike = pay.vehicleProfiles.filter(
    ({ reglas, reglasKm }) =>
      firstPercentRate(reglas) === manifest.porcentajeRecaudo &&
      firstKmRate(reglasKm) === manifest.valorKm,
  );
  const isSelected = paidLike.some(({ id }) => id === pay.selectedVehicleProfileId);
  const [profile] = paidLike;
  return profile && !isSelected ? activateProfile(pay, profile.id) : pay;
}

/** Measures a travelling run with these stops as a dispatch of today would. */
export async function measureRun(
  { ensurePayRead, findClient, fuel }: ControlTowerValue,
  manifest: ManifiestoEntrega,
  stops: readonly Pedido[],
): Promise<RouteTravelEstimate> {
  const [{ travelPay }, fuelPrice, { tariffsByStation }, tollStations] = await Promise.all([
    ensurePayRead(),
    fetchOfficialFuelPrice().then(
      ({ pricePerGallonCOP }) => pricePerGallonCOP,
      () => 0,
    ),
    fetchOfficialTollTariffs(),
    fetchOfficialTollStations(),
  ]);
  return measureTravelRoute({
    orders: stops,
    findClient,
    travelPay: {
      ...vehicleOf(manifest, travelPay),
      puntoPartida: manifest.puntoPartida ?? travelPay.puntoPartida,
    },
    fuelPrice: fuelPrice || fuel.pricePerGallonCOP,
    tollTariffs: tariffsByStation,
    tollStations,
  });
}
