import type { TravelPaySettings } from '@/dispatch/pay-schemes/paySettings';
import { pickActiveProfile } from '@/dispatch/pay-schemes/vehicleProfiles';

/** The settings with the rates and the vehicle of the profile that has the id. */
export function activateProfile(settings: TravelPaySettings, profileId: string): TravelPaySettings {
  const profile = pickActiveProfile(settings.vehicleProfiles, profileId);
  if (!profile) return settings;
  return {
    ...settings,
    selectedVehicleProfileId: profile.id,
    reglas: profile.reglas,
    reglasKm: profile.reglasKm,
    vehicleType: profile.baseType,
    vehicleEfficiencyKmPerGallon: profile.vehicleEfficiencyKmPerGallon,
  };
}
