/*
 * Works the wallet figures out from two manifests and four scheduled payments, with no outflows,
 * so that the savings are all that profit loses.
 */
import { expect, test } from 'vitest';
import { readStoredManifest } from '@/core/records/storedManifest';
import { readStoredScheduledPayment } from '@/finance/planning/storedScheduledPayment';
import { computeWalletStats } from '@/finance/wallet/walletBalances';

test('The wallets hold what has come in, and the savings what was put aside', () => {
  const manifiestos = [
    { estado: 'FINALIZADO', recaudoTotal: 1000, costoMercanciaFinal: 700 },
    { estado: 'EN_CURSO', costoMercancia: 400 },
  ].map((fields, place) => readStoredManifest({ id: `m-${place}`, ...fields }));
  const saving = { origenGasto: 'Ahorro', monto: 50 };
  // Only the first two add to the savings, 50 whole and 20 in part: the pending one has nothing
  // paid, and a debt is never money put aside.
  const pagosProgramados = [
    { ...saving, estado: 'PAGADO', montoAbonado: 50 },
    { ...saving, estado: 'PARCIAL', montoAbonado: 20 },
    { ...saving, estado: 'PENDIENTE' },
    { ...saving, estado: 'PAGADO', tipoObligacion: 'DEUDA' },
  ].map((fields, place) => readStoredScheduledPayment({ id: `p-${place}`, ...fields }));
  const lists = { catalogo: [], pedidos: [], salidas: [], manifiestos, pagosProgramados };

  // The running manifest adds nothing, so costs stay at 700 and profit is 1000 - 700 - 70 = 230.
  expect(computeWalletStats(lists, '2026-06-10')).toMatchObject({
    balanceWalletCostos: 700,
    balanceWalletUtilidad: 230,
    totalAhorrado: 70,
  });
});
