import type { Cliente } from '@/core/records/cliente';

export interface CampaignTarget {
  tipo: 'ALL' | 'SEGMENTO' | 'CANAL' | 'CLIENTE';
  /** The segment, the channel or the client's codigo; "" while none is chosen. */
  value: string;
}

const TARGET_FIELDS = { SEGMENTO: 'segmento', CANAL: 'canal', CLIENTE: 'codigo' } as const;

export function selectCampaignClients(
  clientes: Cliente[],
  { tipo, value }: CampaignTarget,
): Cliente[] {
  if (tipo === 'ALL') return clientes;
  const matching = value
    ? clientes.filter((cliente) => cliente[TARGET_FIELDS[tipo]] === value)
    : [];
  return tipo === 'CLIENTE' ? matching.slice(0, 1) : matching;
}

/** The segments or channels that clients have, in the order of their character codes. */
export function listTargetValues(clientes: Cliente[], tipo: 'SEGMENTO' | 'CANAL'): string[] {
  return [...new Set(clientes.map((cliente) => cliente[TARGET_FIELDS[tipo]] ?? ''))]
    .filter(Boolean)
    .sort();
}
