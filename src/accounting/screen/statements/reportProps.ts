import type { Books } from '@/accounting/screen/statements/accountBalances';
import type { PeriodoContable } from '@/accounting/services/accountingRecords';

export interface ReportProps extends Omit<Books, 'periodos'> {
  /** None while the company has no periods. */
  period: PeriodoContable | undefined;
}
