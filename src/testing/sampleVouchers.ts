import type { ComprobanteContable } from '@/accounting/services/accountingRecords';

type Entry = [debited: string, credited: string, amount: number, thirdPartyId?: string];

/** A posted manual voucher with two lines for each entry. */
export function aVoucher(
  fields: Partial<ComprobanteContable>,
  ...entries: Entry[]
): ComprobanteContable {
  return {
    id: 'v-1',
    date: '2026-09-10',
    periodId: '2026-09',
    description: 'Ajuste',
    status: 'CONTABILIZADO',
    sourceType: 'MANUAL',
    lines: entries.flatMap(([debited, credited, amount, thirdPartyId], place) => [
      {
        id: `D${place}`,
        accountId: debited,
        description: '',
        debit: amount,
        credit: 0,
        thirdPartyId,
      },
      {
        id: `C${place}`,
        accountId: credited,
        description: '',
        debit: 0,
        credit: amount,
        thirdPartyId,
      },
    ]),
    ...fields,
  };
}
