import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { OvertakenError } from '@/core/documents/changedFields';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import type { TravelPayPanelProps } from '@/dispatch/pay-panels/TravelPayPanel';
import type { UrbanPayPanelProps } from '@/dispatch/pay-panels/UrbanPayPanel';
import {
  getDeliveryTariffRules,
  getTravelTariffRules,
  saveTravelPay,
  saveUrbanPay,
} from '@/dispatch/pay-schemes/paySchemeStorage';
import { readTravelPaySettings, readUrbanPaySettings } from '@/dispatch/pay-schemes/paySettings';

export interface PaySchemeSaves {
  isSaving: boolean;
  saveUrbanPay: UrbanPayPanelProps['onSave'];
  applyTravelPay: TravelPayPanelProps['onApply'];
}

/** Stores what the pay panels hand over and puts it into effect in the control tower. */
export function usePaySchemeSaves(): PaySchemeSaves {
  const { urbanPay, setUrbanPay, travelPay, setTravelPay, openView } = useControlTower();
  // The panels begin with these and work on a copy.
  const [opened] = useState({ urbanPay, travelPay });
  const { isBusy: isSaving, run } = useAction();

  /** After a failure `readAgain` brings what a colleague may have stored, for the next time the panel opens. */
  const save = (store: () => Promise<void>, readAgain: () => Promise<void>) =>
    run(
      async () => {
        await store();
        showSuccessAlert('Configuración actualizada');
      },
      (error) => {
        console.error('[Entregas] Error guardando la configuración de pago:', error);
        showErrorAlert(error instanceof OvertakenError ? error.message : 'Error guardando');
        readAgain().catch(() => {});
      },
    );

  return {
    isSaving,
    saveUrbanPay(reglas, reglasKm, pagoBase, bonoDispersion, puntoPartida) {
      const edited = {
        reglas,
        reglasKm,
        pagoBase: Math.max(0, pagoBase),
        bonoDispersion: Math.max(0, bonoDispersion),
        puntoPartida,
      };
      void save(
        async () => {
          setUrbanPay(await saveUrbanPay(edited, opened.urbanPay));
          openView('NUEVO_DESPACHO');
        },
        async () => setUrbanPay(readUrbanPaySettings(await getDeliveryTariffRules())),
      );
    },
    applyTravelPay(vehicleProfiles, selectedVehicleProfileId, puntoPartida) {
      const edited = { vehicleProfiles, selectedVehicleProfileId, puntoPartida };
      void save(
        async () => {
          setTravelPay(await saveTravelPay(edited, opened.travelPay));
          openView('DESPACHO_VIAJERO');
        },
        async () => setTravelPay(readTravelPaySettings(await getTravelTariffRules())),
      );
    },
  };
}
