import { toFiniteNumber } from '@/core/formatting/numbers';
import { singleKmRule, singlePercentRule } from '@/dispatch/pay-schemes/payRules';
import type { ConfigVehiculo, PerfilVehiculo } from '@/dispatch/pay-schemes/paySchemeRecords';
import { DEFAULT_KM_PER_GALLON, type VehicleType } from '@/dispatch/travel-cost/expenseCalculator';

/** Pay by kind of vehicle, as documents held it before there were profiles. */
export type StoredVehicleConfigs = Partial<Record<VehicleType, Partial<ConfigVehiculo>>>;

export const VEHICLE_TYPE_NAMES: Readonly<Record<VehicleType, string>> = {
  MOTO: 'Moto',
  CARRO: 'Carro',
};

/** The list when it holds something: stored lists may be missing or of another kind. */
export const filledList = <T>(list: readonly T[] | undefined): T[] | undefined =>
  Array.isArray(list) && list.length ? list : undefined;

export function buildVehicleConfig(
  baseType: VehicleType,
  stored: Partial<ConfigVehiculo> = {},
): ConfigVehiculo {
  const efficiency = toFiniteNumber(stored.vehicleEfficiencyKmPerGallon);
  return {
    reglas: filledList(stored.reglas) ?? singlePercentRule(0),
    reglasKm: filledList(stored.reglasKm) ?? singleKmRule(0),
    vehicleEfficiencyKmPerGallon: Math.max(1, efficiency || DEFAULT_KM_PER_GALLON[baseType]),
  };
}

export function buildVehicleProfile(
  id: PerfilVehiculo['id'],
  fallbackName: string,
  baseType: VehicleType,
  stored: Partial<PerfilVehiculo> = {},
): PerfilVehiculo {
  return {
    id,
    nombre: String(stored.nombre || fallbackName || VEHICLE_TYPE_NAMES[baseType]).trim(),
    baseType,
    enabled: stored.enabled !== false,
    ...buildVehicleConfig(baseType, stored),
  };
}

const buildMoto = (stored?: Partial<PerfilVehiculo>) =>
  buildVehicleProfile('moto-default', VEHICLE_TYPE_NAMES.MOTO, 'MOTO', stored);
const buildCarro = (stored?: Partial<PerfilVehiculo>) =>
  buildVehicleProfile('carro-default', VEHICLE_TYPE_NAMES.CARRO, 'CARRO', stored);

/** Motorcycle first, then car. */
export function defaultVehicleProfiles(
  configs: StoredVehicleConfigs = {},
): [PerfilVehiculo, PerfilVehiculo] {
  return [buildMoto(configs.MOTO), buildCarro(configs.CARRO)];
}

function normalizeVehicleProfiles(
  stored: unknown,
  configs?: StoredVehicleConfigs,
): PerfilVehiculo[] {
  const entries: readonly (Partial<PerfilVehiculo> | null)[] = Array.isArray(stored) ? stored : [];
  const profiles = entries
    .map((entry) => (entry?.baseType === 'CARRO' ? buildCarro(entry) : buildMoto(entry ?? {})))
    .filter(({ nombre }) => nombre);
  return profiles.length ? profiles : defaultVehicleProfiles(configs);
}

/** One profile a kind of vehicle, motorcycle first. */
export function collapseToBaseProfiles(
  stored: unknown,
  configs: StoredVehicleConfigs = {},
): [PerfilVehiculo, PerfilVehiculo] {
  const profiles = normalizeVehicleProfiles(stored, configs);
  const firstOf = (type: VehicleType) => profiles.find(({ baseType }) => baseType === type);
  return [
    buildMoto(firstOf('MOTO') ?? configs.MOTO),
    buildCarro(firstOf('CARRO') ?? configs.CARRO),
  ];
}

const firstOffered = (profiles: readonly PerfilVehiculo[]) =>
  profiles.find(({ enabled }) => enabled) ?? profiles[0];

/** The profile with the id, enabled or not, else the first enabled one, else the first. */
export function pickActiveProfile(
  profiles: readonly PerfilVehiculo[],
  id: string,
): PerfilVehiculo | undefined {
  return profiles.find((profile) => profile.id === id) ?? firstOffered(profiles);
}

/** The profile with the id when it is enabled, else the first enabled one, else the first. */
export function pickSavedProfile(
  profiles: readonly PerfilVehiculo[],
  id: string,
): PerfilVehiculo | undefined {
  return profiles.find((profile) => profile.id === id && profile.enabled) ?? firstOffered(profiles);
}
