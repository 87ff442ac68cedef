import { alertAndLog, useAction } from '@/controls/useAction';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import { activateProfile } from '@/dispatch/control-tower/activateProfile';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import type { TravelPayPanelProps } from '@/dispatch/pay-panels/TravelPayPanel';
import type { UrbanPayPanelProps } from '@/dispatch/pay-panels/UrbanPayPanel';
import type { PerfilVehiculo } from '@/dispatch/pay-schemes/paySchemeRecords';
import {
  saveDeliveryTariffRules,
  saveTravelTariffRules,
} from '@/dispatch/pay-schemes/paySchemeStorage';
import type { TravelPaySettings, UrbanPaySettings } from '@/dispatch/pay-schemes/paySettings';
import { buildVehicleConfig, pickSavedProfile } from '@/dispatch/pay-schemes/vehicleProfiles';

export interface PaySchemeSaves {
  isSaving: boolean;
  saveUrbanPay: UrbanPayPanelProps['onSave'];
  applyTravelPay: TravelPayPanelProps['onApply'];
}

async function storeTravelPay(
  vehicleProfiles: PerfilVehiculo[],
  activeProfileId: string,
  puntoPartida: PuntoPartida,
): Promise<PerfilVehiculo> {
  const saved = pickSavedProfile(vehicleProfiles, activeProfileId);
  if (!saved) throw new Error('No hay perfiles de vehículo disponibles');
  await saveTravelTariffRules({
    formulaPago: 'RECAUDO_KM',
    reglas: saved.reglas,
    reglasKm: saved.reglasKm,
    vehicleType: saved.baseType,
    vehicleEfficiencyKmPerGallon: saved.vehicleEfficiencyKmPerGallon,
    // Older versions of the application look for it; the profiles hold the rates.
    vehicleConfigs: { CARRO: buildVehicleConfig('CARRO'), MOTO: buildVehicleConfig('MOTO') },
    vehicleProfiles,
    selectedVehicleProfileId: saved.id,
    puntoPartida,
  });
  return saved;
}

/** Stores what the pay panels hand over and puts it into effect in the control tower. */
export function usePaySchemeSaves(): PaySchemeSaves {
  const { setUrbanPay, travelPay, setTravelPay, openView } = useControlTower();
  const { isBusy: isSaving, run } = useAction();

  const save = (store: () => Promise<void>) =>
    run(
      async () => {
        await store();
        showSuccessAlert('Configuración actualizada');
      },
      alertAndLog('Error guardando', '[Entregas] Error guardando la configuración de pago:'),
    );

  return {
    isSaving,
    saveUrbanPay(reglas, reglasKm, pagoBase, bonoDispersion, puntoPartida) {
      const urbanPay: UrbanPaySettings = {
        reglas,
        reglasKm,
        pagoBase: Math.max(0, pagoBase),
        bonoDispersion: Math.max(0, bonoDispersion),
        puntoPartida,
      };
      void save(async () => {
        await saveDeliveryTariffRules({ formulaPago: 'RECAUDO_KM', ...urbanPay });
        setUrbanPay(urbanPay);
        openView('NUEVO_DESPACHO');
      });
    },
    applyTravelPay(vehicleProfiles, activeProfileId, puntoPartida) {
      const edited: TravelPaySettings = { ...travelPay, vehicleProfiles, puntoPartida };
      void save(async () => {
        const saved = await storeTravelPay(vehicleProfiles, activeProfileId, puntoPartida);
        setTravelPay(activateProfile(edited, saved.id));
        openView('DESPACHO_VIAJERO');
      });
    },
  };
}
