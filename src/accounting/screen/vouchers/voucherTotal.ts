import { toAmountNumber } from '@/accounting/screen/shell/accountingTexts';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';

export const formatVoucherTotal = ({ totals }: ComprobanteContable, side: 'debit' | 'credit') =>
  formatAccountingAmount(toAmountNumber(totals?.[side]));
