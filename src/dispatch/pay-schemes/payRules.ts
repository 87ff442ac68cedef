import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { ReglaTarifa, ReglaTarifaKm } from '@/dispatch/pay-schemes/paySchemeRecords';

/** Upper bound of a rule that spans everything. */
const RULE_OPEN_BOUND = 999_999_999;

const notNegative = (value: unknown) => Math.max(0, toFiniteNumber(value));

export function singlePercentRule(rate: number | undefined): [ReglaTarifa] {
  return [{ min: 0, max: RULE_OPEN_BOUND, tarifa: notNegative(rate) }];
}

export function singleKmRule(rate: number | undefined): [ReglaTarifaKm] {
  return [{ minKm: 0, maxKm: RULE_OPEN_BOUND, tarifaKm: notNegative(rate) }];
}

// The rate in force; never below 0.
export function firstPercentRate(rules: readonly ReglaTarifa[] | undefined): number {
  return notNegative(rules?.[0]?.tarifa);
}

export function firstKmRate(rules: readonly ReglaTarifaKm[] | undefined): number {
  return notNegative(rules?.[0]?.tarifaKm);
}

type PayTerms = Pick<
  ManifiestoEntrega,
  'pagoBase' | 'porcentajeRecaudo' | 'valorKm' | 'tarifaCantidad' | 'tarifaKm'
>;

/** Sent out before any pay was set, a run pays nothing, whatever it collects. */
export function lacksPayTerms(terms: PayTerms): boolean {
  const { pagoBase, porcentajeRecaudo, valorKm, tarifaCantidad, tarifaKm } = terms;
  return ![pagoBase, porcentajeRecaudo, valorKm, tarifaCantidad, tarifaKm].some(
    (term) => toFiniteNumber(term) > 0,
  );
}

/** The deliverer's pay for a manifest, pesos. */
export function manifestPayTotal({
  pagoBase,
  tarifaCantidad,
  tarifaKm,
  tarifaBase,
}: Partial<ManifiestoEntrega>): number {
  const parts = [pagoBase, tarifaCantidad, tarifaKm].map((part) => toFiniteNumber(part));
  // Manifests stored before the pay was split hold the whole alone.
  return parts.some((part) => part > 0)
    ? parts.reduce((sum, part) => sum + part, 0)
    : toFiniteNumber(tarifaBase);
}
