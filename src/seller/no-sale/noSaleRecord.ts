import type { Cliente } from '@/core/records/cliente';
import { noSaleVisitId, type VisitaCliente } from '@/core/records/visitRecords';
import { classifyClientSegment } from '@/core/rules/clientSegment';
import { foldText } from '@/core/text/foldText';
import { FREED_CLIENT } from '@/routes/services/routeRecords';

export interface NoSaleInput {
  client: Cliente;
  userId: string;
  sellerName: string;
  /** `YYYY-MM-DD`. */
  date: string;
  /** `HH:mm`. */
  time: string;
  reason: string;
  comment: string;
}

/** The visit that records a no-sale. Another one for the same client, seller and day has the same id. */
export function buildNoSaleRecord(input: NoSaleInput): VisitaCliente {
  const { client, userId, sellerName, date } = input;
  return {
    id: noSaleVisitId(date, userId, client.codigo),
    clienteId: client.codigo,
    clienteCodigo: client.codigo,
    clienteNombre: client.nombre_negocio || client.nombre || '',
    usuario: sellerName,
    vendedorNombre: sellerName,
    usuarioId: userId,
    vendedorId: userId,
    fecha: date,
    hora: input.time,
    motivo: input.reason,
    comentario: input.comment,
    tipo: 'NO VENTA',
    isNoVenta: true,
    estado: 'Finalizada',
    ruta: client.ruta || null,
    municipio: client.municipio || client.ciudad || null,
    ciudad: client.ciudad || null,
  };
}

/** The reason says that the business has closed for good. */
export const isClosedBusinessReason = (reason: string): boolean =>
  foldText(reason).replace(/[\s_-]+/g, ' ') === 'negocio acabado';

/** The fields of the client that a no-sale changes. */
export function clientAfterNoSale({ client, date, reason }: NoSaleInput): Partial<Cliente> {
  const visited = { last_order_status: 'Sin venta', last_order_date: date, ultimo_visita: date };
  if (isClosedBusinessReason(reason)) return { ...visited, ...FREED_CLIENT, activo: false };
  const canal = classifyClientSegment({ ...client, ...visited }, new Date());
  return { ...visited, canal, canal_origen: 'AUTOMATICO' };
}
