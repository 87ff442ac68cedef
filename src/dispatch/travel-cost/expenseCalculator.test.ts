/*
 * Checks the trip calculator along its ways of placing a trip: by municipality names, by positions
 * on the map and by a measured route, with the fall back from the map to the catalogue. The
 * expected sums rest on the catalogue's distances and tolls, the fallback tariffs and the default
 * fuel price, so a change to those data shows up here as well as a change to the rules.
 */
import { expect, test } from 'vitest';
import {
  estimateTripByMunicipalities,
  estimateTripFromStops,
  type TripCostEstimate,
  type TripCostOptions,
  type TripStop,
  type VehicleType,
} from '@/dispatch/travel-cost/expenseCalculator';
import type { TollStation } from '@/dispatch/travel-cost/officialTolls';

const GUALANDAY = 15_300;
const CHICORAL = 16_600;
/**
 * Equals the default fuel price, which applies wherever a case gives no price history.
 */
const GALLON = 16_311;

type Case = [
  names: string,
  vehicle: VehicleType,
  options: TripCostOptions,
  expected: Partial<TripCostEstimate>,
];

// Girardot lies 75 km out, so 2 * 75 + 10 local km make 160: 4 gallons at 40 km each, or 2 for a
// motorcycle at 140. Honda and Girardot share no station, so following the roads would pay 8 tolls
// where the counts give 4, and the differences in cost are used instead. Ataco has no station
// tariff and pays the flat 14,500 each way, unless an override, even one of 0, replaces it. A
// tariff of 0 is ignored in favour of the fallback.
test.each<Case>([
  [
    'GIRARDOT',
    'CARRO',
    {},
    {
      kmTotal: 160,
      gastoGasolinaCOP: 4 * GALLON,
      costoPeajesTotalCOP: 2 * (GUALANDAY + CHICORAL),
      costoPeajesIdaCOP: GUALANDAY + CHICORAL,
      peajesRutaCount: 4,
      costoTotalViajeCOP: 4 * GALLON + 2 * (GUALANDAY + CHICORAL),
      calculationMode: 'MASTER_SIMPLE',
    },
  ],
  [
    'GIRARDOT',
    'MOTO',
    {},
    { gastoGasolinaCOP: 2 * GALLON, costoPeajesTotalCOP: 0, peajesRutaCount: 0 },
  ],
  [
    'Girardot/Melgar',
    'CARRO',
    {},
    {
      municipio: 'GIRARDOT - MELGAR',
      kmTotal: 204,
      gastoGasolinaCOP: 97_866,
      costoPeajesTotalCOP: 63_800,
      calculationMode: 'MASTER_COMPOSITE',
    },
  ],
  ['IBAGUE', 'CARRO', {}, { kmTotal: 10, gastoGasolinaCOP: GALLON, costoPeajesTotalCOP: 0 }],
  [
    'Espinal',
    'CARRO',
    {},
    { municipio: 'EL ESPINAL', kmTotal: 170, costoPeajesTotalCOP: 2 * GUALANDAY },
  ],
  [
    // Two roads: the tolls of the tour are more than the distances tell, so its price doesn't count.
    'Honda+Girardot',
    'CARRO',
    {},
    {
      costoPeajesTotalCOP: 33_000 + 1100 + 31_900,
      costoPeajesIdaCOP: 33_000,
      peajesRutaCount: 4,
      tollStationsApplied: ['ALVARADO', 'ARMERO', 'GUALANDAY', 'CHICORAL'],
    },
  ],
  ['ATACO', 'CARRO', {}, { costoPeajesTotalCOP: 29_000, peajesRutaCount: 2 }],
  [
    'ATACO',
    'CARRO',
    { tollOverrides: [{ municipio: 'Ataco, Tolima', peajesIdaCOP: 0 }] },
    { costoPeajesTotalCOP: 0, peajesRutaCount: 2 },
  ],
  [
    'GIRARDOT',
    'CARRO',
    { manualRoutePeajesIda: 3 },
    { costoPeajesTotalCOP: 87_000, costoPeajesIdaCOP: 43_500, peajesRutaCount: 6 },
  ],
  [
    'GIRARDOT',
    'CARRO',
    { officialTollTariffs: { Gualánday: 20_000, CHICORAL: 0 }, vehicleEfficiencyKmPerGallon: 159 },
    { costoPeajesIdaCOP: 20_000 + CHICORAL, gastoGasolinaCOP: 2 * GALLON },
  ],
  [
    'GIRARDOT',
    'CARRO',
    {
      calculationDate: '2026-03-10',
      fuelPriceHistory: [
        { effectiveDate: '2026-03-11', pricePerGallonCOP: 20_000 },
        { effectiveDate: new Date('2026-03-10T23:00:00Z'), pricePerGallonCOP: 17_000 },
        { effectiveDate: '2026-01-01', pricePerGallonCOP: 15_000 },
      ],
    },
    { precioGasolinaGalonCOP: 17_000 },
  ],
])('%s with %s and %o', (names, vehicle, options, expected) => {
  // Compares only the fields that a case lists, so each row can stay with the rule it is about.
  expect(estimateTripByMunicipalities(names, vehicle, options)).toMatchObject(expected);
});

// All on one meridian, where a degree is 111.195 km.
const ORIGIN = { originLat: 4, originLng: -75 };
/**
 * The part in brackets is dropped when names are compared, so this is GIRARDOT in the catalogue.
 */
const girardot: TripStop = { municipio: 'Girardot (Centro)', lat: 5, lng: -75 };
const espinal: TripStop = { municipio: 'El Espinal', lat: 4.5, lng: -75 };
const station = (normalizedName: string, lat: number, lng: number): TollStation => ({
  name: normalizedName,
  normalizedName,
  lat,
  lng,
});

// The tour is 55.6 km to El Espinal, 55.6 on to Girardot, 0 to the repeated stop and 111.2 back,
// 222.4 in all. The two stations beside the road lie about 1.198 and 1.208 km from it, and only
// the nearer one counts, which pins the reach of the search between them. The third is on the road
// but has no tariff, so it isn't paid.
test('on the map the nearest stop comes first, and the stations on the way are paid there and back', () => {
  const stations = [
    station('GUALANDAY', 4.25, -75.0108),
    station('CHICORAL', 4.75, -75.0109),
    station('SIN TARIFA', 4.5, -75),
  ];
  const options = { ...ORIGIN, officialTollStations: stations };
  const trip = estimateTripFromStops([girardot, espinal, girardot], 'CARRO', options);
  expect(trip).toMatchObject({
    municipio: 'EL ESPINAL - GIRARDOT',
    kmTotal: 222.4,
    costoPeajesTotalCOP: 2 * GUALANDAY,
    peajesRutaCount: 2,
    tollStationsApplied: ['GUALANDAY'],
    calculationMode: 'GPS_COMPOSITE',
  });
  expect(estimateTripFromStops([girardot], 'MOTO', options)?.costoPeajesTotalCOP).toBe(0);
});

// The sequence replaces the name of the stop. The repeated neighbour and the unknown name drop
// out, while the later return to Girardot stays. No local kilometres are added to a measured
// distance, and 187.26 / 40 rounds up to 5 gallons.
test('a measured route gives the kilometres and the order of the municipalities', () => {
  const options = {
    precomputedKmTotal: 187.26,
    municipalitySequence: ['Girardot', 'GIRARDOT', 'Melgar', 'Nunca', 'Girardot'],
  };
  expect(estimateTripFromStops([{ municipio: 'Neiva' }], 'CARRO', options)).toMatchObject({
    municipio: 'GIRARDOT - MELGAR - GIRARDOT',
    kmTotal: 187.3,
    gastoGasolinaCOP: 5 * GALLON,
    calculationMode: 'GPS_COMPOSITE',
  });
});

// Both ways need 6 gallons: 2 * 111.195 km on the map and 210 km measured, each divided by 40 and
// rounded up.
test('a trip to a municipality beyond the catalogue costs its kilometres', () => {
  const armenia: TripStop = { municipio: 'Armenia, Quindío', lat: 5, lng: -75 };
  const trip = { municipio: 'ARMENIA', gastoGasolinaCOP: 6 * GALLON, costoPeajesTotalCOP: 0 };
  expect(estimateTripFromStops([armenia], 'CARRO', ORIGIN)).toMatchObject(trip);
  const options = { precomputedKmTotal: 210 };
  expect(estimateTripFromStops([{ municipio: 'Armenia' }], 'CARRO', options)).toMatchObject(trip);
});

// One stop without a position is enough to leave the map, even with an origin given. The empty and
// the unknown name are dropped, and Girardot at 75 km goes before Melgar at 92 although it is
// listed later.
test('without all positions the municipalities count, from the nearest outwards', () => {
  const stops = [{ municipio: 'Melgar' }, girardot, { municipio: '' }, { municipio: 'Nunca' }];
  expect(estimateTripFromStops(stops, 'CARRO', ORIGIN)).toMatchObject({
    municipio: 'GIRARDOT - MELGAR',
    kmTotal: 204,
    calculationMode: 'MASTER_COMPOSITE',
  });
  expect(estimateTripFromStops([{ municipio: 'Nunca' }])).toBeUndefined();
  expect(estimateTripByMunicipalities('Nunca - Jamás')).toBeUndefined();
});
