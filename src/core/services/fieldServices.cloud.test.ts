import { afterAll, expect, test, vi } from 'vitest';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud({ access: 'open' });
afterAll(async () => {
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'campo', demoProject: '', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
const { doc, getDocFromServer, setDoc, terminate } = await import('firebase/firestore');
const { db } = await import('@/core/cloud/cloudClient');
const { saveVendedorSummary } = await import('@/core/services/dailySummaries');
const { getSellerMonthlyMetrics } = await import('@/seller/controller/sellerMetrics');

test('two summaries of one day become one document; one that names no document is reported', async () => {
  const day = { vendedorId: 'u-10', fecha: '2026-06-10' };
  expect(await saveVendedorSummary({ ...day, zona: 'Norte', comentarios: 'a' })).toBe(true);
  expect(await saveVendedorSummary({ ...day, zona: undefined, comentarios: 'b' })).toBe(true);
  const stored = await getDocFromServer(doc(db, 'resumenes_diarios/u-10_2026-06-10'));
  expect(stored.data()).toMatchObject({ ...day, id: stored.id, zona: 'Norte', comentarios: 'b' });

  const log = vi.spyOn(console, 'error').mockReturnValue();
  expect(await saveVendedorSummary({ ...day, docId: 'a/b' })).toBe(false);
  expect(log).toHaveBeenCalled();
});

test("a seller's month on 10 June: 19 working days, 13 of them left", async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 5, 10, 10) });
  await setDoc(doc(db, 'usuarios/u-10'), {
    meta_mensual: 12_000_000,
    remuneracionRules: [
      { nombre: 'Bono 30', umbral: 30, valor: 100_000 },
      { nombre: 'Bono 50', umbral: 50, valor: 200_000 },
    ],
  });
  const orders = [
    ['2026-06-02', 1_500_000, 'ENTREGADO'],
    ['2026-06-05', 2_000_000, 'FACTURADO'],
    ['2026-06-10', 650_000, 'PENDIENTE'],
    ['2026-06-10', 1_000_000, 'ANULADO'],
    ['2026-05-31', 5_000_000, 'ENTREGADO'],
  ];
  for (const [index, [fecha, total, estado]] of orders.entries()) {
    await setDoc(doc(db, `pedidos/p${index}`), { vendedorId: 'u-10', fecha, total, estado });
  }

  const { metrics, incentives } = await getSellerMonthlyMetrics('u-10');
  expect(metrics).toEqual({
    metaMensual: 12_000_000,
    metaDiaria: 603_846,
    ventasMesAcumulado: 4_150_000,
    ventasDiaAcumulado: 650_000,
    sueldoBase: 0,
    comisionEstimada: 100_000,
    cumplimientoPct: expect.closeTo(34.58, 2),
  });
  expect(incentives.map(({ nombreIncentivo, estado }) => [nombreIncentivo, estado])).toEqual([
    ['Bono 30', 'GANADO'],
    ['Bono 50', 'PENDIENTE'],
  ]);
});
