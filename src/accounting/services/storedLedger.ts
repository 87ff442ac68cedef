/*
 * Turns stored documents of the ledger into typed records for companies, accounts, periods,
 * vouchers and incidents. Each reader pairs the fields with the kind of value expected there,
 * followed by fallbacks for the fields that the rest of the code needs. Voucher lines have a
 * reader of their own, which the voucher reader applies to its list.
 */
import type {
  ComprobanteContable,
  CuentaContable,
  Empresa,
  IncidenciaContable,
  LineaComprobante,
  PeriodoContable,
} from '@/accounting/services/accountingRecords';
import { createRecordReader, listOf, mapOf, recordOf } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';

/**
 * Hands on the value alone, whatever else a reader may pass to a field function.
 */
const amount = (stored: unknown) => toFiniteNumber(stored);

/**
 * Plain text order would put 510506 first, because it compares digit by digit.
 */
const CODE_ORDER = new Intl.Collator('es', { numeric: true });

/** As numbers: 5130 before 510506. */
export const compareAccountCodes = (one: string, other: string): number =>
  CODE_ORDER.compare(one, other);

export const readStoredCompany = createRecordReader<Empresa>(
  { id: 'text', name: 'text', nit: 'text', automatizacionContable: mapOf('text') },
  { name: '', nit: '' },
);

export const readStoredAccount = createRecordReader<CuentaContable>(
  {
    id: 'text',
    code: 'text',
    name: 'text',
    accountClass: 'text',
    nature: 'text',
    parentId: 'text',
    level: amount,
    allowsPosting: 'flag',
    requiresThirdParty: 'flag',
    requiresCostCenter: 'flag',
    active: 'flag',
    color: 'text',
  },
  { code: '', name: '' },
);

/**
 * A period without a status falls back to closed, so incomplete data does not open it for
 * bookings.
 */
export const readStoredPeriod = createRecordReader<PeriodoContable>(
  { id: 'text', startDate: 'day', endDate: 'day', status: 'text' },
  { startDate: '', endDate: '', status: 'CERRADO' },
);

/**
 * Missing amounts become 0, so sums over debit and credit stay numbers.
 */
const readLine = recordOf<LineaComprobante>(
  {
    id: 'text',
    accountId: 'text',
    description: 'text',
    debit: amount,
    credit: amount,
    thirdPartyId: 'text',
  },
  { id: '', accountId: '', description: '', debit: 0, credit: 0 },
);

export const readStoredVoucher = createRecordReader<ComprobanteContable>(
  {
    number: 'text',
    date: 'day',
    periodId: 'text',
    description: 'text',
    status: 'text',
    sourceType: 'text',
    sourceId: 'text',
    lines: listOf(readLine),
    totals: mapOf('number'),
    bloqueado: 'flag',
    motivoBloqueo: 'text',
  },
  { date: '', periodId: '', description: '', status: 'BORRADOR', sourceType: '', lines: [] },
);

export const readStoredIncident = createRecordReader<IncidenciaContable>(
  {
    id: 'text',
    status: 'text',
    code: 'text',
    message: 'text',
    sourceType: 'text',
    sourceId: 'text',
    journalId: 'text',
    description: 'text',
    partyName: 'text',
    updatedAt: 'moment',
  },
  { status: '', code: '', sourceType: '', sourceId: '' },
);
