// What the CRM changes on an offer. Each change comes back through the live list of offers.
import { arrayUnion, type DocumentData, serverTimestamp } from 'firebase/firestore';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { formatDay } from '@/core/formatting/dateFormats';
import type { Oferta } from '@/offers/record/oferta';
import { confirmDeletion } from '@/supervision/crm/confirmDeletion';
import { crmDocument } from '@/supervision/crm/crmCollections';
import type { CrmWriteContext } from '@/supervision/crm/crmWriteContext';

const OFFERS = { name: 'ofertas' };

const updateOffer = (id: string, fields: DocumentData) =>
  writeAtomically([
    {
      action: 'update',
      document: crmDocument(OFFERS, id),
      fields: { ...fields, updatedAt: serverTimestamp() },
    },
  ]);

export async function toggleOfferActive(context: CrmWriteContext, oferta: Oferta): Promise<void> {
  if (context.has('ofertas:activar_desactivar'))
    await updateOffer(oferta.id, { activo: !oferta.activo });
}

/** Appends the date, a colon and the text; what others have added meanwhile stays. */
export async function addOfferComment(
  context: CrmWriteContext,
  oferta: Oferta,
  texto: string,
): Promise<void> {
  if (!context.has('ofertas:editar') || !texto.trim()) return;
  await updateOffer(oferta.id, {
    comentarios: arrayUnion(`${formatDay(new Date(), 'device')}: ${texto}`),
  });
}

/** Asks first and returns at once. */
export function deleteOffer(context: CrmWriteContext, ofertaId: string): void {
  if (!context.has('ofertas:eliminar')) return;
  confirmDeletion(crmDocument(OFFERS, ofertaId), {
    question: '¿Estás seguro de que quieres eliminar esta oferta?',
    failure: 'Error al eliminar la oferta.',
  });
}
