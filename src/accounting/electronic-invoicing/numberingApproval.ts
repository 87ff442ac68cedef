/*
 * Chooses which of the provider's numberings and taxes to propose for linking, and puts a
 * numbering into one line of text. The choice is cautious: where several candidates remain and
 * nothing singles one out, there is no proposal. The day is passed in, so the result depends on
 * the arguments alone.
 */
import type {
  AlegraNumberTemplate,
  AlegraTax,
} from '@/accounting/electronic-invoicing/alegraRecords';

/** Whether the provider can number an electronic document with it on that day, YYYY-MM-DD. */
export function isUsableNumbering(numbering: AlegraNumberTemplate, today: string): boolean {
  // Dates are compared as text, which works because YYYY-MM-DD sorts by time. Both ends count, and
  // an empty date sets no limit. A missing lowest or highest number is replaced by the next number
  // itself and so passes: with a maximum of 5000, 5000 is usable and 5001 isn't.
  const { nextInvoiceNumber: next, startDate, endDate } = numbering;
  return (
    numbering.isElectronic &&
    numbering.status === 'active' &&
    numbering.autoincrement &&
    Boolean(numbering.resolutionNumber) &&
    typeof next === 'number' &&
    (!startDate || startDate <= today) &&
    (!endDate || endDate >= today) &&
    (numbering.minInvoiceNumber ?? next) <= next &&
    (numbering.maxInvoiceNumber ?? next) >= next
  );
}

/**
 * Several are as undecided as none, so both give undefined and `??` moves on to the next rule.
 */
const onlyOf = <T>(list: readonly T[]): T | undefined => (list.length === 1 ? list[0] : undefined);

/** The usable numbering to propose: the provider's default, else the current one, else the only one. */
export function pickActiveNumbering(
  numberings: AlegraNumberTemplate[],
  currentId: string,
  today: string,
): AlegraNumberTemplate | null {
  // Filtered before any preference, so an expired default or current numbering can't win. With two
  // usable defaults the first rule gives nothing and the current one is taken.
  const usable = numberings.filter((numbering) => isUsableNumbering(numbering, today));
  return (
    onlyOf(usable.filter(({ isDefault }) => isDefault)) ??
    usable.find(({ id }) => id === currentId) ??
    onlyOf(usable) ??
    null
  );
}

/** The general VAT, when the provider has exactly one. */
export const pickIncludedTax = (taxes: AlegraTax[]): AlegraTax | undefined =>
  onlyOf(taxes.filter((tax) => Number(tax.percentage) === 19 && tax.status !== 'inactive'));

export function formatNumberingSummary(numbering: AlegraNumberTemplate | null | undefined): string {
  if (!numbering) return 'No vinculada';
  const { prefix, resolutionNumber, startDate, endDate } = numbering;
  // The defaults make a missing bound null as well, so one check covers both, while a bound of 0
  // still counts as given.
  const { minInvoiceNumber: min = null, maxInvoiceNumber: max = null } = numbering;
  return [
    prefix || 'Sin prefijo',
    resolutionNumber ? `Resolución ${resolutionNumber}` : 'Sin número de resolución',
    min !== null && max !== null ? `Rango ${min}–${max}` : 'Rango no informado',
    `Siguiente ${numbering.nextInvoiceNumber ?? 'no informado'}`,
    startDate && endDate ? `Vigencia ${startDate} a ${endDate}` : 'Vigencia no informada',
  ].join(' · ');
}
