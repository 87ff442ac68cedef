import type { TimestampLike } from '@/core/time/timestamps';

/** Counter-account of automatic entries: 1105 Caja, 1110 Bancos. */
export type PaymentAccountCode = '1105' | '1110';

/** Document empresas/{companyId}. */
export interface Empresa {
  /** "co-" and the NIT's digits. */
  id: string;
  name: string;
  nit: string;
  currency: 'COP';
  framework: 'GRUPO_3';
  ownerUserId: string;
  active: boolean;
  /** Set by the server when accounting is active; only its presence counts. */
  configuracionContable?: Record<string, unknown>;
  automatizacionContable?: { cuentaPagoEgresos?: PaymentAccountCode };
  updatedAt?: TimestampLike;
}

export type AccountClass =
  'ACTIVO' | 'PASIVO' | 'PATRIMONIO' | 'INGRESO' | 'GASTO' | 'COSTO' | 'ORDEN';

/** The side on which the balance grows. */
export type AccountNature = 'DEBITO' | 'CREDITO';

/** Document empresas/{companyId}/cuentas_contables/{code}. */
export interface CuentaContable {
  /** Equal to `code`. */
  id: string;
  companyId: string;
  /** Digits only; begins with the parent's code. */
  code: string;
  name: string;
  accountClass: AccountClass;
  nature: AccountNature;
  /** Code of the parent; absent on the class accounts. */
  parentId?: string;
  /** 1 to 6. */
  level: number;
  /** True for an account that voucher lines may use. */
  allowsPosting: boolean;
  requiresThirdParty: boolean;
  requiresCostCenter: boolean;
  active: boolean;
  /** # and six hexadecimal digits. */
  color?: string;
}

export type AccountingPeriodStatus = 'ABIERTO' | 'EN_CIERRE' | 'CERRADO';

/** Document empresas/{companyId}/periodos_contables/{YYYY-MM}. */
export interface PeriodoContable {
  id: string;
  companyId: string;
  /** YYYY-MM-DD. */
  startDate: string;
  /** YYYY-MM-DD. */
  endDate: string;
  status: AccountingPeriodStatus;
}

export interface LineaComprobante {
  /** "L1", "L2" and so on. */
  id: string;
  /** Code of an account with `allowsPosting`. */
  accountId: string;
  description: string;
  /** Pesos with at most two decimals. */
  debit: number;
  /** Pesos with at most two decimals. */
  credit: number;
  /** The third party's NIT or code. */
  thirdPartyId?: string;
}

export type VoucherStatus = 'BORRADOR' | 'CONTABILIZADO' | 'REVERSADO';

/** Document empresas/{companyId}/comprobantes_contables/{id}. */
export interface ComprobanteContable {
  id: string;
  /** Displays fall back to `id`. */
  number?: string;
  /** YYYY-MM-DD. */
  date: string;
  /** YYYY-MM. */
  periodId: string;
  description: string;
  status: VoucherStatus;
  /** REMISION, RECAUDO, FACTURA_COMPRA, REVERSO or another kind of operation. */
  sourceType: string;
  sourceId?: string;
  lines: LineaComprobante[];
  /** Numbers or formatted texts. */
  totals?: { debit: number | string; credit: number | string };
  /** A draft held back by an incident. */
  bloqueado?: boolean;
  motivoBloqueo?: string;
}

/** Document empresas/{companyId}/incidencias_contables/{id}, written by the server. */
export interface IncidenciaContable {
  id: string;
  /** ABIERTA is open, any other text closed. */
  status: string;
  code: string;
  message?: string;
  /** PEDIDO, COMPRA, GASTO, PAGO_PROVEEDOR, FACTURA_ELECTRONICA or another kind of operation. */
  sourceType: string;
  sourceId: string;
  journalId?: string;
  /** What a payment paid, and to whom; other operations are named by their own document. */
  description?: string;
  partyName?: string;
  updatedAt?: TimestampLike;
}

/** What a reconciliation of the historical operations would do. Money in pesos. */
export interface ReconciliationPreview {
  pedidosContabilizables: number;
  /** YYYY-MM-DD. */
  fechaInicio: string;
  /** YYYY-MM-DD. */
  fechaHasta: string;
  entregasRecuperadas: number;
  facturasCompra: number;
  pagosProveedores: number;
  pagosConciliados: number;
  pagosConDiferencias: number;
  costosHistoricosPendientes: number;
  comprobantesExistentes: number;
  comprobantesEsperados: number;
  comprobantesFaltantes: number;
  recaudoEfectivo: number;
  recaudoTransferencia: number;
  recaudoSinClasificar: number;
  pedidoIds: string[];
  compraIds: string[];
  pagoIds: string[];
  /** Missing from a server of before. */
  gastoIds?: string[];
}

export interface ReconciliationTotals {
  procesados: number;
  actualizados: number;
  sinCambios: number;
  incidencias: number;
}
