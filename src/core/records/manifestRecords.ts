import type { Numeracion } from '@/core/records/numeracion';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { TimestampLike } from '@/core/time/timestamps';

/** Where a delivery run starts. */
export interface PuntoPartida {
  /** Degrees. */
  lat: number;
  lng: number;
  nombre: string;
}

export type EstadoManifiesto = 'ASIGNADO' | 'EN_CURSO' | 'FINALIZADO';

/** "URBANO" is paid per delivery point, "VIAJERO" per kilometre. */
export type TipoDespacho = 'URBANO' | 'VIAJERO';

/** Order embedded in an older manifest. */
export interface PedidoEmbebido {
  id?: string;
  pedidoId?: string;
  pedido_id?: string;
  estado?: string;
  total?: number | string;
  totalFactura?: number | string;
  totalPedido?: number | string;
  valorRecaudado?: number | string;
}

/** Names that older manifests use instead of those of `ManifiestoEntrega`; nothing writes them. */
export interface OlderManifestNames {
  /** Order ids or embedded orders. */
  pedidos?: (string | PedidoEmbebido)[];
  pedidoIds?: (string | PedidoEmbebido)[];
  pedidos_ids?: (string | PedidoEmbebido)[];
  numero?: string;
  numero_manifiesto?: string;
  manifiestoNumero?: string;
  nroManifiesto?: string;
  consecutivo?: string;
  codigo?: string;
  zona?: string;
  recaudoEfectivo?: number;
  recaudoTransferencia?: number;
  pedidosTotales?: number;
  totalPedidos?: number;
  totalEntregados?: number;
  pedidosEntregados?: number;
  pedidosParciales?: number;
  parciales?: number;
  reenvios?: number;
  anulados?: number;
  valorReenvios?: number | string;
  valorAnulados?: number | string;
  valorRechazado?: number | string;
  valorRechazos?: number | string;
  valorParciales?: number | string;
  valorDevoluciones?: number | string;
}

/** Pesos. */
export interface CostosDeViaje {
  gasolina: number;
  peajes: number;
}

/** Document manifiestos_entrega/{id}: the orders handed to one deliverer for one run. Amounts in pesos. */
export interface ManifiestoEntrega extends OlderManifestNames {
  id: string;
  entregadorId: string;
  entregadorNombre: string;
  /** In dispatch order; absent on older manifests, so read it through `getManifestOrderIds`. */
  pedidosIds?: string[];
  /** Null when no numbering was active. */
  numeroManifiesto: string | null;
  estado: EstadoManifiesto;
  fecha: TimestampLike;
  createdAt: TimestampLike;
  /** YYYY-MM-DD */
  fechaISO: string;
  creadoPorId: string;
  creadoPorNombre: string;
  updatedAt?: TimestampLike;
  updatedBy?: string;
  updatedById?: string;
  finalizedAt?: TimestampLike;

  totalPedidosRuta: number;
  totalValorDeclarado: number;
  /** Declared value at dispatch; never rewritten. */
  totalValorOriginal: number;
  costoMercancia: number;
  costoAjustesNegativos: number;
  costoMercanciaFinal: number;

  /** Absent on manifests dispatched without pay terms. */
  tipoDespacho?: TipoDespacho;
  /** Percent. */
  porcentajeRecaudo?: number;
  /** The percentage part of the pay. */
  tarifaCantidad?: number;
  /** Per delivery point (urban) or per kilometre (travelling). */
  valorKm?: number;
  tarifaKm?: number;
  pagoBase?: number;
  puntosEntrega?: number;
  bonoDispersion?: number;
  bonoDispersionAplicado?: number;
  kmRuta?: number;
  /** The deliverer's total pay. */
  tarifaBase: number;
  puntoPartida?: PuntoPartida;
  /** Fuel plus tolls. */
  costoRuta?: number;
  gastoGasolina?: number;
  costoPeajes?: number;
  /** Fuel and tolls as the dispatch estimated them, once an expense of a run that isn't closed has replaced one. */
  costosEstimados?: CostosDeViaje;
  /** Municipalities joined by " - ". */
  ciudadRuta?: string;

  /** True once the close has booked pay and travel costs as expenses. */
  gastosPagados?: boolean;
  recaudoTotal?: number;
  recaudoEfectivoTotal?: number;
  recaudoTransferenciaTotal?: number;
  entregadosTotal?: number;
  entregadosParcial?: number;
  parcialesConteo?: number;
  parcialesValor?: number;
  parcialesDescuento?: number;
  reenviosConteo?: number;
  reenviosValor?: number;
  noEntregados?: number;
  anuladosConteo?: number;
  anuladosValor?: number;
  rechazados?: number;
  devolucionesConteo?: number;
  devolucionesValor?: number;
  puntualesTotal?: number;
  perfectasTotal?: number;
  piezasTotalesEntregadas?: number;
  /** Whole percents; the last two hold the same value. */
  puntualidadPct?: number;
  efectividadPct?: number;
  porcentajeEfectividad?: number;
}

/** Document registros_rastreo/{auto id}: a milestone of one order on its way; only ever added. */
export interface RegistroRastreo {
  id: string;
  pedidoId: string;
  /** "N/A" without a manifest. */
  manifiestoId: string;
  /** "N/A" without a deliverer. */
  entregadorId: string;
  clienteId: string;
  /** "ASIGNADO_ENTREGADOR", "EN_TRANSITO", "ENTREGA_FALLIDA" or a milestone of the server. */
  hito: string;
  /** YYYY-MM-DD */
  fecha: string;
  detalle: string;
  timestamp: TimestampLike;
  /** The client's rating, 1 to 5. */
  npsScore?: number;
  /** Further fields of events that the server writes. */
  entregadorNombre?: string;
  estadoFinal?: string;
  createdAt?: TimestampLike;
  updatedAt?: TimestampLike;
  updatedBy?: string;
  updatedById?: string;
}

/** Entry of `numeraciones` (older documents: `items`) of the document configuracion/maestroNumeracionesManifiestos. */
export type NumeracionManifiesto = Numeracion;

/** The manifest's number, else the last six characters of its id. */
export function getManifestReference({
  id,
  numeroManifiesto,
}: Pick<ManifiestoEntrega, 'id' | 'numeroManifiesto'>): string {
  return toTrimmedText(numeroManifiesto) || id.slice(-6);
}

const embeddedOrderId = (entry: string | PedidoEmbebido | null) =>
  typeof entry === 'object' ? (entry?.id ?? entry?.pedidoId ?? entry?.pedido_id) : entry;

/** `pedidosIds`, else the ids in `pedidos`, else none. */
export function getManifestOrderIds({ pedidosIds, pedidos }: Partial<ManifiestoEntrega>): string[] {
  const entries = Array.isArray(pedidosIds) ? pedidosIds : pedidos;
  if (!Array.isArray(entries)) return [];
  return entries.map((entry) => toTrimmedText(embeddedOrderId(entry))).filter(Boolean);
}
