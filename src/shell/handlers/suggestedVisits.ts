import type { Cliente } from '@/core/records/cliente';
import { getDaysOverdue } from '@/core/rules/visitPriority';
import type { RoleCategory } from '@/core/users/roleCategories';

export interface VisitaSugerida {
  /** YYYY-MM-DD. */
  fecha: string;
  vendedor?: string;
  cliente_id: string;
  cliente: string;
  canal?: string;
  ciudad?: string;
  motivo: 'Urgente' | 'Programada' | 'Preventiva';
  segmento?: string;
}

const VISITS_A_SELLER = 24;

const CHANNEL_SCORES: Readonly<Record<string, number>> = { Especializado: 3, Viajero: 2 };

function describeReason(overdue: number): VisitaSugerida['motivo'] {
  if (overdue > 0) return 'Urgente';
  return overdue === 0 ? 'Programada' : 'Preventiva';
}

/** The clients most in need of a visit, at most 24 a seller; none for the category "vendedor". */
export function buildSuggestedVisits(
  clients: readonly Cliente[],
  date: string,
  category: RoleCategory | null,
): VisitaSugerida[] {
  if (category === 'vendedor') return [];
  const ranked = clients
    .filter(({ activo }) => activo !== false)
    .map((client) => {
      const overdue = getDaysOverdue(client, date);
      const score = 10 * Math.max(0, overdue) + (CHANNEL_SCORES[client.canal ?? ''] ?? 0);
      // Without a last visit or a frequency nobody can tell when the next one is due: after all others.
      return { client, overdue, score: Number.isNaN(score) ? -1 : score };
    })
    .sort((a, b) => b.score - a.score);

  const countBySeller = new Map<string | undefined, number>();
  return ranked.flatMap(({ client, overdue }) => {
    const { vendedor, canal, ciudad, segmento } = client;
    const count = countBySeller.get(vendedor) ?? 0;
    if (count >= VISITS_A_SELLER) return [];
    countBySeller.set(vendedor, count + 1);
    return {
      fecha: date,
      vendedor,
      cliente_id: client.id || client.codigo,
      cliente: client.nombre_negocio || client.nombre,
      canal,
      ciudad,
      motivo: describeReason(overdue),
      segmento,
    };
  });
}
