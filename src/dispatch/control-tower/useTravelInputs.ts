/*
 * Fetches the fuel price, toll tariffs and toll stations whenever the view changes to one that
 * works with them. The three requests run side by side and merge their answers into two states,
 * one for fuel and one for tolls. Values from an earlier visit, or the defaults, stay usable while
 * new ones load.
 */
import { useEffect, useState } from 'react';
import type {
  ControlTowerValue,
  ControlTowerView,
} from '@/dispatch/control-tower/controlTowerContext';
import { isTravelView } from '@/dispatch/control-tower/dispatchableOrders';
import { DEFAULT_FUEL_PRICE } from '@/dispatch/travel-cost/expenseCalculator';
import { fetchOfficialFuelPrice } from '@/dispatch/travel-cost/officialFuelPrice';
import {
  fetchOfficialTollStations,
  fetchOfficialTollTariffs,
} from '@/dispatch/travel-cost/officialTolls';

type TravelInputs = Pick<ControlTowerValue, 'fuel' | 'tolls'>;

const BEFORE_ANY_READ: TravelInputs = {
  fuel: {
    pricePerGallonCOP: DEFAULT_FUEL_PRICE,
    label: 'Gasolina oficial SICOM',
    isLoading: false,
  },
  tolls: { tariffsByStation: {}, label: 'Peajes oficiales ANI', stations: [], isLoading: false },
};

/** Fuel price and tolls, read on entering a view that works with them. */
export function useTravelInputs(view: ControlTowerView): TravelInputs {
  const [fuel, setFuel] = useState(BEFORE_ANY_READ.fuel);
  const [tolls, setTolls] = useState(BEFORE_ANY_READ.tolls);

  useEffect(() => {
    if (!isTravelView(view)) return;
    let hasLeft = false;
    // Wraps a callback so that an answer arriving after the view has changed is dropped and can't
    // overwrite what a later run has set.
    const unlessLeft =
      <T>(apply: (answer: T) => void) =>
      (answer: T) => {
        if (!hasLeft) apply(answer);
      };
    setFuel((present) => ({ ...present, isLoading: true }));
    setTolls((present) => ({ ...present, isLoading: true }));

    fetchOfficialFuelPrice().then(
      unlessLeft(({ pricePerGallonCOP, sourceLabel }) => {
        // A price of zero or less is ignored and the held price stays, though the label still
        // changes to the new source.
        setFuel((present) => ({
          pricePerGallonCOP: pricePerGallonCOP > 0 ? pricePerGallonCOP : present.pricePerGallonCOP,
          label: sourceLabel,
          isLoading: false,
        }));
      }),
      unlessLeft(() => {
        // On failure the held price stays in use, and the label marks it as a fallback.
        const label = 'Gasolina oficial SICOM (respaldo)';
        setFuel((present) => ({ ...present, label, isLoading: false }));
      }),
    );
    void fetchOfficialTollTariffs().then(
      unlessLeft(({ tariffsByStation, sourceLabel, effectiveDate }) => {
        const label = `${sourceLabel} · tarifa cat. I · vigencia ${effectiveDate}`;
        setTolls((present) => ({ ...present, tariffsByStation, label }));
      }),
    );
    void fetchOfficialTollStations().then(
      unlessLeft((stations) => {
        setTolls((present) => ({ ...present, stations, isLoading: false }));
      }),
    );
    return () => {
      // Late answers are dropped from here on, so the loading flags have to be cleared here or
      // they would stay on.
      hasLeft = true;
      setFuel((present) => ({ ...present, isLoading: false }));
      setTolls((present) => ({ ...present, isLoading: false }));
    };
  }, [view]);

  return { fuel, tolls };
}
