/*
 * Draws a marker in one of two ways: a plain dot as a circle on the map's shared canvas, anything
 * else as a pin with an SVG icon. The options stay in the Marker, and setMap reads them to choose
 * and build the layer; later changes work on that layer. Only pins pass on events and enter the
 * map's set of markers, from which the map's probe reads describe().
 */
import * as L from 'leaflet';
import type { LatLng } from '@/core/rules/geometry';
import { Emitter, toMapPoint } from './events';
import type { StandInMap } from './standInMap';

export const CIRCLE = 'M-1 0a1 1 0 0 0 2 0a1 1 0 0 0-2 0';

type Spot = { x: number; y: number };

interface Glyph {
  path: string;
  anchor?: Spot;
  labelOrigin?: Spot;
  scale: number;
  fillColor: string;
  fillOpacity: number;
  strokeColor: string;
  strokeOpacity: number;
  strokeWeight: number;
}

interface Options {
  position: LatLng;
  icon: Glyph;
  label?: { text: string; fontSize: string; fontWeight: string; color: string } | null;
  title?: string;
  zIndex?: number;
  clickable?: boolean;
  draggable?: boolean;
  animation?: string | null;
}

/** Pixels that a finger can hit. */
const REACH = 36;
const ORIGIN: Spot = { x: 0, y: 0 };

/**
 * SVG elements must be made in their namespace; from createElement they would be unknown HTML
 * elements and draw nothing.
 */
function svgElement(name: string, attributes: Record<string, string | number>): SVGElement {
  const element = document.createElementNS('http://www.w3.org/2000/svg', name);
  for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, String(value));
  return element;
}

function toIcon({ icon, label, title }: Options): L.DivIcon {
  const { anchor = ORIGIN, labelOrigin = ORIGIN, scale } = icon;
  // Takes the anchor to lie at half the width. An anchor x of 12 at scale 2 gives 48 pixels; at
  // scale 1 it gives 24, which is raised to 36.
  const size = Math.max(REACH, 2 * anchor.x * scale);
  // A pin stands on its tip, a circle lies about its middle.
  const [left, top] = [size / 2, icon.anchor ? anchor.y * scale : size / 2];
  // Turns a spot of the glyph into pixels of the icon, with the anchor landing on left and top.
  // With anchor 12, 22 and scale 2, left is 24 and top 44, so the glyph's 0, 0 lands on 0, 0.
  const place = ({ x, y }: Spot) =>
    `translate(${left + (x - anchor.x) * scale} ${top + (y - anchor.y) * scale})`;
  const picture = svgElement('svg', { width: size, height: size });
  // The transform scales the stroke along with the path, so its width is divided by the scale to
  // come out at strokeWeight pixels.
  picture.append(
    svgElement('path', {
      d: icon.path,
      transform: `${place(ORIGIN)} scale(${scale})`,
      fill: icon.fillColor,
      'fill-opacity': icon.fillOpacity,
      stroke: icon.strokeColor,
      'stroke-opacity': icon.strokeOpacity,
      'stroke-width': icon.strokeWeight / scale,
    }),
  );
  if (label) {
    const { text, color, fontSize, fontWeight } = label;
    const words = svgElement('text', {
      transform: place(labelOrigin),
      fill: color,
      'font-size': fontSize,
      'font-weight': fontWeight,
    });
    words.textContent = text;
    picture.append(words);
  }
  const html = document.createElement('div');
  html.append(picture);
  if (title) html.title = title;
  const className = 'stand-in-marker';
  return L.divIcon({ html, className, iconSize: [size, size], iconAnchor: [left, top] });
}

/**
 * An unset clickable does not make a dot, since markers take presses unless told otherwise.
 */
const isPlainDot = ({ icon, label, clickable, zIndex }: Options) =>
  icon.path === CIRCLE && !label && clickable === false && zIndex === undefined;

export class Marker extends Emitter {
  #options: Options;
  #map: StandInMap | null = null;
  #layer: L.Marker | L.CircleMarker | null = null;

  constructor(options: Options) {
    super();
    this.#options = options;
  }

  /**
   * The old layer and the entry in the old map's set go first, so a marker is on one map at most;
   * null only removes it. Dot or pin is decided here and holds until the next call.
   */
  setMap(map: StandInMap | null): void {
    this.#layer?.remove();
    this.#map?.markers.delete(this);
    this.#map = map;
    this.#layer = map && (isPlainDot(this.#options) ? this.#dot(map) : this.#pin(map));
    this.#dress();
  }

  setPosition(position: LatLng): void {
    // A new object, because the first one came from the caller and must not change under it.
    this.#options = { ...this.#options, position };
    this.#layer?.setLatLng(position);
  }

  setOptions(options: Partial<Options>): void {
    this.#options = { ...this.#options, ...options };
    if (this.#layer instanceof L.Marker) this.#layer.setIcon(toIcon(this.#options));
    // Has to follow setIcon, which writes the element's class anew and drops the one set in
    // #dress.
    this.#dress();
  }

  describe() {
    // A drag moves the layer but not the options, so the layer is asked first.
    const { lat, lng } = this.#layer?.getLatLng() ?? this.#options.position;
    return { lat, lng, label: this.#options.label?.text ?? '' };
  }

  #dot({ leaflet, canvas }: StandInMap): L.CircleMarker {
    const { position, icon } = this.#options;
    return L.circleMarker(position, {
      renderer: canvas,
      interactive: false,
      radius: icon.scale,
      fillColor: icon.fillColor,
      fillOpacity: icon.fillOpacity,
      color: icon.strokeColor,
      weight: icon.strokeWeight,
    }).addTo(leaflet);
  }

  #pin(map: StandInMap): L.Marker {
    const { position, animation } = this.#options;
    const pin = L.marker(position, { icon: toIcon(this.#options), keyboard: false });
    for (const name of ['click', 'contextmenu', 'drag', 'dragend']) {
      pin.on(name, () => this.emit(name, { latLng: toMapPoint(pin.getLatLng()) }));
    }
    pin.addTo(map.leaflet);
    map.markers.add(this);
    // Leaflet places the icon with transform; animating translate adds to that instead of
    // replacing it.
    const drop = { translate: ['0 -120px', '0 0'] };
    if (animation) pin.getElement()?.animate(drop, { duration: 300, easing: 'ease-in' });
    return pin;
  }

  /**
   * Applies the options that need no new icon. Dots and markers without a map are left alone.
   */
  #dress(): void {
    const pin = this.#layer;
    if (!(pin instanceof L.Marker)) return;
    const { zIndex = 0, clickable = true, draggable } = this.#options;
    // Leaflet stacks markers by their height on the screen. The factor makes zIndex outweigh that:
    // 2 becomes an offset of 2000.
    pin.setZIndexOffset(zIndex * 1000);
    // Without this class Leaflet's style sheet lets presses fall through the icon to what lies
    // below.
    pin.getElement()?.classList.toggle('leaflet-interactive', clickable);
    if (draggable) pin.dragging?.enable();
    else pin.dragging?.disable();
  }
}
