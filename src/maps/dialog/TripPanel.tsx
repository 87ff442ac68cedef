/*
 * Shows a traced trip's time and distance, the current error and the buttons that steer the
 * navigator. The main button follows the state: it traces a way first, then starts the drive, then
 * stops it. Presses only call the navigator or the host, and the panel changes when new state
 * arrives.
 */
import { Check, List, Navigation, Square, Truck } from 'lucide-react';
import { resolveMessage } from '@/core/messages/messageCatalog';
import type { TripNavigation } from '@/maps/navigation/useTripNavigation';
import styles from './MapDialog.module.css';

interface TripPanelProps {
  navigation: TripNavigation;
  /** False for a client without a position: nobody can drive there. */
  isPlaced: boolean;
  /**
   * Decides whether a traced trip that isn't being driven can be opened in Waze.
   */
  isMobile: boolean;
  /** Given while the pin can be moved. */
  onSave?(): void;
}

/** What stands under a client's map. */
export function TripPanel({ navigation, isPlaced, isMobile, onSave }: TripPanelProps) {
  const { pilot, state, openInWaze } = navigation;
  const { trip, navigating, locating } = state;
  // A missing position takes precedence over the navigator's own error, and the same flag disables
  // the trace button below.
  const error = isPlaced ? state.error : resolveMessage('CLIENTE_SIN_GPS');
  // Undefined until a trip is traced, which leaves out the line with time and distance.
  const leg = trip?.legs[0];
  const arrow = <Navigation aria-hidden="true" />;
  // Testing `navigating` beside `trip` keeps the stop button available in a drive even if no trip
  // is held at that moment. Tracing isn't awaited: its progress shows through `locating`, which
  // also blocks a second press.
  return (
    <>
      {leg ? (
        <div className={styles.line}>
          <Truck aria-hidden="true" />
          <p>
            <b>{leg.durationText}</b>
            <small>{leg.distanceText} hasta el cliente</small>
          </p>
          {navigating ? (
            <button className="btn small" type="button" onClick={() => pilot.toggleGuide()}>
              <List aria-hidden="true" />
              {state.guideOpen ? 'Ocultar' : 'Ver Guía'}
            </button>
          ) : null}
        </div>
      ) : null}
      {error ? (
        <p className={styles.error} role="alert">
          {error}
        </p>
      ) : null}
      <div className={styles.buttons}>
        {trip || navigating ? (
          <button
            className={navigating ? 'btn btn-danger' : `btn ${styles.go}`}
            type="button"
            onClick={() => pilot.toggleNavigation()}
          >
            {navigating ? <Square aria-hidden="true" /> : arrow}
            {navigating ? 'Detener' : 'Iniciar Navegación'}
          </button>
        ) : (
          <button
            className="btn primary"
            type="button"
            disabled={locating || !isPlaced}
            onClick={() => void pilot.traceFromUser()}
          >
            {arrow}
            {locating ? 'Buscando ubicacion...' : 'Trazar Ruta'}
          </button>
        )}
        {trip && !navigating && isMobile ? (
          <button className="btn primary" type="button" onClick={() => openInWaze()}>
            {arrow}Waze
          </button>
        ) : null}
        {onSave ? (
          <button className={`btn ${styles.dark}`} type="button" onClick={() => onSave()}>
            <Check aria-hidden="true" />
            Guardar
          </button>
        ) : null}
      </div>
    </>
  );
}
