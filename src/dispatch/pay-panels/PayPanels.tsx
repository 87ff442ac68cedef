import { useEffect, useEffectEvent, useState } from 'react';
import { getErrorText } from '@/core/messages/errorText';
import { usePermissions } from '@/core/permissions/usePermissions';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { TravelPayPanel } from '@/dispatch/pay-panels/TravelPayPanel';
import { UrbanPayPanel } from '@/dispatch/pay-panels/UrbanPayPanel';
import { usePaySchemeSaves } from '@/dispatch/pay-panels/usePaySchemeSaves';
import { LoadFailure } from '@/shell/controls/LoadFailure';
import { LoadingRows } from '@/shell/controls/LoadingRows';

type Reading = 'running' | 'done' | { failure: string };

/** The pay settings of the view's kind of run, once they are read: zeros that nobody typed must not be saved. */
export function PayPanels() {
  const { view, ensurePayRead } = useControlTower();
  const { has } = usePermissions();
  const [reading, setReading] = useState<Reading>('running');

  const read = useEffectEvent(ensurePayRead);
  useEffect(() => {
    if (reading !== 'running') return;
    let hasLeft = false;
    const settle = (outcome: Reading) => {
      if (!hasLeft) setReading(outcome);
    };
    read().then(
      () => settle('done'),
      (error) => settle({ failure: getErrorText(error) }),
    );
    return () => {
      hasLeft = true;
    };
  }, [reading]);

  if (!has('entregas:configurar_tarifas')) return null;
  if (reading === 'running') return <LoadingRows />;
  if (reading !== 'done') {
    return (
      <LoadFailure
        message={`No se pudo leer la configuración de pago. ${reading.failure}`}
        onRetry={() => setReading('running')}
      />
    );
  }
  return view === 'CONFIG_VIAJERO' ? <TravelPaySettingsView /> : <UrbanPaySettingsView />;
}

function UrbanPaySettingsView() {
  const { urbanPay, switchTab, onOpenMap } = useControlTower();
  const { isSaving, saveUrbanPay } = usePaySchemeSaves();
  return (
    <UrbanPayPanel
      initialReglas={urbanPay.reglas}
      initialReglasKm={urbanPay.reglasKm}
      initialPagoBase={urbanPay.pagoBase}
      initialBonoDispersion={urbanPay.bonoDispersion}
      initialPuntoPartida={urbanPay.puntoPartida}
      onSave={saveUrbanPay}
      isSaving={isSaving}
      onClose={() => switchTab('NUEVO_DESPACHO')}
      onOpenMap={onOpenMap}
    />
  );
}

function TravelPaySettingsView() {
  const { travelPay, fuel, tolls, switchTab, onOpenMap } = useControlTower();
  const { isSaving, applyTravelPay } = usePaySchemeSaves();
  return (
    <TravelPayPanel
      initialProfileId={travelPay.selectedVehicleProfileId}
      initialVehicleProfiles={travelPay.vehicleProfiles}
      initialPuntoPartida={travelPay.puntoPartida}
      officialFuelPriceCOP={fuel.pricePerGallonCOP}
      officialFuelLabel={fuel.label}
      isFuelPriceLoading={fuel.isLoading}
      officialTollTariffs={tolls.tariffsByStation}
      officialTollLabel={tolls.label}
      isOfficialTollLoading={tolls.isLoading}
      onApply={applyTravelPay}
      isSaving={isSaving}
      onClose={() => switchTab('DESPACHO_VIAJERO')}
      onOpenMap={onOpenMap}
    />
  );
}
