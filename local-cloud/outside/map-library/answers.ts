// What the local cloud and its map in the browser tell each other.
import type { LatLng } from '@/core/rules/geometry';

export interface NamedPoint extends LatLng {
  name: string;
}

/** Built into the map's script. */
export interface Ground {
  barrios: NamedPoint[];
  towns: NamedPoint[];
  /** Address of street tiles with {z}, {x} and {y}; '' for plain ground. */
  tilesUrl: string;
}

export interface Measure {
  text: string;
  /** Metres or seconds. */
  value: number;
}

export interface Step {
  instructions: string;
  maneuver: string;
  distance: Measure;
  from: LatLng;
  to: LatLng;
}

export interface Leg {
  distance: Measure;
  duration: Measure;
  steps: Step[];
}

export interface Directions {
  status: 'OK' | 'ZERO_RESULTS' | 'INVALID_REQUEST';
  legs: Leg[];
}

/** What journeys may ask of a map. */
export interface MapProbe {
  /** Pixels from the top left of the window. */
  toPixel(point: LatLng): { x: number; y: number };
  camera(): { center: LatLng; zoom: number; heading: number; tilt: number };
  /** All markers but the plain dots. */
  markers(): (LatLng & { label: string })[];
}

declare global {
  interface Element {
    mapProbe?: MapProbe;
  }
}
