/*
 * Shows one client's pin, lets it be moved while editing, and traces a drive to it. The pin starts
 * from the stored position or a default centre; a drag or a search pick overrides that until the
 * stored value changes. The resulting target feeds the marker, the trip navigation and the save,
 * so they all work on the same point.
 */
import { MapPin } from 'lucide-react';
import { useEffect, useEffectEvent, useState } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { clientHeaderLines } from '@/maps/clientHeaderLines';
import { type MapClient, ownMapPosition } from '@/maps/clientMapPosition';
import { MapFrame } from '@/maps/dialog/MapFrame';
import { saveLocation } from '@/maps/dialog/saveLocation';
import { TripOnMap } from '@/maps/dialog/TripOnMap';
import { TripPanel } from '@/maps/dialog/TripPanel';
import { MapCanvas } from '@/maps/library/MapCanvas';
import { MapMarker } from '@/maps/library/MapMarker';
import type { MarkerLook } from '@/maps/library/markerLook';
import { PlaceSearch } from '@/maps/library/PlaceSearch';
import { useByValue } from '@/maps/library/useByValue';
import type { MapObject } from '@/maps/mapLibraryObjects';
import { DEFAULT_MAP_CENTER } from '@/maps/mapSettings';
import { useTripNavigation } from '@/maps/navigation/useTripNavigation';
import styles from './MapDialog.module.css';

interface ClientMapProps {
  client?: MapClient;
  isEditing: boolean;
  isLoaded: boolean;
  onClose(): void;
  onConfirm?(lat: number, lng: number): void;
  onPositionChange?(lat: number, lng: number): void;
}

const MOVABLE: MarkerLook = {
  shape: 'pin',
  scale: 2,
  fill: '#EA4335',
  outline: '#B31412',
  outlineWidth: 1.5,
};
const FIXED: MarkerLook = {
  shape: 'pin',
  scale: 1.9,
  fill: '#2563EB',
  fillOpacity: 0.96,
  outlineWidth: 1.4,
};

/** One client's pin, to look at, to move, or to drive to. */
export function ClientMap(props: ClientMapProps) {
  const { client, isEditing, isLoaded, onClose, onConfirm, onPositionChange } = props;
  const isMobile = useIsMobile();
  const [map, setMap] = useState<MapObject | null>(null);
  // Hosts hand over a new client at each draw; only another point moves the pin.
  const own = ownMapPosition(client);
  // `isEditing` belongs to the compared value, so entering or leaving edit mode also gives a new
  // `stored`, which discards an unsaved choice and pans back.
  const stored = useByValue({ point: own ?? DEFAULT_MAP_CENTER, isEditing });
  // A pin on the default point would send somebody to the wrong place.
  const isPlaced = own !== null || isEditing;
  // A choice remembers the stored value it was made over. Once `stored` is another object, the
  // identity check below fails and the old choice drops out in that same render, without an effect
  // to reset it.
  const [chosen, setChosen] = useState({ over: stored, point: stored.point });
  const target = chosen.over === stored ? chosen.point : stored.point;
  const navigation = useTripNavigation({ map, target, isMobile });
  const { pilot, state } = navigation;
  // While a drive runs, the drag, the place search and the save button all go away, so the
  // destination can't be changed by hand on the way.
  const isMovable = isEditing && !state.navigating;

  // As an effect event this reads the current map without depending on it: a new stored point
  // pans, the map's arrival doesn't. It opens centred on the target anyway.
  const panTo = useEffectEvent((point: LatLng) => map?.panTo(point));
  useEffect(() => panTo(stored.point), [stored]);

  const choose = (point: LatLng) => {
    setChosen({ over: stored, point });
    pilot.clearError();
    onPositionChange?.(point.lat, point.lng);
  };
  // A search result may lie far outside the view, so the map goes there first; a dragged pin is
  // already in sight and calls `choose` directly.
  const choosePlace = (point: LatLng) => {
    map?.panTo(point);
    map?.setZoom(17);
    choose(point);
  };
  // A refusal leaves the dialog open, so the chosen point stays available for another try.
  const save = () => {
    const refusal = saveLocation(target, onConfirm);
    if (refusal) window.alert(refusal);
    else onClose();
  };

  const { businessName, contactLine, locationLine } = clientHeaderLines(client);
  const lines = [businessName, contactLine, locationLine].filter(Boolean);
  // Another `mapGeneration` makes React drop this canvas and build a new one, which opens on the
  // current target.
  const canvas = (
    <MapCanvas
      key={navigation.mapGeneration}
      center={target}
      zoom={16}
      controls="bare"
      isNarrow={isMobile}
      onMap={setMap}
      onDragStart={pilot.stopFollowing}
    >
      {isPlaced ? (
        <MapMarker
          position={target}
          look={isMovable ? MOVABLE : FIXED}
          drops
          onDragEnd={isMovable ? choose : undefined}
        />
      ) : null}
      {isMovable ? <PlaceSearch className={styles.search} onPick={choosePlace} /> : null}
      <TripOnMap pilot={pilot} state={state} isMobile={isMobile} />
    </MapCanvas>
  );

  return (
    <MapFrame
      icon={<MapPin aria-hidden="true" />}
      lines={lines}
      tooltip={lines.join(' — ')}
      map={isLoaded ? canvas : null}
      onClose={onClose}
    >
      <TripPanel
        navigation={navigation}
        isPlaced={isPlaced}
        isMobile={isMobile}
        onSave={isMovable ? save : undefined}
      />
    </MapFrame>
  );
}
