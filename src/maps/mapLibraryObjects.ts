import type { LatLng } from '@/core/rules/geometry';

// What the screens know of the map library. Only `library/` touches the library's own objects.

interface MapPoint {
  toJSON(): LatLng;
}

export interface MapCamera {
  center: LatLng;
  zoom: number;
  /** Degrees, 0 to 360. */
  heading: number;
  tilt: number;
}

/** The library's map fits this. */
export interface MapObject {
  getCenter(): MapPoint | undefined;
  getZoom(): number | undefined;
  getHeading(): number | undefined;
  getTilt(): number | undefined;
  moveCamera(camera: Partial<MapCamera>): void;
  panTo(position: LatLng): void;
  setZoom(zoom: number): void;
  fitBounds(
    bounds: Record<'north' | 'south' | 'east' | 'west', number>,
    padding?: Record<'top' | 'right' | 'bottom' | 'left', number>,
  ): void;
}

export interface DirectionsStep {
  /** Formatted text from outside: show it through `StepInstruction` only. */
  instructions: string;
  maneuver: string;
  distanceText: string;
  end: LatLng;
  path: LatLng[];
}

/** The way from one stop to the next. */
export interface DirectionsLeg {
  distanceMeters: number;
  durationSeconds: number;
  /** As the service words them; '' when it doesn't. */
  distanceText: string;
  durationText: string;
  steps: DirectionsStep[];
}

export interface DirectionsAnswer {
  legs: DirectionsLeg[];
  /** The whole way, smoothed. */
  overviewPath: LatLng[];
}
