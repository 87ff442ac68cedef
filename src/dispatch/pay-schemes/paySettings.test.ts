import { expect, test } from 'vitest';
import { firstKmRate, firstPercentRate, manifestPayTotal } from '@/dispatch/pay-schemes/payRules';
import { DEFAULT_START_POINT } from '@/dispatch/pay-schemes/paySchemeRecords';
import { readTravelPaySettings, readUrbanPaySettings } from '@/dispatch/pay-schemes/paySettings';

const rules = { reglas: [{ tarifa: 2.5 }, { tarifa: 9 }], reglasKm: [{ tarifaKm: 1500 }] };
const point = { lat: 3, lng: -75, nombre: 'Bodega' };

test.each([
  ['none', [], 0, 0, 0],
  ['a bare list of rules', [{ tarifa: 3 }], 0, 0, 0],
  ['no formula', { ...rules, pagoBase: 20_000 }, 2.5, 1500, 20_000],
  ['another formula', { ...rules, formulaPago: 'KM', pagoBase: 20_000 }, 0, 0, 20_000],
  ['rates below 0', { reglas: [{ tarifa: -1 }], reglasKm: [], pagoBase: -5 }, 0, 0, 0],
])('urban pay from a document with %s', (_, stored, percent, perPoint, base) => {
  const settings = readUrbanPaySettings(stored);
  expect(firstPercentRate(settings.reglas)).toBe(percent);
  expect(firstKmRate(settings.reglasKm)).toBe(perPoint);
  expect(settings).toMatchObject({ pagoBase: base, puntoPartida: DEFAULT_START_POINT });
});

test('a start point counts with its coordinates only', () => {
  expect(readUrbanPaySettings({ puntoPartida: point }).puntoPartida).toEqual(point);
  const unusable = { puntoPartida: { ...point, lat: '3' } };
  expect(readTravelPaySettings(unusable).puntoPartida).toEqual(DEFAULT_START_POINT);
});

const moto = { id: 'moto-default', enabled: true, vehicleEfficiencyKmPerGallon: 140 };
const carro = { id: 'carro-default', enabled: true, vehicleEfficiencyKmPerGallon: 40 };

test.each([
  ['none', [], moto, carro, 'moto-default', 0],
  [
    'one vehicle and no formula',
    { ...rules, vehicleType: 'CARRO', vehicleEfficiencyKmPerGallon: '35' },
    moto,
    { ...carro, vehicleEfficiencyKmPerGallon: 35, reglas: [{ tarifa: 0 }] },
    'carro-default',
    0,
  ],
  [
    'one vehicle and the present formula',
    { ...rules, vehicleType: 'CARRO', formulaPago: 'RECAUDO_KM' },
    moto,
    { ...carro, reglas: rules.reglas },
    'carro-default',
    1500,
  ],
  [
    'pay by kind of vehicle',
    { vehicleConfigs: { CARRO: { ...rules, vehicleEfficiencyKmPerGallon: 0.5 } } },
    moto,
    { ...carro, vehicleEfficiencyKmPerGallon: 1, reglasKm: rules.reglasKm },
    'moto-default',
    0,
  ],
  [
    'more profiles than kinds, the chosen one disabled',
    {
      vehicleProfiles: [
        { nombre: 'Camioneta', baseType: 'CARRO', enabled: false, ...rules },
        { nombre: 'Otro', baseType: 'CARRO' },
        { nombre: '  ', baseType: 'MOTO' },
      ],
      vehicleConfigs: { MOTO: { reglasKm: [{ tarifaKm: 200 }] } },
      selectedVehicleProfileId: 'carro-default',
    },
    { ...moto, nombre: 'Moto' },
    { ...carro, nombre: 'Camioneta', enabled: false, reglas: rules.reglas },
    'moto-default',
    200,
  ],
])('travelling pay from a document with %s', (_, stored, first, second, active, perKm) => {
  const settings = readTravelPaySettings(stored);
  expect(settings.vehicleProfiles).toMatchObject([first, second]);
  expect(settings.selectedVehicleProfileId).toBe(active);
  expect(firstKmRate(settings.reglasKm)).toBe(perKm);
});

test('the pay of a manifest: its parts, or the whole of an older one', () => {
  const parts = { pagoBase: 0, tarifaCantidad: 0, tarifaKm: 0, tarifaBase: 900 };
  expect(manifestPayTotal(parts)).toBe(900);
  expect(manifestPayTotal({ ...parts, tarifaCantidad: 100 })).toBe(100);
});
