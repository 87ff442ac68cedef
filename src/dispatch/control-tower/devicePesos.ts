import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';

/** "$" and the amount as the device groups its digits. */
export const devicePesos = (amount: unknown) => `$${formatDeviceCount(toFiniteNumber(amount))}`;
