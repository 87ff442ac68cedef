import type { Cliente } from '@/core/records/cliente';
import { toMatchKey } from '@/routes/services/orderFacts';

/** Figures of one client, from its orders. */
export interface ClientOrderFigures {
  /** Pesos. */
  ticketPromedio: number;
  /** UTC day of the newest order, `YYYY-MM-DD`. */
  ultimaVisita?: string;
}

/** Counts for each channel over the selected clients, or over the listed ones while none is selected. */
export interface CreatorTotals {
  esModoSeleccion: boolean;
  esp: number;
  pot: number;
  int: number;
  dist: number;
  rec: number;
  inac: number;
  /** Pesos. */
  promedioTicket: number;
  total: number;
}

export interface CreatorMessage {
  tipo: 'success' | 'error' | 'info';
  texto: string;
}

export interface CreatorSeller {
  id: string;
  nombre: string;
}

/** Entry of a zone choice that stands for the client list saved by the rotation assistant. */
export const ASSISTANT_LIST_ID = '__RR_ASSISTANT_LIST__';

/** The seller choice of a route that nobody is to drive yet. */
export const NO_SELLER_ID = 'SIN_ASIGNAR';

/** What the creator's selection and tables know a client by. */
export const clientKeyOf = ({ id, codigo }: Pick<Cliente, 'id' | 'codigo'>): string =>
  id || codigo || '';

/** Suppliers and beneficiaries are kept among the clients, but nobody visits them. */
export const isPayee = ({ tipo_contacto }: { tipo_contacto?: unknown }): boolean =>
  toMatchKey(tipo_contacto) === 'BENEFICIARIO_PROVEEDOR';

export const isActiveClient = ({ activo }: Pick<Cliente, 'activo'>): boolean => activo !== false;

export const segmentOf = ({ segmento }: Cliente): string => segmento || 'Sin Segmento';
