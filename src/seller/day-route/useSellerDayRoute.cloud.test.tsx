/*
 * Runs the day-route hook against a test cloud with real documents, and checks what it returns and
 * what it leaves in device storage. Each test lays out routes for its own seller, so neither the
 * live queries nor the cached copies mix. The second test needs its order: the copy written before
 * the unmount is what the start without network reads.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { disableNetwork, enableNetwork } from 'firebase/firestore';
import { beforeAll, expect, test } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { listScopedKeys, readScopedJson } from '@/core/storage/scopedStorage';
import { readCandidate } from '@/seller/day-route/sellerRouteCandidates';
import type { DatosRutaVendedor } from '@/seller/day-route/sellerRouteData';
import { type SellerDayRouteInput, useSellerDayRoute } from '@/seller/day-route/useSellerDayRoute';
import { layOut, removeDocuments, signInWith } from '../../../local-cloud/testing/testProject';

const DAY = '2026-06-10';
const clientes = [{ id: 'C-1', codigo: 'C-1', nombre: 'Ana', nombre_negocio: 'Tienda Ana' }];
const cached = (user: string) => readScopedJson(`app_cached_vendor_route_v1:${user}:${DAY}`);

beforeAll(async () => void (await signInWith([])));

/**
 * Props given to `rerender` replace `first` whole, so `rerender({})` goes back to `DAY`. `frames`
 * keeps each render, even those that `waitFor` would miss.
 */
function open(usuarioId: string, first: Partial<SellerDayRouteInput> = {}) {
  const input = {
    ...{ habilitado: true, usuarioId, nombreSesion: `Nombre ${usuarioId}`, fecha: DAY },
    ...{ usuarios: [], cargandoUsuarios: false, clientes },
  };
  const frames: DatosRutaVendedor[] = [];
  const hook = renderHook(
    (more) => {
      const data = useSellerDayRoute({ ...input, ...more });
      frames.push(data);
      return data;
    },
    { initialProps: first },
  );
  return { ...hook, frames };
}

test("the route follows the office and the date, and only the day's copy stays on the device", async () => {
  const route = { vendedor_id: 'ana', activa: true, clientes_ordenados: [{ id: 'C-1' }] };
  await layOut({
    'rutas_optimizadas/ayer': { ...route, fecha: '2026-06-09' },
    'rutas_optimizadas/hoy': { ...route, fecha: DAY },
  });
  const { result, rerender } = open('ana', { fecha: '2026-06-09' });
  expect(result.current.cargandoRuta).toBe(true);
  await waitFor(() => expect(result.current.rutaActiva?.id).toBe('ayer'));

  rerender({});
  // The state is renewed during the render itself, so yesterday's route is gone before any answer
  // for the new day.
  expect(result.current).toMatchObject({ rutaActiva: null, claveSolicitudActual: `ana::${DAY}` });
  // The live query has no date filter, so the pool holds both days.
  await waitFor(() => expect(result.current.historialRutas).toHaveLength(2));
  await waitFor(() => expect(cached('ana')).toMatchObject({ id: 'hoy' }));
  expect(listScopedKeys('app_cached_vendor_route_v1:ana:')).toHaveLength(1);

  // The lookup still holds its copy of `hoy`; only the live answer from the server withdraws it.
  await removeDocuments('rutas_optimizadas/hoy');
  await waitFor(() => expect(result.current.rutaActiva).toBeNull());
  await waitFor(() => expect(cached('ana')).toBeNull());

  rerender({ habilitado: false });
  const off = result.current;
  expect(off).toMatchObject({ historialRutas: [], cargandoRuta: false, claveSolicitudActual: '' });
  // The new empty list must not produce a new result while the hook is off.
  rerender({ habilitado: false, clientes: [] });
  expect(result.current).toBe(off);
});

test('a day route found by name keeps a local change, and is there at a start without signal', async () => {
  await layOut({
    'rutas/vieja': { vendedor_asignado: 'Nombre eva', fecha: DAY, clientes: [{ id: 'C-1' }] },
  });
  const first = open('eva');
  await waitFor(() => expect(first.result.current.rutaMostrada).toHaveLength(1));
  const { rutaActiva, actualizarRutaLocal } = first.result.current;
  const changed = readCandidate({ ...rutaActiva, clientes: [{ id: 'C-1' }, { id: 'C-2' }] });
  act(() => actualizarRutaLocal(changed));
  // This makes the live query deliver again, which would bring back the lookup's single client had
  // the change not been noted there.
  await layOut({ 'rutas_optimizadas/otra': { vendedor_id: 'eva', fecha: '2026-06-12' } });
  await waitFor(() => expect(first.result.current.historialRutas).toHaveLength(2));
  expect(first.result.current.rutaMostrada).toHaveLength(2);
  first.unmount();

  await disableNetwork(db);
  // Without clients, "Tienda Ana" can only come from the details saved with the cached route.
  const { result, frames } = open('eva', { clientes: [] });
  expect(frames[0]).toMatchObject({
    cargandoRuta: false,
    rutaMostrada: [{ cliente: 'Tienda Ana' }, { cliente_id: 'C-2' }],
  });
  await waitFor(() => expect(frames.length).toBeGreaterThan(1));
  await enableNetwork(db);
  // The change was never saved to the cloud, so the repeated lookup brings the rows from two back
  // to one.
  await waitFor(() => expect(result.current.rutaMostrada).toHaveLength(1));
  expect(frames.every((frame) => frame.rutaActiva?.id === 'vieja')).toBe(true);
});
