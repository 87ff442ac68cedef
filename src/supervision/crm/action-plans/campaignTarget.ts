import { type Cliente, isSupplier } from '@/core/records/cliente';

export interface CampaignTarget {
  tipo: 'ALL' | 'SEGMENTO' | 'CANAL' | 'CLIENTE';
  /** The segment, the channel or the client's codigo; "" while none is chosen. */
  value: string;
}

const TARGET_FIELDS = { SEGMENTO: 'segmento', CANAL: 'canal' } as const;

export function selectCampaignClients(
  clientes: Cliente[],
  { tipo, value }: CampaignTarget,
): Cliente[] {
  if (tipo === 'CLIENTE')
    return clientes.filter(({ codigo }) => value && codigo === value).slice(0, 1);
  // The contacts hold suppliers, too.
  const buyers = clientes.filter((contact) => !isSupplier(contact));
  if (tipo === 'ALL') return buyers;
  return buyers.filter((client) => value && client[TARGET_FIELDS[tipo]] === value);
}

/** The segments or channels that clients have, in the order of their character codes. */
export function listTargetValues(clientes: Cliente[], tipo: 'SEGMENTO' | 'CANAL'): string[] {
  return [...new Set(clientes.map((cliente) => cliente[TARGET_FIELDS[tipo]] ?? ''))]
    .filter(Boolean)
    .sort();
}
