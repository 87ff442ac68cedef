/*
 * Offers a Leaflet map under the calls of the provider's library. Clicks and drags of the map go
 * out as events, panTo and setZoom go through moveCamera, and a new size of the element is told as
 * resize, on which Leaflet measures again. The constructor also hangs a probe on the element,
 * through which the camera and the pins can be read.
 */
import * as L from 'leaflet';
import type { LatLng } from '@/core/rules/geometry';
import type { MapProbe } from './answers';
import { Emitter, toMapPoint } from './events';
import { layGround } from './ground';

type Camera = ReturnType<MapProbe['camera']>;

/** Options beyond these are taken and ignored. */
interface Options {
  zoomControl?: boolean;
  disableDoubleClickZoom?: boolean;
  draggableCursor?: string | null;
}

const AT_ONCE = { animate: false };

export class StandInMap extends Emitter {
  readonly leaflet: L.Map;
  /** Holds the plain dots. */
  readonly canvas: L.Renderer;
  /**
   * Marker.setMap adds and removes the entries; the map only asks them to describe themselves.
   */
  readonly markers = new Set<{ describe(): ReturnType<MapProbe['markers']>[number] }>();
  readonly #zoomButtons = L.control.zoom({
    position: 'bottomright',
    zoomInTitle: 'Acercar',
    zoomOutTitle: 'Alejar',
  });
  // Kept and answered, but north stays up.
  #heading = 0;
  #tilt = 0;

  constructor(element: HTMLElement, { center, zoom }: { center: LatLng; zoom: number }) {
    super();
    // Leaflet's own watch on the window's size is off because the observer below also sees changes
    // of the element alone. A zoomSnap of 0.25 lets a fit end at a zoom such as 14.75.
    const map = L.map(element, {
      center,
      zoom,
      minZoom: 3,
      maxZoom: 20,
      zoomSnap: 0.25,
      zoomControl: false,
      attributionControl: false,
      trackResize: false,
    });
    this.leaflet = map;
    element.classList.add('stand-in-map');
    layGround(map);
    // The pane has to be there before the canvas that names it is put on the map.
    map.createPane('dots', map.getPane('mapPane')).classList.add('stand-in-dots');
    this.canvas = L.canvas({ pane: 'dots' });
    this.#zoomButtons.addTo(map);
    map.on('click', ({ latlng }) => this.emit('click', { latLng: toMapPoint(latlng) }));
    map.on('dragstart', () => this.emit('dragstart'));
    // The observer, fitBounds and a resize triggered from outside all reach Leaflet through this
    // one listener.
    this.addListener('resize', () => map.invalidateSize(AT_ONCE));

    // Taking the element out of the document brings its size to zero, which calls the observer
    // too; isConnected tells that case from a real resize.
    const sizes = new ResizeObserver(() => {
      if (element.isConnected) return this.emit('resize');
      // Nobody tells a map that it is gone, and its keyboard handler hangs on the document.
      map.keyboard.disable();
      sizes.disconnect();
    });
    sizes.observe(element);

    element.mapProbe = {
      toPixel(point) {
        const { left, top } = element.getBoundingClientRect();
        // Counted from the map's corner, so the element's own place is added: 20, 30 in a map at
        // 100, 50 gives 120, 80.
        const { x, y } = map.latLngToContainerPoint(point);
        return { x: left + x, y: top + y };
      },
      camera: () => ({
        center: this.getCenter().toJSON(),
        zoom: map.getZoom(),
        heading: this.#heading,
        tilt: this.#tilt,
      }),
      markers: () => [...this.markers].map((marker) => marker.describe()),
    };
  }

  setOptions({ zoomControl, disableDoubleClickZoom, draggableCursor }: Options): void {
    const map = this.leaflet;
    // Each value is compared by itself because undefined means leave as it is. For the cursor,
    // null clears the inline style.
    if (zoomControl === true) this.#zoomButtons.addTo(map);
    if (zoomControl === false) this.#zoomButtons.remove();
    if (disableDoubleClickZoom === true) map.doubleClickZoom.disable();
    if (disableDoubleClickZoom === false) map.doubleClickZoom.enable();
    if (draggableCursor !== undefined) map.getContainer().style.cursor = draggableCursor ?? '';
  }

  getCenter = () => toMapPoint(this.leaflet.getCenter());
  getZoom = () => this.leaflet.getZoom();
  getHeading = () => this.#heading;
  getTilt = () => this.#tilt;

  moveCamera({ center, zoom, heading, tilt }: Partial<Camera>): void {
    // A heading of 0 is a value and is kept; only a missing one falls back to the last.
    this.#heading = heading ?? this.#heading;
    this.#tilt = tilt ?? this.#tilt;
    this.leaflet.setView(center ?? this.leaflet.getCenter(), zoom ?? this.getZoom(), AT_ONCE);
  }

  panTo(center: LatLng): void {
    this.moveCamera({ center });
  }

  setZoom(zoom: number): void {
    this.moveCamera({ zoom });
  }

  fitBounds(
    { north, south, east, west }: Record<'north' | 'south' | 'east' | 'west', number>,
    { top, right, bottom, left }: Record<'top' | 'right' | 'bottom' | 'left', number>,
  ): void {
    // The fit is worked out from the map's size, so Leaflet has to measure first; emit runs its
    // listeners before it returns.
    this.emit('resize');
    // Bounds around a single point would fit at any zoom; maxZoom stops them at 18 instead of the
    // map's 20.
    this.leaflet.fitBounds(L.latLngBounds([south, west], [north, east]), {
      ...AT_ONCE,
      maxZoom: 18,
      paddingTopLeft: [left, top],
      paddingBottomRight: [right, bottom],
    });
  }
}
