import { useEffect, useState } from 'react';
import { buildSettings } from '@/core/cloud/buildSettings';
import { hasMapsApiKey, mapsApiKey, mapsApiVersion } from '@/maps/mapSettings';

declare global {
  interface Window {
    /** Called by the map library once it can be used. */
    solvaneMapsReady?: () => void;
  }
}

let isReady = false;
let loading: Promise<void> | null = null;

function addScript(): Promise<void> {
  const wishes = new URLSearchParams({
    key: mapsApiKey,
    v: mapsApiVersion,
    libraries: 'places',
    language: 'es',
    region: 'CO',
    loading: 'async',
    callback: 'solvaneMapsReady',
  });
  const script = document.createElement('script');
  script.id = 'google-map-script';
  script.src = `${buildSettings.mapsLibraryUrl}?${wishes}`;
  return new Promise((resolve, reject) => {
    window.solvaneMapsReady = () => {
      isReady = true;
      resolve();
    };
    script.onerror = () => {
      // The next map that opens asks again.
      script.remove();
      loading = null;
      reject(new Error('No se pudo cargar el mapa.'));
    };
    document.head.append(script);
  });
}

function loadMapsLibrary(): Promise<void> {
  loading ??= addScript();
  return loading;
}

/** Loads the map library once for the whole page; without a maps key it never loads. */
export function useMapsLibrary(): { isLoaded: boolean; loadError: Error | null } {
  const [isLoaded, setIsLoaded] = useState(() => isReady);
  const [loadError, setLoadError] = useState<Error | null>(null);
  useEffect(() => {
    if (hasMapsApiKey) loadMapsLibrary().then(() => setIsLoaded(true), setLoadError);
  }, []);
  return { isLoaded, loadError };
}
