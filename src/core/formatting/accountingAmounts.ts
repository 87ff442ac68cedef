const PESOS_AND_CENTS = new Intl.NumberFormat('es-CO', {
  style: 'currency',
  currency: 'COP',
  minimumFractionDigits: 0,
  maximumFractionDigits: 2,
});

/** Pesos, with decimals only when there are cents. */
export function formatAccountingAmount(amount: number): string {
  // A negated zero would keep its minus.
  return PESOS_AND_CENTS.format(amount || 0);
}
