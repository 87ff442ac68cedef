import { usePermissions } from '@/core/permissions/usePermissions';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { PayReadingNotice } from '@/dispatch/control-tower/PayReadingNotice';
import { TravelPayPanel } from '@/dispatch/pay-panels/TravelPayPanel';
import { UrbanPayPanel } from '@/dispatch/pay-panels/UrbanPayPanel';
import { usePaySchemeSaves } from '@/dispatch/pay-panels/usePaySchemeSaves';

/** The pay settings of the view's kind of run, once they are read: zeros that nobody typed must not be saved. */
export function PayPanels() {
  const { view, payReading } = useControlTower();
  const { has } = usePermissions();
  if (!has('entregas:configurar_tarifas')) return null;
  if (payReading !== 'done') return <PayReadingNotice />;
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
