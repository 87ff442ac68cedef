import type { WalletId } from '@/core/records/expenseRecord';
import type { TimestampLike } from '@/core/time/timestamps';

export type ScheduledPaymentState = 'PENDIENTE' | 'PARCIAL' | 'PAGADO' | 'CANCELADO' | 'ANULADO';

export type ScheduledPaymentFrequency = 'UNICA' | 'SEMANAL' | 'QUINCENAL' | 'MENSUAL';

export type ObligationKind = 'GASTO_OPERATIVO' | 'DEUDA';

/** GASTO for an operating commitment, the others for a debt. */
export type ObligationPaymentMode =
  'GASTO' | 'CAPITAL_E_INTERES' | 'CUOTA_FIJA' | 'SOLO_INTERES' | 'SOLO_CAPITAL';

/** Document pagos_programados/{id}. With `modeloVersion` 2 it is one instalment, without it a whole series. */
export interface PagoProgramado {
  id: string;
  companyId?: string;
  /** YYYY-MM-DD; of a series the first due date. */
  fechaProgramada: string;
  beneficiario: string;
  beneficiarioContactoId?: string;
  concepto?: string;
  codigoCuentaContable?: string;
  nombreCuentaContable?: string;
  /** Pesos of each instalment. */
  monto: number;
  /** PAGADO, CANCELADO and ANULADO owe nothing. */
  estado: ScheduledPaymentState;
  observaciones?: string;
  billetera?: WalletId;
  /** Follows the wallet. */
  origenGasto?: 'Costo Mercancia' | 'Ahorro' | 'Gasto Operacional';
  /** Absent means UNICA. */
  frecuencia?: ScheduledPaymentFrequency;
  tipoObligacion?: ObligationKind;
  modalidadPago?: ObligationPaymentMode;
  /** Pesos. */
  capitalInicial?: number;
  /** Percent a month. */
  tasaInteresMensual?: number;
  /** Pesos of capital repaid with each instalment. */
  capitalProgramado?: number;
  /** Always 5305. */
  cuentaInteresContable?: string;
  /** Pesos of capital still owed; readers fall back to `capitalInicial`. */
  saldoCapital?: number;
  modeloVersion?: number | null;
  /** Pesos; kept by the server for instalments of version 2. */
  saldoPendiente?: number | null;
  /** Pesos paid so far; `montoPagado` when absent or null. */
  montoAbonado?: number | null;
  montoPagado?: number | null;
  updatedAt?: TimestampLike;
}
