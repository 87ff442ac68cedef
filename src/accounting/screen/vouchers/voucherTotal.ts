import { toAmountNumber } from '@/accounting/screen/shell/accountingTexts';
import { formatAccountingAmount } from '@/accounting/services/accountingAmounts';
import type { ComprobanteContable } from '@/accounting/services/accountingRecords';

export const formatVoucherTotal = ({ totals }: ComprobanteContable, side: 'debit' | 'credit') =>
  formatAccountingAmount(toAmountNumber(totals?.[side]));
