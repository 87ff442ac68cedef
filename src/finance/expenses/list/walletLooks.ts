import type { WalletId } from '@/core/records/expenseRecord';

/** Amber, green and violet. */
export const WALLET_STYLES: Readonly<Record<WalletId, { color: string; background: string }>> = {
  COSTOS: { color: 'var(--warning-deep)', background: 'var(--warning-tint)' },
  UTILIDAD: { color: 'var(--success-deep)', background: 'var(--success-tint)' },
  AHORROS: { color: 'var(--moving-deep)', background: 'var(--moving-tint)' },
};
