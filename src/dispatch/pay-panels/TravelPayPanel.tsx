import { useState } from 'react';
import type { OpenMap } from '@/controls/app/handlerTypes';
import { showWarningAlert } from '@/core/messages/alertService';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { PanelFooter } from '@/dispatch/pay-panels/PanelFooter';
import { PayBlock } from '@/dispatch/pay-panels/PayBlock';
import { RateInput } from '@/dispatch/pay-panels/RateInput';
import { StartPointBlock } from '@/dispatch/pay-panels/StartPointBlock';
import { TripCostTable } from '@/dispatch/pay-panels/TripCostTable';
import { VehicleProfileRow } from '@/dispatch/pay-panels/VehicleProfileRow';
import {
  firstKmRate,
  firstPercentRate,
  singleKmRule,
  singlePercentRule,
} from '@/dispatch/pay-schemes/payRules';
import {
  type ConfigVehiculo,
  DEFAULT_START_POINT,
  type PerfilVehiculo,
} from '@/dispatch/pay-schemes/paySchemeRecords';
import { buildVehicleProfile, pickActiveProfile } from '@/dispatch/pay-schemes/vehicleProfiles';
import { DEFAULT_KM_PER_GALLON } from '@/dispatch/travel-cost/expenseCalculator';
import styles from './PayPanels.module.css';

export interface TravelPayPanelProps {
  // Starting values: the panel works on a copy.
  initialProfileId: string;
  initialVehicleProfiles: PerfilVehiculo[];
  initialPuntoPartida?: PuntoPartida;
  /** Pesos per gallon. */
  officialFuelPriceCOP: number;
  officialFuelLabel: string;
  isFuelPriceLoading: boolean;
  /** Pesos by normalised station name. */
  officialTollTariffs: Record<string, number>;
  officialTollLabel: string;
  isOfficialTollLoading: boolean;
  onApply(profiles: PerfilVehiculo[], activeProfileId: string, startPoint: PuntoPartida): void;
  isSaving: boolean;
  onClose(): void;
  onOpenMap?: OpenMap;
}

/** The vehicles being edited, one of them chosen. */
function useVehicleProfiles(initialProfiles: PerfilVehiculo[], initialId: string) {
  const [profiles, setProfiles] = useState(initialProfiles);
  const [selectedId, select] = useState(initialId);
  const active =
    pickActiveProfile(profiles, selectedId) ?? buildVehicleProfile('moto-default', 'Moto', 'MOTO');

  const replace = (changed: PerfilVehiculo) =>
    setProfiles(profiles.map((profile) => (profile.id === changed.id ? changed : profile)));

  const toggle = (profile: PerfilVehiculo) => {
    const others = profiles.filter(({ id, enabled }) => enabled && id !== profile.id);
    if (profile.enabled && !others.length) {
      showWarningAlert('Debe quedar al menos un perfil habilitado');
      return;
    }
    replace({ ...profile, enabled: !profile.enabled });
    if (profile.enabled && profile.id === active.id && others[0]) select(others[0].id);
  };
  return {
    profiles,
    active,
    select,
    toggle,
    changeActive(change: Partial<ConfigVehiculo>) {
      const { id, nombre, baseType } = active;
      replace(buildVehicleProfile(id, nombre, baseType, { ...active, ...change }));
    },
  };
}

/** What a deliverer earns for a trip to other municipalities, beside what each of them costs. */
export function TravelPayPanel(props: TravelPayPanelProps) {
  const { profiles, active, select, toggle, changeActive } = useVehicleProfiles(
    props.initialVehicleProfiles,
    props.initialProfileId,
  );
  const [startPoint, setStartPoint] = useState(props.initialPuntoPartida ?? DEFAULT_START_POINT);
  return (
    <div className={`${styles.panel} ${styles.travel}`}>
      <div className={styles.settings}>
        <StartPointBlock point={startPoint} onChange={setStartPoint} onOpenMap={props.onOpenMap} />
        <section className={`card ${styles.vehicles}`}>
          <div className={styles.vehicle}>
            <label className="field">
              <span className="with-icon">
                <DispatchIcon name="car" />
                Vehículo Base
              </span>
              <select value={active.id} onChange={(event) => select(event.target.value)}>
                {profiles.map(({ id, nombre }) => (
                  <option key={id} value={id}>
                    {nombre}
                  </option>
                ))}
              </select>
            </label>
            <RateInput
              key={active.id}
              label="Rend. km/gal"
              least={1}
              placeholder={String(DEFAULT_KM_PER_GALLON[active.baseType])}
              value={active.vehicleEfficiencyKmPerGallon}
              onChange={(vehicleEfficiencyKmPerGallon) =>
                changeActive({ vehicleEfficiencyKmPerGallon })
              }
            />
          </div>
          <ul className={styles.profiles}>
            {profiles.map((profile) => (
              <VehicleProfileRow
                key={profile.id}
                profile={profile}
                isActive={profile.id === active.id}
                onSelect={() => select(profile.id)}
                onToggle={() => toggle(profile)}
              />
            ))}
          </ul>
        </section>
        <PayBlock icon="briefcase" title="% por Recaudo">
          <RateInput
            label="Porcentaje de pago"
            unit="%"
            value={firstPercentRate(active.reglas)}
            onChange={(rate) => changeActive({ reglas: singlePercentRule(rate) })}
          />
        </PayBlock>
        <PayBlock icon="route" title="Valor por Kilómetro">
          <RateInput
            label="Pago por km"
            unit="$"
            value={firstKmRate(active.reglasKm)}
            onChange={(rate) => changeActive({ reglasKm: singleKmRule(rate) })}
          />
        </PayBlock>
      </div>
      <TripCostTable
        vehicle={active.baseType}
        kmPerGallon={active.vehicleEfficiencyKmPerGallon}
        fuelPrice={props.officialFuelPriceCOP}
        fuelLabel={props.officialFuelLabel}
        isFuelLoading={props.isFuelPriceLoading}
        tollTariffs={props.officialTollTariffs}
        tollLabel={props.officialTollLabel}
        areTollsLoading={props.isOfficialTollLoading}
      />
      <PanelFooter
        total="Pago Entregador"
        parts={['% Recaudo', 'Valor Km x Distancia']}
        isSaving={props.isSaving}
        onClose={props.onClose}
        onSave={() => props.onApply(profiles, active.id, startPoint)}
      />
    </div>
  );
}
