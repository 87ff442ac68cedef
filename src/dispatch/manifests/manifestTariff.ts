import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { ManifiestoEntrega, TipoDespacho } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';

/** Values and pay of a manifest, worked out from its orders; pesos. */
export interface ManifestTariff {
  totalPedidosRuta: number;
  totalValorDeclarado: number;
  tarifaBase: number;
  pagoBase: number;
  tarifaCantidad: number;
  /** Percent. */
  porcentajeRecaudo: number;
  valorKm: number;
  tarifaKm: number;
  puntosEntrega: number;
  bonoDispersionAplicado: number;
  kmRuta: number;
  costoRuta: number;
  gastoGasolina: number;
  costoPeajes: number;
  ciudadRuta: string;
  /** "" for a manifest dispatched without pay terms. */
  tipoDespacho: TipoDespacho | '';
  /** These three only when costs were given. */
  costoMercancia?: number;
  costoAjustesNegativos?: number;
  costoMercanciaFinal?: number;
}

/** Pesos. */
export interface ManifestTariffInput {
  /** Amount to which the percentage applies; the orders' total when not given. */
  baseValorRecaudo?: number;
  costoMercancia?: number;
  costoAjustesNegativos?: number;
}

function readDispatchType(stored: unknown): TipoDespacho | '' {
  const type = String(stored ?? '')
    .trim()
    .toUpperCase();
  return type === 'URBANO' || type === 'VIAJERO' ? type : '';
}

/** Distinct clients; an order counts for itself when none names its client. */
export function countDeliveryPoints(orders: readonly Pedido[]): number {
  const clients = new Set(orders.map(({ clienteId }) => toTrimmedText(clienteId)));
  clients.delete('');
  return clients.size || orders.length;
}

function computeMerchandiseCosts(
  manifest: Partial<ManifiestoEntrega>,
  input: ManifestTariffInput,
): Pick<ManifestTariff, 'costoMercancia' | 'costoAjustesNegativos' | 'costoMercanciaFinal'> {
  if (input.costoMercancia === undefined && input.costoAjustesNegativos === undefined) return {};
  const merchandise = roundToCents(input.costoMercancia ?? manifest.costoMercancia);
  const adjustments = roundToCents(input.costoAjustesNegativos ?? manifest.costoAjustesNegativos);
  return {
    costoMercancia: merchandise,
    costoAjustesNegativos: adjustments,
    costoMercanciaFinal: roundToCents(merchandise + adjustments),
  };
}

export function computeManifestTariff(
  manifest: Partial<ManifiestoEntrega>,
  orders: Pedido[],
  input: ManifestTariffInput = {},
): ManifestTariff {
  const tipoDespacho = readDispatchType(manifest.tipoDespacho);
  const declared = orders.reduce((sum, { total }) => sum + toFiniteNumber(total), 0);
  const { baseValorRecaudo } = input;
  const base = Number.isFinite(baseValorRecaudo) ? Math.max(0, Number(baseValorRecaudo)) : declared;

  // The rates are those frozen at dispatch, whatever the pay scheme says today.
  const porcentajeRecaudo = toFiniteNumber(manifest.porcentajeRecaudo);
  const valorKm = toFiniteNumber(manifest.valorKm);
  const pagoBase = toFiniteNumber(manifest.pagoBase);
  const bonoDispersionAplicado = toFiniteNumber(manifest.bonoDispersionAplicado);
  const kmRuta = toFiniteNumber(manifest.kmRuta);

  const tarifaCantidad =
    porcentajeRecaudo > 0
      ? Math.round((base * porcentajeRecaudo) / 100)
      : toFiniteNumber(manifest.tarifaCantidad);
  let puntosEntrega = toFiniteNumber(manifest.puntosEntrega);
  let tarifaKm = toFiniteNumber(manifest.tarifaKm);
  if (tipoDespacho === 'URBANO') {
    puntosEntrega = countDeliveryPoints(orders);
    tarifaKm = Math.round(puntosEntrega * valorKm + bonoDispersionAplicado);
  } else if (tipoDespacho === 'VIAJERO' && kmRuta > 0 && valorKm > 0) {
    tarifaKm = Math.round(kmRuta * valorKm);
  }
  let tarifaBase = (tipoDespacho === 'VIAJERO' ? 0 : pagoBase) + tarifaCantidad + tarifaKm;
  // Manifests dispatched without pay terms hold the whole pay alone.
  if (!tipoDespacho && !pagoBase && !tarifaCantidad && !tarifaKm) {
    tarifaBase = toFiniteNumber(manifest.tarifaBase);
  }

  return {
    totalPedidosRuta: orders.length,
    totalValorDeclarado: declared,
    tarifaBase,
    pagoBase,
    tarifaCantidad,
    porcentajeRecaudo,
    valorKm,
    tarifaKm,
    puntosEntrega,
    bonoDispersionAplicado,
    kmRuta,
    costoRuta: toFiniteNumber(manifest.costoRuta),
    gastoGasolina: toFiniteNumber(manifest.gastoGasolina),
    costoPeajes: toFiniteNumber(manifest.costoPeajes),
    ciudadRuta: String(manifest.ciudadRuta ?? ''),
    tipoDespacho,
    ...computeMerchandiseCosts(manifest, input),
  };
}

/** What the percentage of a closed manifest falls on: the money collected, whatever happens to its orders later. */
export function collectionBaseOf({
  gastosPagados,
  recaudoTotal,
}: Partial<ManifiestoEntrega>): number | undefined {
  return gastosPagados === true && Number.isFinite(recaudoTotal) ? recaudoTotal : undefined;
}
