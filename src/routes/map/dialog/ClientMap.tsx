import { MapPin } from 'lucide-react';
import { useEffect, useEffectEvent, useState } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { clientHeaderLines } from '@/routes/map/clientHeaderLines';
import { type MapClient, openingMapPosition } from '@/routes/map/clientMapPosition';
import { MapFrame } from '@/routes/map/dialog/MapFrame';
import { saveLocation } from '@/routes/map/dialog/saveLocation';
import { TripOnMap } from '@/routes/map/dialog/TripOnMap';
import { TripPanel } from '@/routes/map/dialog/TripPanel';
import { MapCanvas } from '@/routes/map/library/MapCanvas';
import { MapMarker } from '@/routes/map/library/MapMarker';
import type { MarkerLook } from '@/routes/map/library/markerLook';
import { PlaceSearch } from '@/routes/map/library/PlaceSearch';
import { useByValue } from '@/routes/map/library/useByValue';
import type { MapObject } from '@/routes/map/mapLibraryObjects';
import { useTripNavigation } from '@/routes/map/navigation/useTripNavigation';
import type { LatLng } from '@/routes/services/geometry';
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
  const stored = useByValue({ point: openingMapPosition(client), isEditing });
  const [chosen, setChosen] = useState({ over: stored, point: stored.point });
  const target = chosen.over === stored ? chosen.point : stored.point;
  const navigation = useTripNavigation({ map, target, isMobile });
  const { pilot, state } = navigation;
  const isMovable = isEditing && !state.navigating;

  const panTo = useEffectEvent((point: LatLng) => map?.panTo(point));
  useEffect(() => panTo(stored.point), [stored]);

  const choose = (point: LatLng) => {
    setChosen({ over: stored, point });
    pilot.clearError();
    onPositionChange?.(point.lat, point.lng);
  };
  const choosePlace = (point: LatLng) => {
    map?.panTo(point);
    map?.setZoom(17);
    choose(point);
  };
  const save = () => {
    const refusal = saveLocation(target, onConfirm);
    if (refusal) window.alert(refusal);
    else onClose();
  };

  const { businessName, contactLine, locationLine } = clientHeaderLines(client);
  const lines = [businessName, contactLine, locationLine].filter(Boolean);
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
      <MapMarker
        position={target}
        look={isMovable ? MOVABLE : FIXED}
        drops
        onDragEnd={isMovable ? choose : undefined}
      />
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
        isMobile={isMobile}
        onSave={isMovable ? save : undefined}
      />
    </MapFrame>
  );
}
