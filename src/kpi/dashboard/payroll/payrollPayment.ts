import type { PayPeriod } from '@/kpi/dashboard/payroll/payCycle';

// A payment of the payroll is an expense that is known by its beneficiary and the label at the head of its note,
// whatever its amount and day. The server goes by the same rules.

export const PAYROLL_ACCOUNT = 'Sueldos y Salarios';

/** The beneficiary of a rule whose user is unknown; it names nobody, so no payment is known by it. */
export const UNNAMED_BENEFICIARY = 'Colaborador';

export type PaymentKind = 'Anticipo' | 'Liquidación';

export const paymentLabel = (kind: PaymentKind, { start, end }: PayPeriod): string =>
  `${kind} [${start} a ${end}]`;

/** "" for the note of any other expense. */
export function paymentLabelIn(note: string): string {
  return /^(?:Anticipo|Liquidación) \[[^\]]*\]?/.exec(note.trim())?.[0] ?? '';
}

/**
 * A payment as it was booked. A settlement says which share of the salary it left for the advance: no other is due
 * afterwards, whatever the rule says by then, also when the advance is deleted to be paid anew.
 */
export interface BookedPayment {
  /** Pesos. */
  amount: number;
  /** Percent of the salary. */
  leftForAdvance?: number;
}

/** Ends the settlement's note. */
export const leftForAdvanceNote = (percent: number): string => `, anticipo aparte del ${percent}%`;

export function leftForAdvanceIn(note: string): number | undefined {
  const percent = /anticipo aparte del (\d{1,3})%/.exec(note)?.[1];
  return percent === undefined ? undefined : Number(percent);
}
