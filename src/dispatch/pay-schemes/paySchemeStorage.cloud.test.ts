import { setLogLevel } from 'firebase/firestore';
import { expect, test } from 'vitest';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import { DEFAULT_START_POINT } from '@/dispatch/pay-schemes/paySchemeRecords';
import {
  getDeliveryTariffRules,
  getTravelTariffRules,
  saveDeliveryTariffRules,
  saveTravelTariffRules,
} from '@/dispatch/pay-schemes/paySchemeStorage';
import { defaultVehicleProfiles } from '@/dispatch/pay-schemes/vehicleProfiles';
import { fail, layOut, signInWith } from '../../../local-cloud/testing/testProject';

setLogLevel('silent');

const shared = {
  formulaPago: 'RECAUDO_KM' as const,
  reglas: singlePercentRule(2.5),
  reglasKm: singleKmRule(1500),
  puntoPartida: DEFAULT_START_POINT,
};
const urban = { ...shared, pagoBase: 20_000, bonoDispersion: 5000 };
const [moto, carro] = defaultVehicleProfiles();
const travel = {
  ...shared,
  vehicleType: 'MOTO' as const,
  vehicleEfficiencyKmPerGallon: 140,
  vehicleConfigs: { MOTO: moto, CARRO: carro },
  vehicleProfiles: [moto, carro],
  selectedVehicleProfileId: moto.id,
};

test('pay schemes: an unset one is empty, a failed read says so, and each save keeps what it should', async () => {
  await signInWith(['entregas:configurar_tarifas']);
  expect([await getDeliveryTariffRules(), await getTravelTariffRules()]).toEqual([[], []]);
  for (const get of [getDeliveryTariffRules, getTravelTariffRules]) {
    await fail({ call: 'read', how: 'refuse', status: 'PERMISSION_DENIED' });
    await expect(get()).rejects.toThrow();
  }

  const older = { reglas: { antiguo: true } };
  await layOut({
    'configuracion/esquemaTarifasEntrega': older,
    'configuracion/esquemaTarifasViajero': older,
  });
  await saveDeliveryTariffRules(urban);
  expect(await getDeliveryTariffRules()).toEqual(urban);
  await saveTravelTariffRules(travel);
  expect(await getTravelTariffRules()).toEqual({ ...travel, antiguo: true });
});
