/*
 * Shows a route's stops as numbered pins joined by the directions line, and lists them with time
 * and distance figures below. Clients without a position are dropped first, so pins, list and
 * count agree with each other. The points go to the directions hook, whose result draws the line
 * and whose summary fills the panel.
 */
import { Navigation } from 'lucide-react';
import { useEffect, useState } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { MapClient } from '@/maps/clientMapPosition';
import { MapFrame } from '@/maps/dialog/MapFrame';
import { locatedStops } from '@/maps/dialog/routeStops';
import { DirectionsLine } from '@/maps/library/DirectionsLine';
import { MapCanvas } from '@/maps/library/MapCanvas';
import { MapMarker } from '@/maps/library/MapMarker';
import { fitToPoints } from '@/maps/library/mapView';
import { useByValue } from '@/maps/library/useByValue';
import type { MapObject } from '@/maps/mapLibraryObjects';
import { DEFAULT_MAP_CENTER } from '@/maps/mapSettings';
import { SERVICE_MINUTES } from '@/maps/routeTimeSummary';
import { useRouteDirections } from '@/maps/useRouteDirections';
import styles from './MapDialog.module.css';

interface RouteMapProps {
  clients: readonly MapClient[];
  routeName: string | undefined;
  /**
   * Gates both the canvas and the directions hook, since each depends on the map library.
   */
  isLoaded: boolean;
  onClose(): void;
}

/** Pixels of the map that the heading covers. */
const HEADING_HEIGHT = 56;

/** The stops of a route in their order, with the way through them. */
export function RouteMap({ clients, routeName, isLoaded, onClose }: RouteMapProps) {
  const isMobile = useIsMobile();
  const stops = locatedStops(clients);
  // `stops` can be a new list with the same content. Comparing by value keeps a mere redraw from
  // fitting the map again, which would undo the user's panning.
  const points = useByValue(stops.map(({ position }) => position));
  const { result, summary } = useRouteDirections({ stops: points, enabled: isLoaded });
  // The canvas sets this when its map is made and sets null when it goes, so the effect below
  // doesn't fit a removed map.
  const [map, setMap] = useState<MapObject | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the summary takes its room from the map.
  useEffect(() => {
    // The arrival of the map triggers the first fit. A later change of the points or the summary
    // fits again and replaces a view the user had moved.
    if (map) fitToPoints(map, points, 50, HEADING_HEIGHT);
  }, [map, points, summary]);

  // Creating this element doesn't touch the library yet: `MapCanvas` runs only once the frame
  // renders it, which waits for `isLoaded`. Markers are keyed by stop number, so after a reorder a
  // marker stays and takes the place and colour of the stop that now has its number.
  const canvas = (
    <MapCanvas
      center={points[0] ?? DEFAULT_MAP_CENTER}
      zoom={13}
      controls="bare"
      isNarrow={isMobile}
      onMap={setMap}
    >
      {result ? (
        <DirectionsLine directions={result} color="#8b5cf6" width={5} opacity={0.7} />
      ) : null}
      {stops.map(({ number, name, position, color }) => (
        <MapMarker
          key={number}
          position={position}
          title={name}
          label={{ text: String(number), size: 12 }}
          look={{ shape: 'pin', scale: 1.8, fill: color, outlineWidth: 1.5 }}
        />
      ))}
    </MapCanvas>
  );
  const icon = <Navigation className={styles.green} aria-hidden="true" />;

  // An empty route name counts as a missing one. The fallback counts located stops: five clients,
  // two of them without a position, give "Ruta con 3 clientes".
  return (
    <MapFrame
      icon={icon}
      lines={[routeName || `Ruta con ${stops.length} clientes`]}
      tooltip={routeName || 'Ruta'}
      map={isLoaded ? canvas : null}
      onClose={onClose}
    >
      <div className={styles.line}>
        {icon}
        <p>
          <b>{stops.length} Clientes</b>
          <small>Puntos marcados en el mapa</small>
        </p>
      </div>
      {summary ? (
        <div className={styles.summary}>
          <dl className="figures">
            <div>
              <dt>Tiempo Total Est.</dt>
              <dd>{summary.totalTime}</dd>
            </div>
            <div className="num">
              <dt>Distancia</dt>
              <dd>{summary.distance}</dd>
            </div>
          </dl>
          <small>
            <b>Desglose:</b> {summary.travelTime} viaje + {summary.serviceTime} gestión (
            {SERVICE_MINUTES} min/cliente)
          </small>
        </div>
      ) : null}
      <ol className={styles.stops}>
        {stops.map(({ number, name, color }) => (
          <li key={number}>
            <b style={{ background: color }}>{number}</b>
            <span className="cut">{name}</span>
          </li>
        ))}
      </ol>
      <div className={styles.buttons}>
        <button className={`btn ${styles.dark}`} type="button" onClick={() => onClose()}>
          Cerrar Mapa
        </button>
      </div>
    </MapFrame>
  );
}
