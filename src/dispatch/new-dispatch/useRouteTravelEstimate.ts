import { useEffect, useRef, useState } from 'react';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import {
  buildRouteClients,
  estimateTravelRoute,
  measureTravelRoute,
  type TravelRouteInput,
} from '@/dispatch/new-dispatch/travelRoute';
import type { TravelPaySettings } from '@/dispatch/pay-schemes/paySettings';
import {
  EMPTY_ROUTE_ESTIMATE,
  type RouteTravelEstimate,
} from '@/dispatch/pay-schemes/routeEstimate';

export interface RouteTravelEstimateState {
  /** What is known by now; all 0 outside a travelling dispatch. */
  route: RouteTravelEstimate;
  isPending: boolean;
  /** The measured estimate of the orders selected now, under these settings: await it before a manifest is created. */
  whenSettled(travelPay: Promise<TravelPaySettings>): Promise<RouteTravelEstimate>;
}

interface Run {
  input: TravelRouteInput;
  result: Promise<RouteTravelEstimate>;
}

const startRun = (input: TravelRouteInput): Run => ({ input, result: measureTravelRoute(input) });

/** Keeps the cost of the trip in step with the selection and the pay settings. */
export function useRouteTravelEstimate(): RouteTravelEstimateState {
  const { view, selectedOrders, findClient, travelPay, fuel, tolls } = useControlTower();
  const { pricePerGallonCOP } = fuel;
  const { tariffsByStation, stations } = tolls;
  const isNeeded = view === 'DESPACHO_VIAJERO' && selectedOrders.length > 0;
  const [route, setRoute] = useState<RouteTravelEstimate>(EMPTY_ROUTE_ESTIMATE);
  const [isPending, setPending] = useState(false);
  const latestRun = useRef<Run | null>(null);

  useEffect(() => {
    if (!isNeeded) {
      latestRun.current = null;
      setRoute(EMPTY_ROUTE_ESTIMATE);
      setPending(false);
      return;
    }
    const input: TravelRouteInput = {
      orders: selectedOrders,
      findClient,
      travelPay,
      fuelPrice: pricePerGallonCOP,
      tollTariffs: tariffsByStation,
      tollStations: stations,
    };
    const run = startRun(input);
    latestRun.current = run;
    setPending(true);
    // Figures that are only about to change stay, so that they don't jump twice.
    const isMeasurable = buildRouteClients(selectedOrders, findClient).length > 0;
    setRoute((shown) => (isMeasurable && shown.kmTotal > 0 ? shown : estimateTravelRoute(input)));
    void run.result.then((measured) => {
      if (latestRun.current !== run) return;
      setRoute(measured);
      setPending(false);
    });
    return () => {
      // Whoever awaits the run still gets its result; the screen no longer does.
      if (latestRun.current === run) latestRun.current = null;
    };
  }, [
    isNeeded,
    selectedOrders,
    findClient,
    travelPay,
    pricePerGallonCOP,
    tariffsByStation,
    stations,
  ]);

  const whenSettled = async (pay: Promise<TravelPaySettings>) => {
    // Whoever looks at another view meanwhile ends the run, but not the dispatch.
    const run = latestRun.current;
    const travelPay = await pay;
    if (!run) return EMPTY_ROUTE_ESTIMATE;
    return run.input.travelPay === travelPay
      ? run.result
      : measureTravelRoute({ ...run.input, travelPay });
  };
  return { route, isPending, whenSettled };
}
