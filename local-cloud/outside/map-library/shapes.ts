/*
 * Draws lines and areas that can be edited by hand. The Leaflet layers exist from the start, and
 * setMap only puts them on a map or takes them off. A Polygon keeps its points in a Corners
 * object, which also reports changes of the path. When it is editable, each corner and each middle
 * of an edge has a handle; letting go of one stores a new list of points, redraws, and then emits
 * set_at or insert_at.
 */
import * as L from 'leaflet';
import type { LatLng } from '@/core/rules/geometry';
import { Emitter, toMapPoint } from './events';
import type { StandInMap } from './standInMap';

interface Stroke {
  strokeColor?: string;
  strokeWeight?: number;
  strokeOpacity?: number;
  zIndex?: number;
}

const toStyle = ({ strokeColor, strokeWeight, strokeOpacity = 1 }: Stroke): L.PathOptions => ({
  color: strokeColor,
  weight: strokeWeight,
  opacity: strokeOpacity,
});

export class Polyline {
  readonly #line = L.polyline([], { interactive: false });
  /** White dashes stand for arrows. */
  readonly #marks = L.polyline([], {
    interactive: false,
    color: '#ffffff',
    weight: 2,
    dashArray: '8 88',
    dashOffset: '-24',
  });

  setMap(map: StandInMap | null): void {
    for (const layer of [this.#line, this.#marks]) {
      if (map) layer.addTo(map.leaflet);
      else layer.remove();
    }
  }

  setOptions(options: Stroke & { path: LatLng[]; icons: unknown[] }): void {
    this.#line.setLatLngs(options.path).setStyle(toStyle(options));
    // With no icons the white line gets no points, so it stays on the map but shows nothing.
    this.#marks.setLatLngs(options.icons.length > 0 ? options.path : []);
  }
}

class Corners extends Emitter {
  /**
   * The list is replaced as a whole at a change and not altered in place, so a handle can go on
   * counting from the list it was drawn with.
   */
  constructor(public points: readonly LatLng[]) {
    super();
  }

  getArray() {
    return this.points.map(toMapPoint);
  }
}

/** The inside of a polygon takes no presses here; its handles do. */
export class Polygon extends Emitter {
  readonly #area: L.Polygon;
  readonly #handles = L.layerGroup();
  #corners: Corners;
  #isEditable = false;

  constructor({ paths }: { paths: LatLng[] }) {
    super();
    this.#corners = new Corners(paths);
    this.#area = L.polygon(paths, { interactive: false, stroke: true, fillOpacity: 0 });
  }

  setMap(map: StandInMap | null): void {
    for (const layer of [this.#area, this.#handles]) {
      if (map) layer.addTo(map.leaflet);
      else layer.remove();
    }
  }

  setOptions(options: Stroke & { fillColor: string; fillOpacity: number; editable: boolean }) {
    const { fillColor, fillOpacity, editable, zIndex } = options;
    this.#area.setStyle({ ...toStyle(options), fillColor, fillOpacity });
    // Of zIndex only zero or not counts here: 0 and unset send the area behind the other shapes,
    // any other number in front.
    if (zIndex) this.#area.bringToFront();
    else this.#area.bringToBack();
    this.#isEditable = editable;
    this.#draw();
  }

  getPath(): Corners {
    return this.#corners;
  }

  /**
   * Makes a new Corners, so listeners on the earlier one hear nothing of later drags; they have to
   * be added again through getPath.
   */
  setPath(path: LatLng[]): void {
    this.#corners = new Corners(path);
    this.#draw();
  }

  #draw(): void {
    const { points } = this.#corners;
    this.#area.setLatLngs([...points]);
    this.#handles.clearLayers();
    if (!this.#isEditable) return;
    points.forEach((corner, vertex) => {
      const handle = this.#handle(corner, 'set_at', (moved) => points.with(vertex, moved));
      for (const name of ['click', 'contextmenu']) {
        handle.on(name, () => this.emit(name, { vertex }));
      }
      // The last corner is followed by the first, which closes the ring: of three corners, number
      // 2 is paired with number 0.
      const next = points[vertex + 1] ?? points[0] ?? corner;
      const middle = { lat: (corner.lat + next.lat) / 2, lng: (corner.lng + next.lng) / 2 };
      // Goes in right after its corner: a point dragged out between 0 and 1 becomes number 1, and
      // the old 1 becomes 2.
      this.#handle(middle, 'insert_at', (added) => points.toSpliced(vertex + 1, 0, added));
    });
  }

  /**
   * pathWith gives the whole path for a position of this handle. During the drag only the outline
   * follows; the corners change when the handle is let go.
   */
  #handle(at: LatLng, change: string, pathWith: (point: LatLng) => LatLng[]): L.Marker {
    const handle = L.marker(at, {
      icon: L.divIcon({ className: 'stand-in-handle', iconSize: [24, 24] }),
      draggable: true,
      keyboard: false,
      zIndexOffset: -1000,
    });
    handle.on('drag', () => this.#area.setLatLngs(pathWith(handle.getLatLng())));
    handle.on('dragend', () => {
      this.#corners.points = pathWith(handle.getLatLng());
      // All handles are made anew, since an added corner shifts the numbers after it. This comes
      // before the event, so listeners find the new path drawn.
      this.#draw();
      this.#corners.emit(change);
    });
    return handle.addTo(this.#handles);
  }
}
