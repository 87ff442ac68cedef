import type { TimestampLike } from '@/core/time/timestamps';

export type PriorityLevel = 'BAJA' | 'MEDIA' | 'ALTA' | 'CRITICA';

/** A question of a field checklist; stored with its answer in `checklist` of a document of registros_auditorias. */
export interface PreguntaChecklist {
  id: string;
  pregunta: string;
  tipo: 'BOOLEAN' | 'RATING_1_5';
  /** The answer: yes or no, or 1 to 5; null while open. */
  valor: boolean | number | null;
  /** The weights of a list add up to 100. */
  peso: number;
}

/**
 * Document registros_auditorias/{automatic id}: a point-of-sale audit or a coaching session.
 * `id` is the document id and is not stored; absent fields are left out, never null.
 */
export interface RegistroAuditoria {
  id?: string;
  supervisorId: string;
  /** YYYY-MM-DD */
  fecha: string;
  tipo: 'PDV' | 'COACHING';
  checklist: PreguntaChecklist[];
  /** 0 to 100. */
  puntajeTotal: number;
  comentarios: string;
  createdAt?: TimestampLike;

  /** Point of sale only, down to `fotoUrl`. The client's codigo. */
  clienteId?: string;
  clienteNombre?: string;
  hallazgoClave?: string;
  criticidad?: PriorityLevel;
  accionCorrectiva?: string;
  responsableAccion?: string;
  /** YYYY-MM-DD. */
  fechaCompromiso?: string;
  fotoUrl?: string;

  /** Coaching only, down to the end. The coached seller's user id. */
  vendedorId?: string;
  vendedorNombre?: string;
  fortalezaObservada?: string;
  brechaPrincipal?: string;
  planMejora?: string;
  compromisoClave?: string;
  /** YYYY-MM-DD. */
  fechaSeguimiento?: string;
  resultadoEsperado?: string;
}
