import { useEffect, useEffectEvent, useState } from 'react';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { MapCanvas } from '@/maps/library/MapCanvas';
import { MapDots } from '@/maps/library/MapDots';
import { MapMarker } from '@/maps/library/MapMarker';
import { MapShape } from '@/maps/library/MapShape';
import { fitToPoints } from '@/maps/library/mapView';
import { PlaceSearch } from '@/maps/library/PlaceSearch';
import { PolygonTool } from '@/maps/library/PolygonTool';
import type { MapObject } from '@/maps/mapLibraryObjects';
import { ROUTE_BASE_POINT } from '@/routes/services/basePoint';
import type { ZoneEditing } from '@/routes/zones/useZoneEditing';
import styles from './Zones.module.css';

const DOT = { scale: 5, fillOpacity: 0.8, outlineWidth: 1 };

export function ZoneMap({ editing }: { editing: ZoneEditing }) {
  const { zones, openZoneId, path, color, selectedVertex, inclusion, edit, removeZoneVertex } =
    editing;
  const [map, setMap] = useState<MapObject | null>(null);
  const [isDrawing, setIsDrawing] = useState(false);
  const isNarrow = useIsMobile(769);
  const showZone = useEffectEvent(() => map && fitToPoints(map, path, 40));
  useEffect(() => {
    if (!map || !openZoneId) return;
    const timer = setTimeout(() => showZone(), 100);
    return () => clearTimeout(timer);
  }, [map, openZoneId]);
  const dots = inclusion.clientesDentro.map(({ lat, lng, color_canal }) => ({
    lat,
    lng,
    fill: color_canal || '#3b82f6',
  }));
  const corners = path.map((position, place) => ({
    position,
    place,
    isSelected: place === selectedVertex,
  }));
  const select = (place: number) => edit({ selectedVertex: place });

  return (
    <div className={styles.map}>
      <MapCanvas
        center={ROUTE_BASE_POINT}
        zoom={13}
        controls="full"
        isNarrow={isNarrow}
        onMap={setMap}
      >
        {zones
          .filter((zone) => zone.id !== openZoneId && zone.coordenadas.length >= 3)
          .map((zone) => (
            <MapShape
              key={zone.id}
              path={zone.coordenadas}
              color={zone.color}
              fillOpacity={0.2}
              outlineWidth={2}
            />
          ))}
        <MapDots dots={dots} look={DOT} />
        {path.length >= 3 ? (
          <MapShape
            path={path}
            color={color}
            fillOpacity={openZoneId ? 0.4 : 0.3}
            outlineWidth={openZoneId ? 3 : 2}
            zIndex={1}
            onPathChange={isDrawing ? undefined : (changed) => edit({ path: changed })}
            onCornerClick={select}
            onCornerRightClick={removeZoneVertex}
          />
        ) : null}
        {corners.map(({ position, place, isSelected }) => (
          <MapMarker
            key={place}
            position={position}
            title={`Nodo ${place + 1}`}
            label={{ text: String(place + 1), size: 10 }}
            zIndex={2}
            isInert={isDrawing}
            look={{
              shape: 'circle',
              scale: isSelected ? 8 : 6,
              fill: isSelected ? '#dc2626' : '#0ea5e9',
              fillOpacity: 0.95,
              outlineWidth: 2,
            }}
            onClick={() => select(place)}
            onRightClick={() => removeZoneVertex(place)}
            onDragEnd={(point) => edit({ path: path.with(place, point) })}
          />
        ))}
        {openZoneId ? null : (
          <PolygonTool
            color={color}
            isDrawing={isDrawing}
            onDrawingChange={setIsDrawing}
            onComplete={(drawn) => edit({ path: drawn, selectedVertex: null })}
          />
        )}
        <PlaceSearch
          className={styles.places}
          onPick={(center) => map?.moveCamera({ center, zoom: 15 })}
        />
      </MapCanvas>
    </div>
  );
}
