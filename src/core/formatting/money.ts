import { toFiniteNumber } from '@/core/formatting/numbers';

const PESOS = new Intl.NumberFormat('es-CO', {
  style: 'currency',
  currency: 'COP',
  minimumFractionDigits: 0,
  maximumFractionDigits: 0,
});

/** Colombian pesos without decimals: "$ 1.234.568", with a no-break space; a negative amount as "- $ 1.234". */
export function formatCOP(amount: number | null | undefined): string {
  const pesos = toFiniteNumber(amount);
  return `${pesos < 0 ? '- ' : ''}${PESOS.format(Math.abs(pesos))}`;
}
