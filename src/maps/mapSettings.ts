import { buildSettings } from '@/core/cloud/buildSettings';
import type { LatLng } from '@/core/rules/geometry';

export const mapsApiKey = buildSettings.googleMapsApiKey;

/** Without a key the dialog shows a notice and the zone manager stays closed. */
export const hasMapsApiKey = mapsApiKey !== '';

/** Style of the map; '' for the provider's own. */
export const mapsMapId = buildSettings.googleMapsMapId;

/** Version of the map library that is requested. */
export const mapsApiVersion = '3.63';

export const DEFAULT_MAP_CENTER: Readonly<LatLng> = { lat: 4.4389, lng: -75.2322 };
