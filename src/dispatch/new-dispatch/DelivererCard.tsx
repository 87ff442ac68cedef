/*
 * Lets the user choose who drives a new dispatch and shows its starting point. The current view
 * decides the rest: a travel dispatch offers a choice of vehicle, and an urban one offers the
 * dispersion bonus if its pay settings hold an amount above 0. The choices live in the control
 * tower, so other parts of the screen can use them, and the inputs are disabled while it is busy.
 */
import { Info } from 'lucide-react';
import { useState } from 'react';
import { Modal } from '@/controls/Modal';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { activateProfile } from '@/dispatch/pay-schemes/activateProfile';
import styles from './DispatchView.module.css';

/** Who drives, with what, and from where. */
export function DelivererCard() {
  // An empty deliverer id stands for no choice: it matches the "Seleccione..." option, and picking
  // that option again stores the empty id.
  const { view, deliverers, delivererId, setDelivererId, isBusy, urbanPay, travelPay } =
    useControlTower();
  // Every other view is treated as urban, for the bonus as well as for the starting point.
  const isTravel = view === 'DESPACHO_VIAJERO';
  return (
    <section className={`card ${styles.driver}`} aria-label="Entregador">
      <label className="field">
        <span className="with-icon">
          <DispatchIcon name="steeringWheel" />
          Conductor
        </span>
        <select
          value={delivererId}
          disabled={isBusy}
          onChange={(event) => setDelivererId(event.target.value)}
        >
          <option value="">Seleccione...</option>
          {deliverers.map(({ id, username }) => (
            <option key={id} value={id}>
              {username}
            </option>
          ))}
        </select>
      </label>
      {isTravel ? <VehicleChoice /> : null}
      {!isTravel && urbanPay.bonoDispersion > 0 ? <BonusChoice /> : null}
      <p className={styles.from}>
        Punto de Partida <b>{(isTravel ? travelPay : urbanPay).puntoPartida.nombre}</b>
      </p>
    </section>
  );
}

function VehicleChoice() {
  // A choice replaces the travel pay settings as a whole with what activateProfile makes of them,
  // not just the selected id. Profiles that aren't enabled are left out of the list, though one
  // may still be the selected id.
  const { travelPay, setTravelPay, isBusy } = useControlTower();
  return (
    <label className="field">
      <span>Vehículo</span>
      <select
        value={travelPay.selectedVehicleProfileId}
        disabled={isBusy}
        onChange={(event) => setTravelPay(activateProfile(travelPay, event.target.value))}
      >
        {travelPay.vehicleProfiles
          .filter(({ enabled }) => enabled)
          .map(({ id, nombre }) => (
            <option key={id} value={id}>
              {nombre}
            </option>
          ))}
      </select>
    </label>
  );
}

function BonusChoice() {
  // The tick belongs to the control tower and outlasts this component. Switching to the travel
  // view removes the checkbox but doesn't clear the tick here.
  const { urbanPay, applyBonus, setApplyBonus, isBusy } = useControlTower();
  // Whether the help is open matters to nobody else, so it stays local and is lost when the
  // component goes away.
  const [isHelpOpen, setHelpOpen] = useState(false);
  // The amount is shown whether or not the box is ticked, so the user sees what the bonus is worth
  // before applying it. The help button is not disabled while busy, since reading it changes
  // nothing.
  return (
    <div className={styles.bonus}>
      <label className="tick">
        <input
          type="checkbox"
          checked={applyBonus}
          disabled={isBusy}
          onChange={(event) => setApplyBonus(event.target.checked)}
        />
        Aplicar bono de dispersión
      </label>
      <button
        className="icon-btn"
        type="button"
        title="Cuándo aplicar el bono de dispersión"
        aria-label="Información bono de dispersión"
        onClick={() => setHelpOpen(true)}
      >
        <Info aria-hidden="true" />
      </button>
      <b>{devicePesos(urbanPay.bonoDispersion)}</b>
      <Modal
        open={isHelpOpen}
        onClose={() => setHelpOpen(false)}
        title="Bono de Dispersión"
        maxWidth="460px"
        mobileFullHeight={false}
      >
        <div className="layout-stack-lg">
          <p>
            Este bono es manual. Se usa cuando la ruta urbana exige más desgaste, tiempo o
            complejidad de reparto que una ruta normal.
          </p>
          <section>
            <h3>Sí aplicarlo</h3>
            <p>
              Cuando los pedidos quedan muy dispersos, en zonas lejanas entre sí, o la operación
              requiere más tiempo de recorrido y coordinación.
            </p>
          </section>
          <section>
            <h3>No aplicarlo</h3>
            <p>
              Cuando los clientes están cerca, en la misma zona o el recorrido urbano no representa
              una carga adicional clara.
            </p>
          </section>
        </div>
      </Modal>
    </div>
  );
}
