import type { ClienteEmbebido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { TimestampLike } from '@/core/time/timestamps';

/**
 * Names under which older visits hold facts that `VisitaCliente` has under its own names. Nothing writes them;
 * readers that take in old visits try them after the present name.
 */
export interface OlderVisitNames {
  // Kind, state and reason.
  type?: string;
  resultado?: string;
  status?: string;
  noSale?: boolean;
  motivoNoVenta?: string;
  razon?: string;
  razonNoVenta?: string;
  motivo_no_venta?: string;
  reason?: string;
  // Comment.
  observaciones?: string;
  notas?: string;
  notes?: string;
  texto?: string;
  comentarioAdicional?: string;
  // Client.
  cliente?: ClienteEmbebido;
  cliente_id?: string;
  clientId?: string;
  cliente_codigo?: string;
  codigo?: string;
  codigoCliente?: string;
  codigo_cliente?: string;
  nit?: string;
  clienteNit?: string;
  nitCliente?: string;
  nit_cliente?: string;
  documentoCliente?: string;
  documento_cliente?: string;
  nombreCliente?: string;
  razonSocial?: string;
  razon_social?: string;
  negocio?: string;
  // Dates and times.
  fechaVisita?: TimestampLike;
  fecha_visita?: TimestampLike;
  fechaRegistro?: TimestampLike;
  fechaCreacion?: TimestampLike;
  fecha_creacion?: TimestampLike;
  created_at?: TimestampLike;
  updated_at?: TimestampLike;
  timestamp?: TimestampLike;
  horaVisita?: string;
  hora_visita?: string;
  horaCreacion?: string;
  hora_creacion?: string;
  // People.
  vendedor_id?: string;
  userId?: string;
  creadoPor?: string;
  creadoPorId?: string;
  createdBy?: string;
  createdById?: string;
  createdByName?: string;
}

/** Document clientes_visitas/{id}: a merchandiser visit, or a seller's visit without a sale. */
export interface VisitaCliente extends OlderVisitNames {
  /** Document id, never stored as a field. */
  id: string;
  clienteCodigo: string;
  clienteId?: string;
  clienteNombre?: string;
  /** `YYYY-MM-DD`. */
  fecha: string;
  /** `HH:mm`; '00:00' when booked without a time. */
  hora?: string;
  /** 'Mercaderista' or 'NO VENTA'. */
  tipo?: string;
  /**
   * 'Programada', 'Pendiente', 'Aceptada', 'Iniciada', 'En Proceso', 'Finalizada' or 'Cancelada'; older data
   * 'Realizada'. A no-sale is born 'Finalizada'.
   */
  estado?: string;
  motivo?: string;
  /** The booking comment; replaced by the report when the visit is completed. */
  comentario?: string;
  /** The corrected comment of a no-sale; read before `comentario`. */
  comentarioRegistro?: string;
  /** Who booked or registered it. */
  usuario?: string;
  usuarioId?: string | null;
  asignadoPorId?: string | null;
  asignadoPorNombre?: string | null;
  asignadoPorRol?: string | null;
  /** 'CRM', 'ADMIN' or a role name. */
  origenAsignacion?: string | null;
  /** '' or absent: nobody in particular is to make the visit. */
  mercaderistaId?: string;
  mercaderistaNombre?: string;
  /** The seller of a no-sale. */
  vendedorId?: string;
  vendedorNombre?: string;
  /** The client's route, city and municipality when the visit was written. */
  ruta?: string | null;
  ciudad?: string | null;
  municipio?: string | null;
  isNoVenta?: boolean;
  /** Address of the photo attached when booking. */
  imageUrlAsignacion?: string | null;
  /** All photos of the booking. */
  photoUrls?: string[];
  /** Address of the photo taken at completion. */
  imageUrl?: string | null;
  completedById?: string | null;
  completedByNombre?: string | null;
  fechaCompletada?: TimestampLike;
  updatedById?: string | null;
  updatedByNombre?: string | null;
  createdAt?: TimestampLike;
  /** Every change has to set it: the App's shared list learns of changes by it. */
  updatedAt?: TimestampLike;
}

/**
 * 'NO_VENTA__day__seller__client', each part trimmed and percent-encoded, cut to 1400 characters: one no-sale record
 * for each day, seller and client.
 */
export function noSaleVisitId(day: string, sellerId: string, clientCode: string): string {
  return ['NO_VENTA', day, sellerId, clientCode]
    .map((part) => encodeURIComponent(toTrimmedText(part)))
    .join('__')
    .slice(0, 1400);
}
