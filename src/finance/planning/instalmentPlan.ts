import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type {
  PagoProgramado,
  ScheduledPaymentFrequency,
} from '@/core/records/scheduledPaymentRecord';
import type { ObligationPayload } from '@/finance/planning/obligationForm';
import { DAYS_A_STEP } from '@/finance/planning/scheduledPaymentDue';

export const INTEREST_ACCOUNT = '5305';
export const MOST_INSTALMENTS = 360;

/** Of a programme that no capital brings to an end. */
export const USUAL_COUNT: Readonly<Record<ScheduledPaymentFrequency, number>> = {
  UNICA: 1,
  SEMANAL: 52,
  QUINCENAL: 24,
  MENSUAL: 12,
};

export type PlanTerms = Pick<
  ObligationPayload,
  | 'monto'
  | 'frecuencia'
  | 'tipoObligacion'
  | 'modalidadPago'
  | 'tasaInteresMensual'
  | 'capitalProgramado'
>;

/** Pesos. */
export interface PlannedInstalment {
  monto: number;
  /** Owed before it. */
  saldoCapital: number;
  /** Repaid with it. */
  capitalCuota: number;
}

export const isDebt = ({ tipoObligacion }: Pick<PagoProgramado, 'tipoObligacion'>): boolean =>
  tipoObligacion === 'DEUDA';

export const capitalOwedOf = ({ saldoCapital, capitalInicial }: PagoProgramado): number =>
  Math.max(0, toFiniteNumber(saldoCapital ?? capitalInicial));

/** What the capital costs from one instalment to the next, to the cent: of a month's interest its days of 30. */
export function interestOn(
  capital: number,
  { tasaInteresMensual, frecuencia }: Pick<PagoProgramado, 'tasaInteresMensual' | 'frecuencia'>,
): number {
  const days = DAYS_A_STEP[frecuencia ?? ''] ?? 30;
  return roundToCents((capital * toFiniteNumber(tasaInteresMensual) * days) / 3000);
}

/** What settles an instalment's interest. Once the capital is repaid, only interest can still be pending. */
export function interestDueOn(payment: PagoProgramado, pending: number): number {
  const owed = capitalOwedOf(payment);
  return owed > 0 ? interestOn(owed, payment) : pending;
}

/** Runs until its capital is repaid. */
export const isAmortized = (terms: PlanTerms): boolean =>
  isDebt(terms) && terms.frecuencia !== 'UNICA' && terms.modalidadPago !== 'SOLO_INTERES';

function debtInstalment(terms: PlanTerms, owed: number): PlannedInstalment {
  const mode = terms.modalidadPago;
  const interest = mode === 'SOLO_CAPITAL' ? 0 : interestOn(owed, terms);
  const agreed =
    mode === 'CUOTA_FIJA'
      ? Math.max(0, roundToCents(terms.monto - interest))
      : terms.capitalProgramado;
  const share = mode === 'SOLO_INTERES' ? 0 : agreed;
  // Cents are no instalment of their own.
  const capitalCuota = owed - share < 1 ? owed : share;
  return { monto: roundToCents(capitalCuota + interest), saldoCapital: owed, capitalCuota };
}

/** At most `count` instalments; those of a debt end with its capital. */
export function planInstalments(
  terms: PlanTerms,
  capital: number,
  count: number,
): PlannedInstalment[] {
  if (!isDebt(terms)) {
    return Array.from({ length: count }, () => ({
      monto: terms.monto,
      saldoCapital: 0,
      capitalCuota: 0,
    }));
  }
  const plan: PlannedInstalment[] = [];
  let owed = capital;
  while (owed >= 1 && plan.length < count) {
    const instalment = debtInstalment(terms, owed);
    plan.push(instalment);
    owed = roundToCents(owed - instalment.capitalCuota);
  }
  return plan;
}
