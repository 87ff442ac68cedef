/*
 * Checks the shared-data hooks against a real test project: documents are laid out, hooks are
 * rendered, and both the screen state and the stored documents are compared. One administrator
 * signs in once for all tests. The documents outlive a single test and several tests use the
 * channel list, so each test first lays out what it depends on. Live answers come later than the
 * render, hence the waitFor calls before the expectations.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeAll, expect, test } from 'vitest';
import { DEFAULT_PAYROLL_RULE, type RemuneracionRule } from '@/core/records/remuneracionRule';
import type { Rol } from '@/core/records/rol';
import { mergeUserRemuneration } from '@/core/users/adminUsers';
import { saveConfigField } from '@/shell/data/configSavers';
import { useCachedList } from '@/shell/data/useCachedList';
import { useHistoricalLists } from '@/shell/data/useHistoricalLists';
import { useSharedData } from '@/shell/data/useSharedData';
import { useMainViews } from '@/shell/navigation/useMainViews';
import {
  layOut,
  removeDocuments,
  signInWith,
  stored,
  type TestPerson,
} from '../../../local-cloud/testing/testProject';

const ROLE: Rol = { id: 'administrador', nombre: 'Jefe', permissions: ['admin:full_access'] };
const CHANNELS = 'configuracion/maestroCanales';

let laura: TestPerson;
beforeAll(async () => {
  laura = await signInWith(ROLE.permissions, { username: 'Laura', roleId: ROLE.id });
});

/**
 * Mounts the complete hook for an administrator whose role is already resolved, so permitted lists
 * are not held back by an unknown role. Each call is a separate start of the app and has to be
 * unmounted by the test.
 */
const openApp = () =>
  renderHook(() => {
    const vistas = useMainViews({ usuarioSesion: laura.id, categoriaRol: 'admin' });
    return useSharedData({
      sesion: { user: laura.id, role: 'admin', roleId: ROLE.id },
      categoriaRol: 'admin',
      idRolEfectivo: ROLE.id,
      rolAsignado: ROLE,
      rolResuelto: true,
      vistas,
    });
  });

test('the lists are complete at once and follow the cloud', async () => {
  // The documents are incomplete: C-1 has no code of its own, 'viejo' carries a code that differs
  // from its id, and the settings hold a single switch.
  await layOut({
    'clientes/C-1': { nombre: 'Beta' },
    'clientes/viejo': { nombre: 'Alfa', codigo: 'C-2' },
    'configuracion/maestroPedidosStatuses': { items: [] },
    'configuracion/ofertasTipos': { tipos: [] },
    'configuracion/ajustesApp': { settings: { printSettings: { receipt: { showLogo: true } } } },
  });
  const { result, unmount } = openApp();
  await waitFor(() => expect(result.current.awaitedLists.orders).toBe(false));
  await waitFor(() => expect(result.current.appSettings.printSettings.receipt.showLogo).toBe(true));
  // Alfa comes before Beta, so C-2 leads, and C-1 takes its code from the document id. An empty
  // list of offer types stays empty, while an empty list of order statuses gives way to six
  // entries. The settings that the document lacks are filled in beside the stored one.
  expect(result.current).toMatchObject({
    clientes: [{ codigo: 'C-2' }, { codigo: 'C-1' }],
    tiposOfertas: [],
    pedidosStatuses: { length: 6 },
    appSettings: { companyName: 'Quorvel App', printSettings: { letter: { showSku: true } } },
  });

  // Adds one document to the two above, so the open hook has to reach three clients without being
  // mounted again.
  await layOut({ 'clientes/C-3': { nombre: 'Ceta' } });
  await waitFor(() => expect(result.current.clientes).toHaveLength(3));
  unmount();
});

test('an empty answer takes away the deleted offers, but no list that this browser keeps', async () => {
  await layOut({ 'ofertas/sin-nombre': { activo: true } });
  // Two hooks listen to the same collection and differ only in readCache; its mere presence marks
  // a list that this browser keeps.
  const openList = (readCache?: () => object[]) =>
    renderHook(() =>
      useCachedList<object>({
        collectionName: 'ofertas',
        normalize: (document) => document,
        readCache,
        user: laura.id,
        enabled: true,
      }),
    );
  const offers = openList();
  const kept = openList(() => []);
  for (const { result } of [offers, kept]) {
    await waitFor(() => expect(result.current.list).toHaveLength(1));
  }
  await removeDocuments('ofertas/sin-nombre');
  await waitFor(() => expect(offers.result.current.list).toEqual([]));
  // `received` shows that the empty answer has arrived. Without this wait the next expectation
  // could pass merely because nothing had come yet.
  await waitFor(() => expect(kept.result.current.received).toEqual([]));
  expect(kept.result.current.list).toHaveLength(1);
  offers.unmount();
  kept.unmount();
});

test('orders and visits that come before the users get their names afterwards', async () => {
  await layOut({
    'pedidos/P-1': { fecha: '2026-06-10', vendedorId: 'u-7', vendedorNombre: 'u-7' },
    'clientes_visitas/V-1': { fecha: '2026-06-10', usuarioId: 'u-7', mercaderistaNombre: 'Paula' },
  });
  // There is one user only, so users.slice(1) below is an empty list of the right type, and the
  // hook starts without names.
  const users = mergeUserRemuneration([{ id: 'u-7', username: 'Carlos', roleId: 'vendedor' }], []);
  const { result, rerender, unmount } = renderHook(
    ({ adminUsers }) =>
      useHistoricalLists({
        user: laura.id,
        categoriaRol: 'admin',
        vistas: useMainViews({ usuarioSesion: laura.id, categoriaRol: 'admin' }),
        adminUsers,
        withComments: false,
      }),
    { initialProps: { adminUsers: users.slice(1) } },
  );
  await waitFor(() => expect(result.current.sincronizacion.estadoCache).toBe('ready'));
  // With no user to look up, the order still shows the id u-7 that was stored as its name.
  expect(result.current.pedidos.pedidos).toMatchObject([{ vendedorNombre: 'u-7' }]);

  // Only the users change here. Carlos has to reach both the order and the visit, while the
  // visit's own mercaderistaNombre stays Paula.
  rerender({ adminUsers: users });
  await waitFor(() =>
    expect(result.current).toMatchObject({
      pedidos: { pedidos: [{ vendedorNombre: 'Carlos' }] },
      visitas: { visitas: [{ vendedorNombre: 'Carlos', mercaderistaNombre: 'Paula' }] },
    }),
  );
  unmount();
});

test('a saved list is there after a reload', async () => {
  const channels = [{ id: 'canal-1', nombre: 'TIENDA' }];
  await layOut({ [CHANNELS]: { items: [{ id: 'canal-0', nombre: 'PLAZA' }] } });
  const first = openApp();
  await waitFor(() => expect(first.result.current.canales).toMatchObject([{ id: 'canal-0' }]));
  await act(() => first.result.current.setCanales(channels));
  // toBe asks for the very array that was passed in: the saved list is on screen as soon as the
  // save has ended.
  expect(first.result.current.canales).toBe(channels);
  first.unmount();

  // A fresh mount takes the place of a reload; its list is a new array, hence toEqual.
  const second = openApp();
  await waitFor(() => expect(second.result.current.canales).toEqual(channels));
  second.unmount();
});

test('a list that could not be read is not written over', async () => {
  // Stands for the screen's state. `shown` is read anew at every save, so what setState put there
  // counts as seen in the next one.
  let shown: unknown = [];
  const save = (value: unknown) =>
    saveConfigField({
      documentId: 'maestroCanales',
      field: 'items',
      value,
      shown,
      setState: (next) => {
        shown = next;
      },
      readFailed: true,
    });

  const kept = [{ id: 'canal-1', nombre: 'TIENDA' }];
  await layOut({ [CHANNELS]: { items: kept, nota: 'otra' } });
  // The screen shows [] after a failed read while canal-1 is stored. The save is refused, and the
  // stored list comes on screen instead of being lost.
  await expect(save([{ id: 'canal-2', nombre: 'PLAZA' }])).rejects.toThrow('Ya están en pantalla');
  expect(shown).toEqual(kept);
  expect(await stored(CHANNELS)).toMatchObject({ items: kept });

  // Now the stored list has been seen, so the same kind of save passes. The neighbouring field
  // `nota` has to survive it.
  const reviewed = [...kept, { id: 'canal-2', nombre: 'PLAZA' }];
  await save(reviewed);
  expect(await stored(CHANNELS)).toEqual({ items: reviewed, nota: 'otra' });

  // With the document gone there is nothing to protect: the save passes and creates it anew,
  // without `nota`.
  await removeDocuments(CHANNELS);
  await save(kept);
  expect(await stored(CHANNELS)).toEqual({ items: kept });
});

test("a colleague's change comes on screen and is kept; one's own quick saves and a damaged list pass", async () => {
  const named = (nombre: string) => ({ id: nombre, nombre });
  // The null entry is the damage: it must neither reach the screen nor block the saves that
  // follow.
  await layOut({ [CHANNELS]: { items: [named('TIENDA'), null] } });
  const { result, unmount } = openApp();
  await waitFor(() => expect(result.current.canales).toEqual([named('TIENDA')]));
  const { setCanales } = result.current;
  // Both saves come from one render and start together. The second must not take the first for a
  // colleague's change; PLAZA, the later one, stays.
  await act(() => Promise.all([setCanales([named('BAR')]), setCanales([named('PLAZA')])]));
  expect(await stored(CHANNELS)).toEqual({ items: [named('PLAZA')] });

  const theirs = [named('PLAZA'), named('HOTEL')];
  await layOut({ [CHANNELS]: { items: theirs } });
  // The list was changed elsewhere after the last save here, so an empty list may not replace it.
  // The refusal also brings the colleague's two entries on screen.
  await act(() => expect(result.current.setCanales([])).rejects.toThrow('Otro usuario modificó'));
  expect(result.current.canales).toEqual(theirs);
  expect(await stored(CHANNELS)).toEqual({ items: theirs });

  // Made after seeing the newer list, the same user's next save goes through.
  await act(() => result.current.setCanales([named('HOTEL')]));
  expect(await stored(CHANNELS)).toEqual({ items: [named('HOTEL')] });
  unmount();
});

test('pay rules are stored over the list of which they were made, and over no newer one', async () => {
  const rule = (userId: string) => ({ ...DEFAULT_PAYROLL_RULE, userId, roleId: 'vendedor' });
  const path = 'configuracion/remuneracionRules';
  const [ana, luis, eva] = [rule('ana'), rule('luis'), rule('eva')];
  await layOut({ [path]: { rules: [ana] } });
  const { result, unmount } = openApp();
  // The second argument is the list from which the new one was made; it stays [ana] for both
  // saves.
  const save = (rules: RemuneracionRule[]) => result.current.setRemuneracionRules(rules, [ana]);
  await act(() => save([ana, luis]));
  // By now [ana, luis] is stored, which is no longer the base [ana], so the save with eva is
  // refused and luis stays.
  await act(() => expect(save([ana, eva])).rejects.toThrow('Otro usuario modificó'));
  expect(await stored(path)).toMatchObject({ rules: [{ userId: 'ana' }, { userId: 'luis' }] });
  unmount();
});

test('an entry that was taken out of the messages is gone', async () => {
  await layOut({ 'configuracion/maestroMensajes': { items: { UNO: '1', DOS: '2' } } });
  const { result, unmount } = openApp();
  await waitFor(() => expect(result.current.appMessages.DOS).toBe('2'));
  // The map is replaced as a whole. A merge would leave DOS in the document, and the strict
  // toEqual below would fail.
  await act(() => result.current.setAppMessages({ UNO: 'uno' }));
  expect(await stored('configuracion/maestroMensajes')).toEqual({ items: { UNO: 'uno' } });
  unmount();
});
