import { serverTimestamp } from 'firebase/firestore';
import { newRequestId } from '@/core/documents/requestIds';
import { writeInBatches } from '@/core/documents/writeAtomically';
import type { Cliente } from '@/core/records/cliente';
import type { Oferta } from '@/offers/record/oferta';
import { crmDocument, OPPORTUNITIES } from '@/supervision/crm/crmCollections';
import type { CrmWriteContext } from '@/supervision/crm/crmWriteContext';
import { STAGE_PROBABILITY } from '@/supervision/crm/pipelineStages';

/** A campaign through all its tries. */
export interface Campaign {
  /** The opportunities still to be confirmed, each under the id that it keeps. */
  waiting: { id: string; cliente: Cliente }[];
  size: number;
}

const CLOSES_AFTER = 15 * 86_400_000;

export function planCampaign(clientes: readonly Cliente[]): Campaign {
  const id = newRequestId();
  return {
    waiting: clientes.map((cliente, place) => ({ id: `${id}-${place}`, cliente })),
    size: clientes.length,
  };
}

function describeCampaign({
  nombre = '',
  argumento,
  puntos_clave,
  script_content,
  descripcion,
}: Oferta): string {
  return [
    `Campaña: ${nombre}`,
    argumento && `Argumento: ${argumento}`,
    puntos_clave && `Claves: ${puntos_clave}`,
    script_content && `Script: "${script_content}"`,
    descripcion && `Detalles: ${descripcion}`,
  ]
    .filter(Boolean)
    .join('\n\n');
}

/**
 * Writes one new opportunity for each client, a batch after another, and takes what is confirmed out of the campaign:
 * after a failure the same campaign goes on from there. Gives the number of all its opportunities.
 */
export async function launchCampaign(
  context: CrmWriteContext,
  oferta: Oferta,
  campaign: Campaign,
): Promise<number> {
  if (!context.has('crm:campanas_gestionar')) return 0;
  const now = new Date();
  const shared = {
    titulo: `Camp.: ${oferta.titulo || oferta.nombre || 'Oferta'}`,
    descripcion: describeCampaign(oferta),
    valor: 0,
    etapa: 'LEAD',
    probabilidad: STAGE_PROBABILITY.LEAD,
    status: 'ABIERTA',
    fecha_cierre_estimada: new Date(now.getTime() + CLOSES_AFTER),
    fecha_creacion: now,
    fecha_actualizacion: now,
    updatedAt: serverTimestamp(),
    campaign_id: oferta.id,
    origen: 'CAMPAIGN',
  };
  const { waiting } = campaign;
  await writeInBatches(
    waiting,
    ({ id, cliente }) => ({
      action: 'merge',
      document: crmDocument(OPPORTUNITIES, id),
      fields: {
        ...shared,
        cliente_id: cliente.codigo ?? cliente.id,
        cliente_nombre: cliente.nombre ?? '',
      },
    }),
    {
      onProgress(stored) {
        campaign.waiting = waiting.slice(stored);
      },
    },
  );
  return campaign.size;
}
