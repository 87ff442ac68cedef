import { toFiniteNumber } from '@/core/formatting/numbers';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import {
  DEFAULT_START_POINT,
  type PerfilVehiculo,
  type ReglaTarifa,
  type ReglaTarifaKm,
  type TravelTariffConfiguration,
  type UrbanTariffConfiguration,
} from '@/dispatch/pay-schemes/paySchemeRecords';
import {
  buildVehicleConfig,
  buildVehicleProfile,
  collapseToBaseProfiles,
  defaultVehicleProfiles,
  filledList,
  pickSavedProfile,
  VEHICLE_TYPE_NAMES,
} from '@/dispatch/pay-schemes/vehicleProfiles';
import type { VehicleType } from '@/dispatch/travel-cost/expenseCalculator';

/** Pay of urban runs as the control tower works with it. */
export interface UrbanPaySettings {
  reglas: ReglaTarifa[];
  reglasKm: ReglaTarifaKm[];
  /** Pesos, like the bonus. */
  pagoBase: number;
  bonoDispersion: number;
  puntoPartida: PuntoPartida;
}

/** Pay of travelling runs; the last four fields are those of the active profile. */
export interface TravelPaySettings {
  vehicleProfiles: PerfilVehiculo[];
  selectedVehicleProfileId: string;
  puntoPartida: PuntoPartida;
  reglas: ReglaTarifa[];
  reglasKm: ReglaTarifaKm[];
  vehicleType: VehicleType;
  vehicleEfficiencyKmPerGallon: number;
}

/** A configuration record; the bare rule lists of older documents count for nothing. */
const configurationOf = <T>(stored: unknown): Partial<T> =>
  stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as Partial<T>) : {};

const readStartPoint = (stored: Partial<PuntoPartida> | null | undefined): PuntoPartida => {
  const { lat, lng, nombre } = stored ?? {};
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) return { ...DEFAULT_START_POINT };
  return { lat: Number(lat), lng: Number(lng), nombre: String(nombre ?? '') };
};

// Both take what the storage functions answer, of any age; [] gives the settings of an unset scheme.

export function readUrbanPaySettings(stored: unknown): UrbanPaySettings {
  const { formulaPago, reglas, reglasKm, pagoBase, bonoDispersion, puntoPartida } =
    configurationOf<UrbanTariffConfiguration>(stored);
  const areRulesCurrent = formulaPago === undefined || formulaPago === 'RECAUDO_KM';
  return {
    reglas: (areRulesCurrent && filledList(reglas)) || singlePercentRule(0),
    reglasKm: (areRulesCurrent && filledList(reglasKm)) || singleKmRule(0),
    pagoBase: Math.max(0, toFiniteNumber(pagoBase)),
    bonoDispersion: Math.max(0, toFiniteNumber(bonoDispersion)),
    puntoPartida: readStartPoint(puntoPartida),
  };
}

/** A document from before there were profiles: the pay of its one vehicle becomes that vehicle's profile. */
function readSingleVehicle(
  stored: Partial<TravelTariffConfiguration>,
): [active: PerfilVehiculo, all: PerfilVehiculo[]] {
  const type: VehicleType = stored.vehicleType === 'CARRO' ? 'CARRO' : 'MOTO';
  const config = buildVehicleConfig(type, {
    // Here, unlike in the urban scheme, rules without a formula are the oldest ones, which paid otherwise.
    ...(stored.formulaPago === 'RECAUDO_KM' && {
      reglas: stored.reglas,
      reglasKm: stored.reglasKm,
    }),
    vehicleEfficiencyKmPerGallon: stored.vehicleEfficiencyKmPerGallon,
  });
  const id = type === 'CARRO' ? 'carro-default' : 'moto-default';
  const active = buildVehicleProfile(id, VEHICLE_TYPE_NAMES[type], type, config);
  return [
    active,
    defaultVehicleProfiles().map((profile) => (profile.id === id ? active : profile)),
  ];
}

export function readTravelPaySettings(stored: unknown): TravelPaySettings {
  const configuration = configurationOf<TravelTariffConfiguration>(stored);
  const { vehicleProfiles, vehicleConfigs, selectedVehicleProfileId = '' } = configuration;
  const hasProfiles =
    filledList(vehicleProfiles) !== undefined || Object.keys(vehicleConfigs ?? {}).length > 0;

  let [active, profiles] = readSingleVehicle(configuration);
  if (hasProfiles) {
    profiles = collapseToBaseProfiles(vehicleProfiles, vehicleConfigs ?? {});
    active = pickSavedProfile(profiles, selectedVehicleProfileId) ?? active;
  }
  return {
    vehicleProfiles: profiles,
    selectedVehicleProfileId: active.id,
    puntoPartida: readStartPoint(configuration.puntoPartida),
    reglas: active.reglas,
    reglasKm: active.reglasKm,
    vehicleType: active.baseType,
    vehicleEfficiencyKmPerGallon: active.vehicleEfficiencyKmPerGallon,
  };
}
