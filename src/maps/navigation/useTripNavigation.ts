/*
 * Binds one trip navigator to a React component and brings the map back after a visit to Waze. The
 * navigator is created once; later props reach it through setSetting, and its state comes back
 * through useSyncExternalStore. Leaving for Waze saves the camera, a timely return raises
 * mapGeneration, and the next map object then gets that camera.
 */
import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react';
import { notifyResize } from '@/maps/library/mapView';
import type { MapCamera } from '@/maps/mapLibraryObjects';
import { createTripNavigator, type TripSetting } from '@/maps/navigation/tripNavigator';

/** Milliseconds. */
const WAZE_RETURN = 3_600_000;
const SECOND_RESIZE = 180;

/** The trip of one map dialog, and its hand-over to Waze. */
export function useTripNavigation({ map, target, isMobile }: TripSetting) {
  const [pilot] = useState(() => createTripNavigator({ map, target, isMobile }));
  const state = useSyncExternalStore(pilot.subscribe, pilot.readState);
  useEffect(() => pilot.setSetting({ map, target, isMobile }), [pilot, map, target, isMobile]);
  useEffect(() => pilot.release, [pilot]);

  // A phone drops the map's picture while another application is in front; a new number asks for a new map.
  const [mapGeneration, setMapGeneration] = useState(0);
  const handOff = useRef<{ time: number; hasLeft: boolean } | null>(null);
  const savedCamera = useRef<MapCamera | null>(null);

  const openInWaze = () => {
    savedCamera.current = {
      center: map?.getCenter()?.toJSON() ?? target,
      zoom: map?.getZoom() ?? 16,
      heading: map?.getHeading() ?? 0,
      tilt: map?.getTilt() ?? 0,
    };
    handOff.current = { time: Date.now(), hasLeft: false };
    location.assign(`waze://?ll=${encodeURIComponent(`${target.lat},${target.lng}`)}&navigate=yes`);
  };

  useEffect(() => {
    // The saved camera is used once, on the first map object that arrives after the hand-off.
    if (!map || !savedCamera.current) return;
    map.moveCamera(savedCamera.current);
    savedCamera.current = null;
  }, [map]);

  const resize = useEffectEvent(() => map && notifyResize(map));
  useEffect(() => {
    let frame = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const cancel = () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
    const handleReturn = () => {
      const waze = handOff.current;
      // One return can fire several of these events; cancelling first leaves a single pair of
      // resizes.
      cancel();
      if (document.hidden) {
        // Without this mark, a focus event before the page was ever hidden would count as a
        // return.
        if (waze) waze.hasLeft = true;
      } else if (waze?.hasLeft && Date.now() - waze.time < WAZE_RETURN) {
        handOff.current = null;
        setMapGeneration((generation) => generation + 1);
      } else {
        // A plain return, or one after more than an hour, keeps the map and only has it measured
        // again, the second time 180 ms later.
        frame = requestAnimationFrame(() => {
          resize();
          pilot.followCamera();
          timer = setTimeout(() => resize(), SECOND_RESIZE);
        });
      }
    };
    const life = new AbortController();
    for (const name of ['pageshow', 'focus', 'visibilitychange']) {
      window.addEventListener(name, handleReturn, { signal: life.signal });
    }
    return () => {
      life.abort();
      cancel();
    };
  }, [pilot]);

  return { pilot, state, mapGeneration, openInWaze };
}

export type TripNavigation = ReturnType<typeof useTripNavigation>;
