import { toTrimmedText } from '@/core/text/trimmedText';

export const COMPANY_ID_LABEL = 'Identificador de empresa';

/** The trimmed text; throws `label` and " inválido." when it is empty or holds a "/". */
export function requireAccountingId(value: unknown, label: string): string {
  const id = toTrimmedText(value);
  if (!id || id.includes('/')) throw new Error(`${label} inválido.`);
  return id;
}

/** Database paths of a company's ledger. */
export interface AccountingPaths {
  empresa: string;
  miembros: string;
  cuentas: string;
  periodos: string;
  comprobantes: string;
  incidencias: string;
}

export function accountingPaths(companyId: string): AccountingPaths {
  const empresa = `empresas/${requireAccountingId(companyId, COMPANY_ID_LABEL)}`;
  return {
    empresa,
    miembros: `${empresa}/miembros`,
    cuentas: `${empresa}/cuentas_contables`,
    periodos: `${empresa}/periodos_contables`,
    comprobantes: `${empresa}/comprobantes_contables`,
    incidencias: `${empresa}/incidencias_contables`,
  };
}
