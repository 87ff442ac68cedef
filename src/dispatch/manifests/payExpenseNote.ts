import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { getManifestReference, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { ManifestTariff } from '@/dispatch/manifests/manifestTariff';

/** Grouped as the device writes numbers. */
const pesos = (amount: number) => `$${formatDeviceCount(amount)}`;

/** What the deliverer's pay is made of. */
export function describePayParts(tariff: ManifestTariff, isPaidByPoint: boolean): string {
  const { porcentajeRecaudo, puntosEntrega, tarifaKm, bonoDispersionAplicado: bonus } = tariff;
  const share = `Recaudo ${formatDeviceCount(porcentajeRecaudo)}%: ${pesos(tariff.tarifaCantidad)}`;
  const parts = isPaidByPoint
    ? [
        `Base: ${pesos(tariff.pagoBase)}`,
        share,
        `Puntos ${formatDeviceCount(puntosEntrega)}: ${pesos(Math.max(0, tarifaKm - bonus))}`,
        `Dispersión: ${pesos(bonus)}`,
      ]
    : [share, `Km: ${pesos(tarifaKm)}`];
  return parts.join(' | ');
}

/** How the deliverer's pay came about, as its expense tells it. */
export function describePay(
  manifest: Pick<ManifiestoEntrega, 'id' | 'numeroManifiesto'>,
  tariff: ManifestTariff,
  isPaidByPoint: boolean,
): string {
  const route = tariff.tipoDespacho === 'VIAJERO' ? 'Ruta Viajera' : 'Ruta Urbana';
  const parts = describePayParts(tariff, isPaidByPoint);
  return `Manifiesto ${getManifestReference(manifest)} | ${route} | ${parts}`;
}
