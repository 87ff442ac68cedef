import type { Oferta } from '@/offers/record/oferta';

export type LimitOperator = '<=' | '>=' | '=';

/** A usage limit, entry of `limite_uso` of a document of `ofertas`. Field apps take `valor` as a maximum whatever the operator. */
export interface LimiteUso {
  id: string;
  /** Id of a usage limit kind; also "FACTURA" or "MAX_FACTURA", a limit per invoice. */
  criterio: string;
  operador: LimitOperator;
  valor: number;
  campo: 'limite_uso';
}

export interface UsageLimitKind {
  id: string;
  label: string;
  help: string;
}

/** The kinds of the limits editor, in display order. */
export const USAGE_LIMIT_KINDS: readonly UsageLimitKind[] = [
  {
    id: 'MAX_CLIENTE',
    label: 'Max. por Cliente (Unid)',
    help: 'Limite individual por cada cliente',
  },
  { id: 'MAX_PEDIDOS', label: 'Max. Pedidos (Total)', help: 'Total de pedidos con esta oferta' },
  {
    id: 'MAX_TOTAL_COPS',
    label: 'Max. Monto total (COP)',
    help: 'Presupuesto maximo de venta por dia',
  },
  { id: 'MAX_REGION', label: 'Max. por Region/Ruta', help: 'Limite por zona geografica' },
  { id: 'MAX_POR_DIA', label: 'Max. por Dia', help: 'Usos permitidos por dia' },
  { id: 'MAX_POR_SEMANA', label: 'Max. por Semana', help: 'Usos permitidos por semana' },
  { id: 'MAX_POR_MES', label: 'Max. por Mes', help: 'Usos permitidos por mes' },
];

export const LIMIT_OPERATOR_LABELS: Readonly<Record<LimitOperator, string>> = {
  '<=': 'Menor o igual (maximo permitido)',
  '>=': 'Mayor o igual (minimo requerido)',
  '=': 'Exactamente igual',
};

/** The plan's limits; none when it still holds the earlier map. */
export function readUsageLimits({ limite_uso }: Pick<Oferta, 'limite_uso'>): LimiteUso[] {
  return Array.isArray(limite_uso) ? limite_uso : [];
}
