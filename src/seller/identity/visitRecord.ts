import { isRecord } from '@/core/documents/fieldKinds';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { normalizeStatusCode } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';

const CALLED_OFF = /^(?:CANCELAD|ANULAD)[AO]$/;
const DONE = /^(?:FINALIZAD|COMPLETAD|REALIZAD|VISITAD|ATENDID)[AO]$/;

export const visitClientCode = (visit: VisitaCliente): string =>
  firstFilledText(visit.clienteId, visit.clienteCodigo, visit.codigo);

/** Of a stored visit or one of the commercial index. */
export function isNoSaleVisit(visit: object): boolean {
  if (!isRecord(visit)) return false;
  const kind = normalizeStatusCode(visit.tipo || visit.type || visit.resultado);
  return kind === 'NO_VENTA' || visit.isNoVenta === true || visit.noSale === true;
}

/** Of a stored visit; those of the commercial index say it in `completed`. */
export function isVisitCompleted(visit: object): boolean {
  if (!isRecord(visit)) return false;
  const state = normalizeStatusCode(visit.estado || visit.status);
  if (CALLED_OFF.test(state)) return false;
  const completedBy = firstFilledText(visit.completedById, visit.completedByNombre);
  return isNoSaleVisit(visit) || completedBy !== '' || DONE.test(state);
}
