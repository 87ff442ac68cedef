import type { TimestampLike } from '@/core/time/timestamps';

export type WalletId = 'COSTOS' | 'UTILIDAD' | 'AHORROS';

/** Document gastos_generales/{id}. */
export interface GastoGeneral {
  id: string;
  /** YYYY-MM-DD; compared as text. */
  fecha: string;
  /** Whole pesos. */
  monto: number;
  /** Name of the posting account; older records hold a category text. */
  cuentaContable?: string;
  /** Code of the posting account, for example 519535; absent on older records. */
  codigoCuentaContable?: string;
  nombreCuentaContable?: string;
  /** Category as entered, when an account replaced it. */
  categoriaGastoOriginal?: string;
  beneficiario?: string;
  /** Client record with tipo_contacto BENEFICIARIO_PROVEEDOR; empty when the beneficiary was typed. */
  beneficiarioContactoId?: string;
  observacion?: string;
  concepto?: string;
  creadoPorId?: string;
  creadoPorNombre?: string;
  rolUsuario?: string;
  /** Delivery manifest that the expense belongs to. */
  manifiestoId?: string;
  tipoEntrega?: 'URBANO' | 'VIAJERO';
  /** True on expenses written by the close of a manifest. */
  origenAutomatico?: boolean;
  idempotencyKey?: string;
  /** Purchase invoice that a supplier payment pays. */
  facturaCompraId?: string;
  /** Instalment that the expense pays. */
  cuotaId?: string;
  origenGasto?: string;
  wallet?: WalletId;
  comprobanteUrl?: string;
  comprobanteNombre?: string;
  comprobanteMimeType?: string;
  comprobanteAnalizadoConIa?: boolean;
  comprobanteIaModelo?: string;
  /** 0 to 1. */
  comprobanteIaConfianza?: number;
  comprobanteIaHash?: string;
  comprobanteIaDatos?: { nit?: string; numeroFactura?: string; advertencia?: string };
  createdAt?: TimestampLike;
  updatedAt?: TimestampLike;
  updatedById?: string;
  updatedBy?: string;
  creadoPor?: string;
}

/** What screens hand to `saveGeneralExpense`; `id` only when a stored expense is edited. */
export type ExpenseInput = Partial<Omit<GastoGeneral, 'createdAt' | 'updatedAt'>> &
  Pick<GastoGeneral, 'fecha' | 'monto'>;

export interface SaveExpenseResult {
  /** DUPLICADO when the server recognised the expense as already stored. */
  estado?: string;
  manifiestoId?: string;
  [field: string]: unknown;
}
