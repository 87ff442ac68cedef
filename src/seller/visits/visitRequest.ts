/**
 * Holds the rules for a merchandiser's visit: which problems can be reported, what must be filled
 * in and how the request reads once saved. The form asks these functions both while the seller
 * types and before it saves, so the hint and the refusal can't disagree. They are pure and look at
 * the request alone; the photo limit is kept here as a constant and applied where photos are
 * added.
 */
export interface VisitProblem {
  id: string;
  label: string;
  needsObservation: boolean;
}

export const visitProblemOptions: readonly VisitProblem[] = [
  { id: 'stock_break', label: 'Quiebre de Stock (SKU clave)', needsObservation: true },
  { id: 'poor_display', label: 'Mala Exhibición / Desorden', needsObservation: false },
  { id: 'missing_pop', label: 'Falta de Material POP', needsObservation: false },
  { id: 'competitor_promo', label: 'Promoción de Competencia Activa', needsObservation: true },
  { id: 'needs_training', label: 'Cliente necesita Capacitación', needsObservation: false },
  { id: 'expired_product', label: 'Producto Vencido / Dañado', needsObservation: true },
];

export const MOST_PHOTOS = 3;
/**
 * Counted without the outer blanks, and asked for only when a ticked problem needs an observation.
 */
const SHORTEST_OBSERVATION = 5;

/** What a seller enters to send a merchandiser to a shop. */
export interface VisitRequest {
  merchandiserId: string;
  /** `YYYY-MM-DD`. */
  date: string;
  /** `HH:mm`. */
  time: string;
  /**
   * Ids from visitProblemOptions; one that isn't there is ignored.
   */
  problemIds: readonly string[];
  observation: string;
}

/**
 * Filtering the options rather than the ids gives the list's order, whatever the order of ticking.
 */
const problemsOf = ({ problemIds }: VisitRequest) =>
  visitProblemOptions.filter(({ id }) => problemIds.includes(id));

export const needsObservation = (request: VisitRequest): boolean =>
  problemsOf(request).some((problem) => problem.needsObservation);

export const lacksObservation = (request: VisitRequest): boolean =>
  needsObservation(request) && request.observation.trim().length < SHORTEST_OBSERVATION;

/** The message key and the field that it names; null when the request can be sent. */
export function findMissingField(request: VisitRequest): { key: string; field: string } | null {
  // Checked in this order: moment, merchandiser, observation. The first gap found is the one
  // reported.
  if (!request.date || !request.time) {
    return { key: 'VISITA_CAMPOS_REQUERIDOS', field: 'Fecha y hora' };
  }
  const key = 'VISITA_CAMPO_OBLIGATORIO';
  if (!request.merchandiserId) return { key, field: 'Selecciona un mercaderista' };
  return lacksObservation(request) ? { key, field: 'Comentario/Observación detallada' } : null;
}

export function describeRequest(request: VisitRequest): { motivo: string; comentario: string } {
  // Mere blanks count as no observation; other text is kept as typed.
  const observation = request.observation.trim() ? request.observation : '';
  const problems = problemsOf(request)
    .map(({ label }) => label)
    .join(', ');
  // For stock_break with 'Sin arroz', motivo is 'Sin arroz' and comentario 'Quiebre de Stock (SKU
  // clave) - Sin arroz'. Empty parts drop out before joining, so no dash stands alone.
  return {
    motivo: observation || 'Visita',
    comentario: [problems, observation].filter(Boolean).join(' - ') || 'Visita Mercaderista',
  };
}
