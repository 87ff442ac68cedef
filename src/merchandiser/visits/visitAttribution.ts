/*
 * Words a visit's attribution from its stored ids and names. Assigner, maker and merchandiser are
 * resolved first, each with its own fallbacks, and then the visit's origin and reason help to
 * choose between the two wordings.
 */
import type { VisitaCliente } from '@/core/records/visitRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { resolveCleanUserName } from '@/core/users/userNames';

/** Who made a visit ("Hecha por: …"), or who assigned it to whom ("Asignado por: … → …"). */
export function describeVisitAttribution(
  visit: VisitaCliente,
  users: readonly AdminUser[],
): string {
  const { usuarioId, usuario, vendedorNombre } = visit;
  const merchandiser = resolveCleanUserName(users, visit.mercaderistaId, visit.mercaderistaNombre);
  const assigner = resolveCleanUserName(
    users,
    visit.asignadoPorId || usuarioId,
    visit.asignadoPorNombre,
    vendedorNombre,
    usuario,
  );
  const maker = resolveCleanUserName(
    users,
    visit.completedById || visit.updatedById || usuarioId,
    visit.completedByNombre,
    visit.updatedByNombre,
    vendedorNombre,
    merchandiser,
    usuario,
  );
  // Either sign is enough: an origin of exactly VENTA or NO_VENTA, or a reason that contains one
  // of the two phrases, in upper or lower case.
  const isSellersCall =
    /^(?:NO_)?VENTA$/i.test(toTrimmedText(visit.origenAsignacion)) ||
    /SIN DINERO|NO VENTA/i.test(visit.motivo ?? '');
  // With assigner Laura and merchandiser Paula the assignment is told, even if a maker is known.
  // Without a merchandiser, the maker Laura gives "Hecha por: Laura".
  if (isSellersCall || (maker && !(merchandiser && assigner)))
    return `Hecha por: ${maker || 'No registrado'}`;
  return `Asignado por: ${assigner || 'N/A'} → ${merchandiser || 'Sin mercaderista'}`;
}
