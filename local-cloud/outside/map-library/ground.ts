/*
 * Lays the backdrop of a map: street tiles if an address for them was built in, else a plain grid
 * with place names. On the grid the names follow the zoom, with barrios and towns in two layers
 * that take turns. A label in the corner is added in both cases.
 */
import * as L from 'leaflet';
import type { Ground, NamedPoint } from './answers';

declare const __GROUND__: Ground;

/** From this zoom on barrios are named, below it towns. */
const BARRIOS_FROM = 13;

/** Leaflet takes a string for HTML, so words go to it inside an element. */
export function textElement(text: string, className = ''): HTMLElement {
  return Object.assign(document.createElement('span'), { textContent: text, className });
}

class Grid extends L.GridLayer {
  protected override createTile(): HTMLElement {
    return L.DomUtil.create('div', 'stand-in-grid');
  }
}

const names = (places: readonly NamedPoint[]) =>
  L.layerGroup(
    places.map(({ name, lat, lng }) =>
      L.marker([lat, lng], {
        icon: L.divIcon({ html: textElement(name), className: 'stand-in-name', iconSize: [0, 0] }),
        pane: 'names',
        interactive: false,
        keyboard: false,
      }),
    ),
  );

/** What lies under all drawings. */
export function layGround(map: L.Map): void {
  const { barrios, towns, tilesUrl } = __GROUND__;
  const tilesHost = tilesUrl.split('/')[2];
  const label = new L.Control({ position: 'bottomleft' });
  label.onAdd = () =>
    textElement(tilesHost ? `Mapa de prueba · ${tilesHost}` : 'Mapa de prueba', 'stand-in-label');
  label.addTo(map);
  if (tilesUrl) {
    L.tileLayer(tilesUrl, { maxNativeZoom: 19, maxZoom: map.getMaxZoom() }).addTo(map);
    return;
  }

  new Grid().addTo(map);
  // Leaflet keeps tiles at 200 and shapes at 400, so names lie over the grid and under the
  // drawings.
  map.createPane('names').style.zIndex = '300';
  const [near, far] = [names(barrios), names(towns)];
  const showNames = () => {
    const isNear = map.getZoom() >= BARRIOS_FROM;
    map.removeLayer(isNear ? far : near).addLayer(isNear ? near : far);
  };
  map.on('zoomend', showNames);
  // The map got its first zoom before this listener was added, so the first layer is chosen by
  // hand.
  showNames();
}
