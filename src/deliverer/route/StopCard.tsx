/*
 * Shows one stop of the route with its client, amount, address, reception hours and phone, and
 * offers the actions on it. The selection and the map client live in `home`, so pressing the name
 * changes state that other screens read, while a delivery is passed up through `onDeliver`. Client
 * data may still be on its way; until the client is found, the card can show "…" in place of the
 * stop's own texts.
 */
import { Clock, Map as MapIcon, MapPin, Package, Phone } from 'lucide-react';
import { use } from 'react';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { showWarningAlert } from '@/core/messages/alertService';
import { findClient } from '@/deliverer/home/clientDeliveryInfo';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { type ParadaEntrega, stopNames } from '@/deliverer/home/deliveryStop';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import styles from './Route.module.css';

export interface StopCardProps {
  stop: ParadaEntrega;
  home: DelivererHome;
  onDeliver(stop: ParadaEntrega): void;
}

export function StopCard({ stop, home, onDeliver }: StopCardProps) {
  const { name, contact } = stopNames(stop, home.clientIndex);
  // Compared by client and not by stop, so two orders of the same client are marked together.
  // Pressing the name again clears the selection.
  const isSelected = home.selectedClientId === stop.clienteId;
  // Keeps digits and plus signs for the `tel:` link: "300 123-4567" becomes "3001234567". A text
  // without a digit, such as "S/N", leaves nothing to dial, so the card then shows plain text and
  // no link.
  const dialled = stop.celular.replace(/[^\d+]/g, '');
  const client = findClient(home.clientIndex, stop.clienteId);
  // A found client needs no waiting text, whatever the state of the list. React allows `use`
  // inside a condition, which it does not allow for `useContext`; keep that in mind when changing
  // this call.
  const awaited = client ? null : awaitedText(use(AwaitedListsContext), 'clients');
  const openMap = () => {
    // The map opens only for a client that has a `gps_url`. Otherwise the warning prefers the
    // waiting text, so a client that is still loading is not reported as having no location.
    if (client?.gps_url) home.setMapClient(client);
    else showWarningAlert(awaited ?? 'Sin ubicación GPS registrada para este cliente.');
  };

  return (
    <div className={`card ${shared.panel} ${styles.pressable} ${styles.stop}`}>
      <div className={styles.who}>
        <div>
          <button
            type="button"
            className={`${shared.lead} ${styles.name} ${styles.wholeCard}`}
            aria-pressed={isSelected}
            onClick={() => home.setSelectedClientId(isSelected ? null : (stop.clienteId ?? null))}
          >
            {name}
          </button>
          <p className={shared.line}>
            <span className="badge">{stop.facturaNum || 'S/N'}</span>
            {contact && <span className="cut muted">{contact}</span>}
          </p>
        </div>
        <p className="num">
          <b className={`${shared.lead} ${styles.above}`}>{formatDeviceAmount(stop.total)}</b>
          {isSelected && <span className="badge tag-oferta">SELECCIONADO</span>}
        </p>
      </div>
      <div className="layout-stack-sm">
        <p className={shared.line}>
          <MapPin aria-hidden="true" /> {awaited ? '…' : stop.direccion}
        </p>
        <p className={shared.line}>
          <Clock aria-hidden="true" /> Horario recepción: {awaited ? '…' : stop.horarioRecepcion}
        </p>
        <p className={shared.line}>
          <Phone aria-hidden="true" />
          {stop.ciudad && `${stop.ciudad} • `}
          {/\d/.test(dialled) ? (
            <a className="reach" href={`tel:${dialled}`}>
              {stop.celular}
            </a>
          ) : (
            (awaited && '…') || stop.celular
          )}
        </p>
      </div>
      <div className={styles.deeds}>
        <button
          type="button"
          className="btn btn-danger"
          aria-label="Ver en el mapa"
          onClick={openMap}
        >
          <MapIcon aria-hidden="true" />
        </button>
        {home.canRegister && (
          <button
            type="button"
            className={`btn whole ${shared.dark}`}
            onClick={() => onDeliver(stop)}
          >
            Entregar <Package aria-hidden="true" />
          </button>
        )}
      </div>
    </div>
  );
}
