/*
 * Lets the user draw a polygon by pressing on the map, and hands over its corners once there are
 * three or more. The host holds the drawing flag, while the sketch holds the corners. The sketch
 * is mounted only while that flag is true, so finishing or cancelling drops the corners and each
 * drawing starts empty.
 */
import { Check, Pentagon } from 'lucide-react';
import { useEffect, useEffectEvent, useState } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { MapLine } from '@/maps/library/MapLine';
import { MapMarker } from '@/maps/library/MapMarker';
import { useMap, useMapEvent } from '@/maps/library/mapContext';
import styles from './MapLibrary.module.css';

export interface PolygonToolProps {
  color: string;
  /** The host keeps this, because its own drawings must take no presses meanwhile. */
  isDrawing: boolean;
  onDrawingChange(isDrawing: boolean): void;
  onComplete(path: LatLng[]): void;
}

/** Draws a polygon corner by corner. */
export function PolygonTool({ color, isDrawing, onDrawingChange, onComplete }: PolygonToolProps) {
  // Drawing mode is switched off before the path is handed over, so the host's onComplete has the
  // last word on what follows.
  const finish = (path: LatLng[]) => {
    onDrawingChange(false);
    onComplete(path);
  };
  return (
    <div className={styles.tool}>
      {isDrawing ? (
        <Sketch color={color} onCancel={() => onDrawingChange(false)} onFinish={finish} />
      ) : (
        <button className="btn small" type="button" onClick={() => onDrawingChange(true)}>
          <Pentagon aria-hidden="true" />
          Dibujar polígono
        </button>
      )}
    </div>
  );
}

interface SketchProps {
  color: string;
  onCancel(): void;
  onFinish(path: LatLng[]): void;
}

function Sketch({ color, onCancel, onFinish }: SketchProps) {
  const map = useMap();
  const [corners, setCorners] = useState<LatLng[]>([]);
  // The first corner's marker and the finish button both wait for this. The path goes out
  // unclosed, without the first corner repeated at its end.
  const canFinish = corners.length >= 3;

  // The second click of a double click brings the same coordinates, so the list comes back
  // unchanged. Corners therefore stay unique, which the marker keys made of lat and lng rely on.
  useMapEvent(map, 'click', ({ latLng }) => {
    if (!latLng) return;
    const { lat, lng } = latLng.toJSON();
    // A double click is one corner.
    setCorners((drawn) =>
      drawn.some((corner) => corner.lat === lat && corner.lng === lng)
        ? drawn
        : [...drawn, { lat, lng }],
    );
  });

  const handleKey = useEffectEvent(({ key }: KeyboardEvent) => key === 'Escape' && onCancel());
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event);
    document.addEventListener('keydown', listener);
    // Double-click zoom would move the map under the sketch. The cleanup writes fixed values,
    // false and null, not remembered ones.
    map.setOptions({ disableDoubleClickZoom: true, draggableCursor: 'crosshair' });
    return () => {
      document.removeEventListener('keydown', listener);
      map.setOptions({ disableDoubleClickZoom: false, draggableCursor: null });
    };
  }, [map]);

  return (
    <>
      <MapLine path={corners} color={color} width={2} zIndex={10} />
      {corners.map((corner, place) => (
        <MapMarker
          key={`${corner.lat},${corner.lng}`}
          position={corner}
          look={{ shape: 'circle', scale: place === 0 ? 8 : 5, fill: color, outlineWidth: 2 }}
          zIndex={10}
          isInert={place > 0 || !canFinish}
          onClick={() => onFinish(corners)}
        />
      ))}
      <button
        className="btn small primary"
        type="button"
        disabled={!canFinish}
        onClick={() => onFinish(corners)}
      >
        <Check aria-hidden="true" />
        Terminar
      </button>
      <button className="btn small" type="button" onClick={() => onCancel()}>
        Cancelar
      </button>
    </>
  );
}
