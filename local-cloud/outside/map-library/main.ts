// The map of the local cloud. It offers what src/routes/map/library/ calls of the provider's library, and no more.
import leafletStyles from 'leaflet/dist/leaflet.css?inline';
import { DirectionsService } from './directions';
import { Emitter, forgetField } from './events';
import ownStyles from './map.css?inline';
import { CIRCLE, Marker } from './marker';
import { Autocomplete } from './placeSuggestions';
import { scriptAddress } from './scriptAddress';
import { Polygon, Polyline } from './shapes';
import { StandInMap } from './standInMap';

class Point {
  constructor(
    readonly x: number,
    readonly y: number,
  ) {}
}

const maps = {
  Map: StandInMap,
  Marker,
  Polygon,
  Polyline,
  Point,
  DirectionsService,
  places: { Autocomplete },
  event: {
    // Sources that are not an Emitter are passed over without an error.
    trigger: (source: unknown, name: string) => source instanceof Emitter && source.emit(name),
    clearInstanceListeners: forgetField,
  },
  Animation: { DROP: 'drop' },
  ControlPosition: {},
  SymbolPath: { CIRCLE, FORWARD_CLOSED_ARROW: 'arrow' },
  TravelMode: { DRIVING: 'driving' },
};

const sheet = document.createElement('style');
// Leaflet's rules come first, so that the map's own rules win where both weigh the same.
sheet.textContent = leafletStyles + ownStyles;
document.head.append(sheet);
// Has to come before the callback below, whose code may use google.maps at once.
Object.assign(window, { google: { maps } });
// The page names its function in the script's address: with callback=ready this calls
// window.ready(). If the window has nothing under that name, no call is made.
Reflect.get(window, scriptAddress.searchParams.get('callback') ?? '')?.();
