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
