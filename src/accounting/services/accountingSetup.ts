/*
 * Builds the data that activates accounting: the base chart as account records, and a run of
 * consecutive monthly periods from the start date. The date and the number of periods are checked
 * first, so bad input throws before any record is built. Dates are made and written in UTC
 * throughout, so the device's time zone can't move a day.
 */
import type { CuentaContable, PeriodoContable } from '@/accounting/services/accountingRecords';
import {
  BASE_CHART_ACCOUNTS,
  BASE_CHART_SUBACCOUNTS,
  type BaseChartRow,
} from '@/accounting/services/baseChart';

/** What the activation of accounting sends to the server. */
export interface AccountingSetup {
  companyId: string;
  plantillaId: 'CO_COMERCIO_GRUPO_3_BASE';
  version: 1;
  /** YYYY-MM-DD. */
  fechaInicio: string;
  requiereRevisionContador: true;
  /** The base chart. */
  cuentas: CuentaContable[];
  periodos: PeriodoContable[];
}

const MAX_PERIODS = 24;

/** By the number of digits of the code; longer codes are of level 5. */
const LEVELS: Readonly<Record<number, number>> = { 1: 1, 2: 2, 4: 3, 6: 4 };

const toDateText = (date: Date) => date.toISOString().slice(0, 10);

function toAccount(companyId: string, row: BaseChartRow): CuentaContable {
  const [code, name, accountClass, nature, parent, flags] = row;
  // The key `parentId` is left out, not set to undefined, when the row has no parent.
  return {
    id: code,
    companyId,
    code,
    name,
    accountClass,
    nature,
    ...(parent && { parentId: parent }),
    level: LEVELS[code.length] ?? 5,
    allowsPosting: flags.includes('MOVIMIENTO'),
    requiresThirdParty: flags.includes('TERCERO'),
    requiresCostCenter: flags.includes('CENTRO_COSTO'),
    active: true,
  };
}

function readStartDate(text: string): Date {
  if (!/^\d{4}-\d{2}-\d{2}$/.test(text)) {
    throw new Error('La fecha inicial debe usar el formato AAAA-MM-DD.');
  }
  const date = new Date(`${text}T00:00:00Z`);
  // A day that doesn't exist may roll over, 2026-02-30 becoming 2 March, and then the text written
  // back differs. Month 13 gives an invalid date, which must be tested first because toISOString
  // throws on it.
  if (Number.isNaN(date.getTime()) || toDateText(date) !== text) {
    throw new Error('La fecha inicial no es válida.');
  }
  return date;
}

/** With 12 monthly periods unless another number, at most 24, is given. */
export function buildAccountingSetup(
  companyId: string,
  fechaInicio: string,
  periodCount = 12,
): AccountingSetup {
  const start = readStartDate(fechaInicio);
  if (!Number.isInteger(periodCount) || periodCount < 1 || periodCount > MAX_PERIODS) {
    throw new Error('La cantidad de periodos debe estar entre 1 y 24.');
  }
  const year = start.getUTCFullYear();
  const periodos = Array.from({ length: periodCount }, (_, index): PeriodoContable => {
    const month = start.getUTCMonth() + index;
    // Months past December carry into the next year: March is 2, and with index 11 the month 13 of
    // 2026 is February 2027.
    const firstDay = toDateText(new Date(Date.UTC(year, month, 1)));
    // Day 0 of the following month is the last day of this one, leap years included. The first
    // period begins on the given day, the others on the 1st.
    return {
      id: firstDay.slice(0, 7),
      companyId,
      startDate: index === 0 ? fechaInicio : firstDay,
      endDate: toDateText(new Date(Date.UTC(year, month + 1, 0))),
      status: 'ABIERTO',
    };
  });
  return {
    companyId,
    plantillaId: 'CO_COMERCIO_GRUPO_3_BASE',
    version: 1,
    fechaInicio,
    requiereRevisionContador: true,
    cuentas: [...BASE_CHART_ACCOUNTS, ...BASE_CHART_SUBACCOUNTS].map((row) =>
      toAccount(companyId, row),
    ),
    periodos,
  };
}
