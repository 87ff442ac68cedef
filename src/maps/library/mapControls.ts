import { mapsMapId } from '@/maps/mapSettings';

/** "bare": a dialog lays its own buttons over the map. "full": the library's controls, for work on the map itself. */
export type MapControls = 'bare' | 'full';

/** What can be given only when the map is made. */
export function fixedOptions(controls: MapControls, isNarrow: boolean): google.maps.MapOptions {
  if (controls === 'full') return { controlSize: isNarrow ? 36 : 40 };
  return {
    mapTypeControl: false,
    streetViewControl: false,
    fullscreenControl: false,
    rotateControl: false,
    cameraControl: false,
    headingInteractionEnabled: false,
    tiltInteractionEnabled: false,
    isFractionalZoomEnabled: true,
    renderingType: google.maps.RenderingType?.VECTOR,
    ...(mapsMapId && { mapId: mapsMapId }),
  };
}

/** What follows the width of the screen. */
export function liveOptions(controls: MapControls, isNarrow: boolean): google.maps.MapOptions {
  if (controls === 'bare') {
    return {
      zoomControl: !isNarrow,
      gestureHandling: isNarrow ? 'greedy' : 'auto',
      scrollwheel: true,
      disableDoubleClickZoom: false,
      keyboardShortcuts: true,
    };
  }
  const { TOP_RIGHT, RIGHT_TOP, RIGHT_BOTTOM } = google.maps.ControlPosition;
  return {
    mapTypeControlOptions: { position: TOP_RIGHT },
    fullscreenControlOptions: { position: isNarrow ? TOP_RIGHT : RIGHT_TOP },
    streetViewControlOptions: { position: RIGHT_BOTTOM },
    // A click on a shop's icon would open its card in place of adding a corner.
    clickableIcons: false,
  };
}
