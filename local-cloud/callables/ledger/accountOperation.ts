import { CallableError, type Fields } from '../../contract';
import { millisOf } from '../orders/fieldReaders';
import type { Books } from './books';
import { OPERATIONS, type OperationKind, planOperation } from './operationKinds';
import { periodObstacle } from './periods';
import { isRealDay, trimmedOf } from './requestChecks';
import {
  type OperationPlan,
  type PlannedVoucher,
  type Problem,
  toLines,
} from './sources/operationPlan';
import {
  AUTOMATIC,
  blockDraft,
  readVoucher,
  type Voucher,
  voucherPath,
  writeDraft,
} from './vouchers';

export interface OperationResult {
  estado: 'PROCESADO' | 'SIN_CAMBIOS' | 'CON_INCIDENCIA';
  error?: Problem;
  /** Ids of the drafts that the source has now. */
  borradores: string[];
}

/**
 * On "change" a reversed voucher comes back only when its source differs, or has been gone meanwhile; otherwise always. On
 * "reprocess" somebody asks for this one operation, and what a closed month lacks is booked today.
 */
type Occasion = 'request' | 'change' | 'reprocess';

/** A source's vouchers of one type follow each other: all but the last are reversed. */
interface Place {
  id: string;
  standing: Voucher | null;
  lastReversed: Voucher | null;
}

export function findPlace(books: Books, sourceType: string, sourceId: string): Place {
  let lastReversed: Voucher | null = null;
  for (let turn = 1; ; turn++) {
    const id = `${sourceType}_${turn}_${sourceId}`;
    const standing = readVoucher(books, id);
    if (standing?.status !== 'REVERSADO') return { id, standing, lastReversed };
    lastReversed = standing;
  }
}

interface Wanted extends PlannedVoucher, Pick<OperationPlan, 'date' | 'party'> {
  sourceId: string;
}

const fingerprintOf = ({ date, amounts, account = '', party }: Wanted) =>
  JSON.stringify([date, amounts, account, party]);

/** Nothing opens the month of that day again. */
const isClosedForGood = (books: Books, date: string) =>
  isRealDay(date) && date < books.today && periodObstacle(books, date, 'posting') !== '';

function closedPeriod(books: Books, date: string): Problem | undefined {
  const message = isRealDay(date)
    ? periodObstacle(books, date, 'drafting')
    : 'El documento no tiene una fecha válida.';
  if (!message) return undefined;
  const wayOut = isClosedForGood(books, date)
    ? ' Reprocesa para contabilizarlo con fecha de hoy.'
    : '';
  return { code: 'PERIODO_NO_ABIERTO', message: `${message}${wayOut}` };
}

const unbalanced = (message: string): Problem => ({ code: 'COMPROBANTE_DESCUADRADO', message });

/** Writes or removes the draft, or says why it can't. `day` is that of the voucher. */
function follow(
  books: Books,
  { id, standing }: Place,
  wanted: Wanted | undefined,
  day: string,
): Problem | undefined {
  const obstacle =
    (standing && closedPeriod(books, standing.date)) || (wanted && closedPeriod(books, day));
  if (obstacle) return obstacle;
  if (!wanted) {
    books.tx.delete(voucherPath(books, id));
    return undefined;
  }
  if (wanted.amounts.some(Number.isNaN)) {
    return unbalanced('El documento tiene un valor que no se puede leer.');
  }
  const entries = wanted.entries();
  if ('code' in entries) return entries;
  const lines = toLines(books, entries, wanted.description, wanted.party);
  try {
    const content = { ...wanted, date: day, lines, huellaFuente: fingerprintOf(wanted) };
    writeDraft(books, id, content, AUTOMATIC);
  } catch (error) {
    if (error instanceof CallableError) return unbalanced(error.message);
    throw error;
  }
  return undefined;
}

const IN_CLOSED_PERIOD = 'FUENTE_MODIFICADA_PERIODO_CERRADO';
const GONE = 'FUENTE_CAMBIO_CONTABILIZADA';

/** Whether a manual voucher that names the posted one has booked, since this difference arose, what its month couldn't take. */
function isBookedByHand(
  { tx, paths }: Books,
  incident: Fields | null,
  { id, number = id }: Voucher,
  sourceNow: string,
): boolean {
  const { code, huellaFuente, updatedAt } = incident ?? {};
  if (code !== IN_CLOSED_PERIOD || huellaFuente !== sourceNow) return false;
  const manual = tx.find(paths.comprobantes, {
    where: [
      ['sourceType', '==', 'MANUAL'],
      ['status', '==', 'CONTABILIZADO'],
    ],
  });
  return manual.some(
    ({ fields }) =>
      trimmedOf(fields.description).includes(number) &&
      millisOf(fields.createdAt) >= millisOf(updatedAt),
  );
}

function postedProblem(books: Books, { number }: Voucher, plan: OperationPlan | null): Problem {
  if (plan?.vouchers.length) {
    const obstacle = isRealDay(plan.date) && periodObstacle(books, plan.date, 'drafting');
    // A reversal would take the whole document out of its month.
    if (obstacle) {
      return {
        code: IN_CLOSED_PERIOD,
        message: `El documento cambió después de contabilizar ${number}. ${obstacle} No reverses el comprobante: registra la diferencia con un comprobante manual que diga ${number} en su descripción, y reprocesa.`,
      };
    }
    return {
      code: 'FUENTE_MODIFICADA_CONTABILIZADA',
      message: `El documento cambió después de contabilizar ${number}. Reversa el comprobante y reprocesa.`,
    };
  }
  return {
    code: GONE,
    message: `El documento de ${number} fue eliminado o anulado, o ya no se contabiliza. Reversa el comprobante y reprocesa.`,
  };
}

/** Date, party and amounts of all that the source should have. */
const sayingsOf = ({ date, party, vouchers }: OperationPlan) =>
  JSON.stringify([date, party, ...vouchers.map(({ amounts, account }) => [amounts, account])]);

/** A problem with the voucher that it is about, and with what the source says now. */
type Found = Problem & { journalId?: string; huellaFuente?: string };

const incidentPath = ({ paths }: Books, sourceType: OperationKind, sourceId: string) =>
  `${paths.incidencias}/${sourceType}_${sourceId}`;

/** One document for each source, written only when it has something new to say. */
function keepIncident(
  books: Books,
  sourceType: OperationKind,
  sourceId: string,
  problem: Found | undefined,
  named: OperationPlan['named'],
): void {
  const { tx, companyId } = books;
  const path = incidentPath(books, sourceType, sourceId);
  const known = tx.get(path);
  const isOpen = known?.status === 'ABIERTA';
  if (!problem) {
    if (isOpen) tx.update(path, { status: 'RESUELTA', updatedAt: tx.now });
    return;
  }
  const { code, message, journalId, huellaFuente } = problem;
  const isKnown =
    isOpen &&
    known.message === message &&
    known.journalId === journalId &&
    (known.huellaFuente ?? '') === (huellaFuente ?? '') &&
    known.description === named?.description;
  if (isKnown) return;
  tx.set(path, {
    companyId,
    status: 'ABIERTA',
    code,
    message,
    sourceType,
    sourceId,
    ...(journalId && { journalId }),
    ...(huellaFuente && { huellaFuente }),
    ...named,
    createdAt: known?.createdAt ?? tx.now,
    updatedAt: tx.now,
  });
}

/** Works out which vouchers a source should have and brings the books there; what it can't do becomes an incident. */
export function accountOperation(
  books: Books,
  kind: OperationKind,
  sourceId: string,
  occasion: Occasion = 'request',
): OperationResult {
  const { collection, vouchers: types } = OPERATIONS[kind];
  const plan = planOperation(books, kind, sourceId, books.tx.get(`${collection}/${sourceId}`));
  const incident = books.tx.get(incidentPath(books, kind, sourceId));
  const wasGone = incident?.status === 'ABIERTA' && incident.code === GONE;
  const sourceNow = plan ? sayingsOf(plan) : '';
  const planDay = plan?.date ?? '';
  const isLate = occasion === 'reprocess' && isClosedForGood(books, planDay);
  const day = isLate ? books.today : planDay;
  const problems: Found[] = [];
  const borradores: string[] = [];
  let hasChanged = false;

  for (const type of types) {
    const planned = plan?.vouchers.find(({ sourceType }) => sourceType === type);
    const wanted =
      plan && planned ? { ...planned, date: plan.date, party: plan.party, sourceId } : undefined;
    const fingerprint = wanted && fingerprintOf(wanted);
    const place = findPlace(books, type, sourceId);
    const { id, standing, lastReversed } = place;

    if (standing && wanted && standing.huellaFuente === fingerprint) {
      if (standing.status !== 'BORRADOR') continue;
      blockDraft(books, standing, '');
      hasChanged ||= standing.bloqueado === true;
      borradores.push(id);
      continue;
    }
    if (standing?.status === 'CONTABILIZADO') {
      if (fingerprint && isBookedByHand(books, incident, standing, sourceNow)) {
        const settled = { huellaFuente: fingerprint, updatedAt: books.tx.now };
        books.tx.update(voucherPath(books, id), settled);
        hasChanged = true;
        continue;
      }
      const problem = postedProblem(books, standing, plan);
      problems.push({ ...problem, journalId: id, huellaFuente: sourceNow });
      continue;
    }
    if (!wanted && lastReversed?.huellaFuente) {
      // Should the source come back, it is a new one to the books.
      books.tx.update(voucherPath(books, lastReversed.id), { huellaFuente: undefined });
    }
    if (!standing && !wanted) continue;
    const isAsReversed = lastReversed?.huellaFuente === fingerprint;
    if (!standing && occasion === 'change' && isAsReversed && !wasGone) continue;

    const problem = follow(books, place, wanted, day);
    if (problem && standing) blockDraft(books, standing, problem.message);
    if (problem) problems.push({ ...problem, journalId: standing?.id });
    else hasChanged = true;
    if (problem ? standing : wanted) borradores.push(id);
  }

  const problem = problems[0] ?? plan?.problem;
  keepIncident(books, kind, sourceId, problem, plan?.named);
  if (!problem) return { estado: hasChanged ? 'PROCESADO' : 'SIN_CAMBIOS', borradores };
  const { code, message } = problem;
  return { estado: 'CON_INCIDENCIA', error: { code, message }, borradores };
}
