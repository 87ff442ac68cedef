import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { repairOutdatedClientZones } from '@/routes/zones/zoneRepair';
import { loadZones, rememberedZones, sortZones } from '@/routes/zones/zoneStore';

/** The saved zones, and the repair of their clients in the background. */
export function useZoneList(pool: readonly Cliente[]) {
  const [zones, setZones] = useState(rememberedZones.get);
  const [read, setRead] = useState<'pending' | 'done' | 'failed'>('pending');
  const [writing, setWriting] = useState(0);
  const memory = useRef({ signature: '', writes: 0 });

  const change = (update: (zones: ZonaDistribucion[]) => ZonaDistribucion[]) => {
    rememberedZones.set(sortZones(update(rememberedZones.get())));
    setZones(rememberedZones.get());
  };
  const reload = async () => {
    const before = rememberedZones.get();
    const loaded = await loadZones().catch(() => null);
    // A list that was changed meanwhile is newer than this answer.
    if (loaded && before === rememberedZones.get()) change(() => loaded);
    else setZones(rememberedZones.get());
    if (!loaded) showErrorAlert('Error al cargar las zonas del mapa');
    setRead(loaded ? 'done' : 'failed');
  };
  /** The repair rests until the work has ended. */
  const write = <T>(work: () => Promise<T>) => {
    memory.current.writes += 1;
    setWriting((count) => count + 1);
    return work().finally(() => setWriting((count) => count - 1));
  };

  const open = useEffectEvent(reload);
  useEffect(() => void open(), []);
  useEffect(() => {
    if (read === 'done' && writing === 0)
      void repairOutdatedClientZones(pool, zones, memory.current);
  }, [pool, zones, read, writing]);

  return { zones, loading: read === 'pending', change, reload, write };
}
