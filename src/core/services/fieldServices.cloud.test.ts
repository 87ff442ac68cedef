/*
 * Runs the daily summary service against a local cloud started for these tests. The page has to
 * carry the server's address before the client modules are imported, hence the imports in the
 * middle of the code.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud({ access: 'open' });
afterAll(async () => {
  // The client closes its connections while the server is still there to answer.
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'campo', demoProject: '', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
const { doc, getDocFromServer, terminate } = await import('firebase/firestore');
const { db } = await import('@/core/cloud/cloudClient');
const { saveVendedorSummary } = await import('@/core/services/dailySummaries');

test('two summaries of one day become one document; one that names no document is reported', async () => {
  const day = { vendedorId: 'u-10', fecha: '2026-06-10' };
  expect(await saveVendedorSummary({ ...day, zona: 'Norte', comentarios: 'a' })).toBe(true);
  // The undefined zona must leave the stored "Norte" alone, while the new comment replaces the old
  // one.
  expect(await saveVendedorSummary({ ...day, zona: undefined, comentarios: 'b' })).toBe(true);
  const stored = await getDocFromServer(doc(db, 'resumenes_diarios/u-10_2026-06-10'));
  expect(stored.data()).toMatchObject({ ...day, id: stored.id, zona: 'Norte', comentarios: 'b' });

  const log = vi.spyOn(console, 'error').mockReturnValue();
  // The slash splits the id into two path segments, which can't name a document.
  expect(await saveVendedorSummary({ ...day, docId: 'a/b' })).toBe(false);
  expect(log).toHaveBeenCalled();
});
