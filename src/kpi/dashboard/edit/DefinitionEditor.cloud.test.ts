/*
 * Runs the definition editor against a test store and compares two things after each step: the
 * list that the editor hands back and the documents really stored. `openEditor` empties the
 * collection, lays out the documents, signs in with one right and gives the editor its list. That
 * list then changes through the editor's callback alone, so a later `layOut` plays a colleague
 * whose write the editor hasn't seen. Signing in with another right decides whether writes are
 * accepted.
 */
import { collection, getDocsFromServer, orderBy, query } from 'firebase/firestore';
import { expect, test, vi } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { alertModalRef } from '@/core/messages/alertService';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DefinitionEditor } from '@/kpi/dashboard/edit/DefinitionEditor';
import { PHONE_SWITCH } from '@/kpi/dashboard/edit/visibilitySwitches';
import { aDefinition } from '@/testing/sampleIndicators';
import {
  layOut,
  removeDocuments,
  signInWith,
  storedIn,
} from '../../../../local-cloud/testing/testProject';

/**
 * Read from the server, so that a write still waiting in the local cache can't pass for a stored
 * one. Firestore leaves documents without an `order` out of such a query.
 */
const readStored = async () =>
  snapshotRecords(
    await getDocsFromServer(query(collection(db, 'sys_kpi_definitions'), orderBy('order'))),
  ).map(readStoredDefinition);

/** An editor whose list doesn't hear of what others write. */
async function openEditor(
  stored: Record<string, Partial<SysKpiDefinition>>,
  right: PermissionId = 'kpi:editar_config',
) {
  // The position in `stored` becomes the `order` and the id the label, unless the fields name
  // their own: `{ a: {}, b: {} }` gives a 0 and b 1.
  const documents = Object.entries(stored).map(([id, fields], order) => [
    `sys_kpi_definitions/${id}`,
    { ...aDefinition({ label: id, order, ...fields }) },
  ]);
  // The tests share one collection, so what an earlier one left must go first.
  const earlier = await storedIn('sys_kpi_definitions');
  await removeDocuments(...earlier.map(({ id }) => `sys_kpi_definitions/${id}`));
  await layOut(Object.fromEntries(documents));
  await signInWith([right]);
  const show = vi.fn();
  // Messages to the user end up in `show`, where a test can read them.
  alertModalRef.current = { show, confirm() {} };
  const host = { kpis: await readStored() };
  const editor = new DefinitionEditor();
  editor.follow(host.kpis, (kpis) => {
    host.kpis = kpis;
  });
  return { editor, host, show };
}

const atDesk = { view: 'GLOBAL', editOrder: 'desktop' } as const;

test('two new cards saved at once are both there, once each', async () => {
  const { editor, host } = await openEditor({});
  // Both saves start before either has finished. The undefined description is there because
  // Firestore by default refuses such a value, so it has to be stripped on the way.
  await Promise.all(
    ['Una', 'Otra'].map((label, order) =>
      editor.save({ ...atDesk, record: aDefinition({ label, order, description: undefined }) }),
    ),
  );
  const stored = await readStored();
  // Equal id lists show that the editor's cards carry the ids of their documents and that neither
  // card was added twice.
  expect(stored.map(({ id }) => id)).toEqual(host.kpis.map(({ id }) => id));
  expect(stored).toMatchObject([
    { label: 'Una', active: true, showInDashboard: true, showInInicio: false },
    { label: 'Otra', createdAt: expect.anything() },
  ]);
});

test('drops and switches write only their own fields, and bring nothing back that was deleted', async () => {
  const { editor, host } = await openEditor({ a: {}, b: { mobileOrder: 9 }, c: {}, hidden: {} });
  // The editor's copy of 'a' still has the old label, so writing the whole card would undo this
  // rename.
  await layOut({ 'sys_kpi_definitions/a': { ...aDefinition({ label: 'Renamed', order: 0 }) } });
  // Dropping 'c' on 'a' turns a, b, c into c, a, b, with orders 0, 1 and 2. The drop isn't
  // awaited, yet its write has to be in the store once the next two calls are done.
  editor.drop({ shown: host.kpis.slice(0, 3), draggedId: 'c', targetId: 'a', ...atDesk });
  await Promise.all([editor.toggle('a', PHONE_SWITCH), editor.remove('hidden')]);
  // `toMatchObject` also compares the length of an array, so a returning 'hidden' would fail here.
  expect(await readStored()).toMatchObject([
    { id: 'c', order: 0, mobileOrder: 0 },
    { id: 'a', order: 1, label: 'Renamed', hideOnMobile: true },
    { id: 'b', order: 2, mobileOrder: 9 },
  ]);
});

test("an edit in the phone's order leaves the desk's card alone", async () => {
  const { editor } = await openEditor({ a: { showInInicio: true } });
  const record = aDefinition({ id: 'a', label: 'Hoy', order: 7, hideOnMobile: true });
  await editor.save({ record, view: 'GLOBAL', editOrder: 'mobile' });
  const [stored] = await readStored();
  // Label 'Hoy' and order 7 stay out of the desk's fields; the phone switch alone is stored at the
  // top level.
  expect(stored).toMatchObject({ label: 'a', order: 0, hideOnMobile: true, showInInicio: true });
  expect(stored).not.toHaveProperty('showInDashboard');
  // The phone's version is kept here, without the record's id and order.
  expect(stored?.mobileConfig).toEqual(aDefinition({ label: 'Hoy', hideOnMobile: true }));
});

test('a new cycle card goes into the cycle that holds, keeps its challenge and ends the others', async () => {
  const fieldKey = 'sys_ciclo_comercial';
  const { editor, show } = await openEditor({
    holds: { fieldKey, showInInicio: true, isChallenge: true, challengeTargetValue: 9 },
    second: { fieldKey },
  });
  // The record has no id, yet no third document may appear: it is written into 'holds'. Its
  // `isChallenge: false` doesn't end the stored challenge, and its target of 5 is stored as 0.
  const record = aDefinition({ fieldKey, label: 'Nuevo', isChallenge: false, targetValue: 5 });
  await editor.save({ ...atDesk, record });
  expect(await readStored()).toMatchObject([
    { id: 'holds', label: 'Nuevo', targetValue: 0, showInInicio: true, isChallenge: true },
    { id: 'second', active: false, isCommercialCycle: false },
  ]);
  expect(show).toHaveBeenCalledWith(expect.stringContaining('Se desactivaron ciclos'), 'warning');
});

test("a builder's save keeps what a colleague has changed elsewhere, also after a failed try", async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { editor, host } = await openEditor({ a: { targetValue: 5 } }, 'kpi:ver_config');
  const opened = aDefinition(host.kpis[0]);
  // Refused for want of the right, but the new label stays in the editor's list.
  await editor.save({ ...atDesk, opened, record: { ...opened, label: 'Ventas' } });
  await layOut({ 'sys_kpi_definitions/a': { ...aDefinition({ order: 0, targetValue: 9 }) } });
  await signInWith(['kpi:editar_config']);
  // Here `opened` and `record` both have the label 'Ventas', so comparing them shows the
  // description alone as changed. The label must be remembered from the failed try. The target is
  // still 5 in this copy and mustn't overwrite the colleague's 9.
  const again = aDefinition(host.kpis[0]);
  await editor.save({ ...atDesk, opened: again, record: { ...again, description: 'Del mes' } });
  expect(await readStored()).toMatchObject([
    { label: 'Ventas', description: 'Del mes', targetValue: 9 },
  ]);
});

test('two presses make one copy, under the first free name', async () => {
  // The second card takes the name 'Ventas (Copia)' despite its capitals, so the first free one is
  // 'Ventas (Copia 2)'.
  const { editor } = await openEditor({ Ventas: {}, 'VENTAS (COPIA)': {} });
  await Promise.all([editor.duplicate('Ventas'), editor.duplicate('Ventas')]);
  expect((await readStored()).slice(2)).toMatchObject([{ label: 'Ventas (Copia 2)', order: 2 }]);
});

test('without the right nothing is written: a switch goes back, a design stays to be saved again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { editor, host, show } = await openEditor({ a: {} }, 'kpi:ver_config');
  await editor.toggle('a', PHONE_SWITCH);
  await editor.remove('a');
  await editor.save({ ...atDesk, record: aDefinition({ label: 'Nueva' }) });
  expect(show.mock.calls.map(([text]) => text.split(':')[0])).toEqual([
    'Error actualizando visibilidad móvil',
    'Error eliminando indicador',
    'Error guardando KPI',
  ]);
  // The switch is back at false and 'a' is still listed, while the unsaved 'Nueva' remains
  // although the store has one document.
  expect(host.kpis).toMatchObject([{ hideOnMobile: false }, { label: 'Nueva' }]);
  expect(await readStored()).toHaveLength(1);

  await signInWith(['kpi:editar_config']);
  // The second try starts from the card kept in the list and must make exactly one document.
  await editor.save({ ...atDesk, record: aDefinition(host.kpis[1]) });
  expect((await readStored()).map(({ label }) => label)).toEqual(['a', 'Nueva']);
});
