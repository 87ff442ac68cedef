/*
 * Draws a traced trip over the map, with the user's marker and, during a drive, the current step
 * or the whole guide. Trip state comes in through props, while the moving position is read by
 * subscription in a small component of its own, so its frames leave the lines and steps alone. The
 * buttons call the navigator rather than keep state here.
 */
import { Crosshair, X } from 'lucide-react';
import { useSyncExternalStore } from 'react';
import { StepInstruction } from '@/maps/dialog/StepInstruction';
import { MapLine } from '@/maps/library/MapLine';
import { MapMarker } from '@/maps/library/MapMarker';
import type { MarkerLook } from '@/maps/library/markerLook';
import { maneuverSymbol } from '@/maps/navigation/maneuverSymbol';
import type { TripNavigator, TripState } from '@/maps/navigation/tripNavigator';
import styles from './MapDialog.module.css';

interface TripOnMapProps {
  pilot: TripNavigator;
  state: TripState;
  isMobile: boolean;
}

const STANDING: MarkerLook = { shape: 'circle', scale: 8, fill: '#4285F4', outlineWidth: 2 };
/**
 * `scale` is left out because it depends on the device and is added when drawn. `as const` keeps
 * 'circle' a literal type, so the spread object still fits `MarkerLook`.
 */
const DRIVING = {
  shape: 'circle',
  fill: '#ffffff',
  fillOpacity: 0.98,
  outline: '#93c5fd',
  outlineOpacity: 0.9,
  outlineWidth: 5,
} as const;

/** The only part that is drawn again in each frame of a drive. */
function UserMarker({ pilot, state, isMobile }: TripOnMapProps) {
  // Both functions are passed without their object, so they must work without a `this` from the
  // call. The reader must also return the same object until the position changes, because React
  // compares snapshots by identity.
  const displayed = useSyncExternalStore(pilot.subscribe, pilot.readDisplayedPosition);
  // The last known position stands in while the navigator displays none; with neither, no marker
  // is drawn.
  const position = displayed ?? state.userPosition;
  const look = state.navigating ? { ...DRIVING, scale: isMobile ? 15 : 14 } : STANDING;
  return position && <MapMarker position={position} look={look} zIndex={5} isInert />;
}

/** The traced way, the user on it, and what leads them while they drive. */
export function TripOnMap(props: TripOnMapProps) {
  const { pilot, state } = props;
  const { trip, navigating, guideOpen, following } = state;
  // Only the first leg is read. Without a trip the list is empty and `step` is undefined, which
  // hides both the banner and the guide.
  const steps = trip?.legs[0]?.steps ?? [];
  const step = steps[state.currentStep];
  // Tells the state while the map follows the user, and what a press will do once it no longer
  // does.
  const recentre = following ? 'Navegación centrada' : 'Volver a seguir mi ubicación';
  // The same path is drawn twice: white at width 10, then blue at width 6 above it through
  // `zIndex`, which leaves a white edge of 2 on each side. `guideOpen` keeps the banner and the
  // guide from showing together.
  return (
    <>
      {trip ? (
        <>
          <MapLine path={trip.overviewPath} color="#ffffff" width={10} opacity={0.96} />
          <MapLine
            path={trip.overviewPath}
            color="#2563eb"
            width={6}
            opacity={0.96}
            zIndex={1}
            hasArrows
          />
        </>
      ) : null}
      <UserMarker {...props} />
      {navigating ? (
        <button
          className={`${styles.round} ${styles.recentre}`}
          type="button"
          data-following={following}
          title={recentre}
          aria-label={recentre}
          onClick={() => pilot.recenterNavigation()}
        >
          <Crosshair aria-hidden="true" />
        </button>
      ) : null}
      {navigating && step && !guideOpen ? (
        <div className={styles.banner} role="status">
          <span aria-hidden="true">{maneuverSymbol(step.maneuver)}</span>
          <div>
            <small>Navegando</small>
            <StepInstruction instructions={step.instructions} />
            <b>{step.distanceText}</b>
          </div>
        </div>
      ) : null}
      {guideOpen && steps.length > 0 ? (
        <section className={styles.guide} aria-label="Guía de Ruta">
          <header className="modal-header-new">
            <h2 className="modal-title-text">Guía de Ruta</h2>
            <button
              className="modal-sheet-close"
              type="button"
              aria-label="Cerrar guía"
              onClick={() => pilot.toggleGuide()}
            >
              <X aria-hidden="true" />
            </button>
          </header>
          <ol>
            {steps.map(({ end, distanceText, instructions }) => (
              <li key={`${end.lat},${end.lng},${instructions}`}>
                <b>{distanceText}</b>
                <StepInstruction instructions={instructions} />
              </li>
            ))}
          </ol>
        </section>
      ) : null}
    </>
  );
}
