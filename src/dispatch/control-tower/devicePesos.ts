import { toFiniteNumber } from '@/core/formatting/numbers';

/** "$" and the amount as the device groups its digits. */
export const devicePesos = (amount: unknown) => `$${toFiniteNumber(amount).toLocaleString()}`;
