import { expect, onTestFinished, test, vi } from 'vitest';
import { writeScopedJson } from '@/core/storage/scopedStorage';
import {
  isRouteSummariesCacheFresh,
  readRouteSummariesCache,
  refreshRouteSummaries,
  routeSummariesUpdatedEvent,
  subscribeOptimizedRouteSummaries,
} from '@/routes/services/routeSummaries';
import { layOut, removeDocuments, signInWith } from '../../../local-cloud/testing/testProject';

const path = (id: string | number) => `rutas_optimizadas_resumen/${id}`;
const summary = (day: number) => ({ fecha_creacion: new Date(2026, 0, day) });

test("The list follows other people's changes and keeps the routes that the feed doesn't see", async () => {
  await layOut({
    ...Object.fromEntries(Array.from({ length: 120 }, (_, day) => [path(day), summary(day)])),
    [path('sin-fecha')]: { nombre_ruta: { roto: true }, metricas: 'x' },
  });
  await signInWith(['visitas:ver']);
  writeScopedJson('gestor_rutas_resumen_v1', { version: 1, routes: [{ id: 'vieja' }, null] });
  expect(readRouteSummariesCache()).toMatchObject({ complete: false, routes: [{ id: 'vieja' }] });

  let ids: string[] = [];
  window.addEventListener(routeSummariesUpdatedEvent, ({ detail }) => {
    ids = detail.map(({ id }) => id);
  });
  onTestFinished(subscribeOptimizedRouteSummaries());
  await expect.poll(() => ids).toHaveLength(100);
  expect(isRouteSummariesCacheFresh(readRouteSummariesCache(), Date.now())).toBe(false);

  // From here on the browser's storage is full.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('QuotaExceededError');
  });
  const [all, same] = await Promise.all([refreshRouteSummaries(), refreshRouteSummaries()]);
  expect(same).toBe(all);
  expect(all.at(-1)).toMatchObject({
    id: 'sin-fecha',
    nombre_ruta: 'Ruta',
    fecha_creacion: null,
    metricas: { total_clientes: 0, km_totales: 0 },
  });
  const fetchedAt = readRouteSummariesCache()?.serverFetchedAt ?? 0;

  await layOut({ [path('nueva')]: summary(200) });
  await expect.poll(() => ids[0]).toBe('nueva');
  await removeDocuments(path(119));
  await expect.poll(() => ids).not.toContain('119');
  expect(ids).toHaveLength(121);
  expect(isRouteSummariesCacheFresh(readRouteSummariesCache(), fetchedAt + 599_999)).toBe(true);
  expect(isRouteSummariesCacheFresh(readRouteSummariesCache(), fetchedAt + 600_000)).toBe(false);
});
