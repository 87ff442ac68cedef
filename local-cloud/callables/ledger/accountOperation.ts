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

/** On "change" a reversed voucher comes back only when its source differs; on "request" always. */
type Occasion = 'request' | 'change';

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

function closedPeriod(books: Books, date: string): Problem | undefined {
  const message = isRealDay(date)
    ? periodObstacle(books, date, 'drafting')
    : 'El documento no tiene una fecha válida.';
  return message ? { code: 'PERIODO_NO_ABIERTO', message } : undefined;
}

const unbalanced = (message: string): Problem => ({ code: 'COMPROBANTE_DESCUADRADO', message });

/** Writes or removes the draft, or says why it can't. */
function follow(books: Books, { id, standing }: Place, wanted?: Wanted): Problem | undefined {
  const obstacle =
    (standing && closedPeriod(books, standing.date)) ||
    (wanted && closedPeriod(books, wanted.date));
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
    writeDraft(books, id, { ...wanted, lines, huellaFuente: fingerprintOf(wanted) }, AUTOMATIC);
  } catch (error) {
    if (error instanceof CallableError) return unbalanced(error.message);
    throw error;
  }
  return undefined;
}

const IN_CLOSED_PERIOD = 'FUENTE_MODIFICADA_PERIODO_CERRADO';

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
    // Once reversed, the document could get no new voucher and would stand in no book.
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
    code: 'FUENTE_CAMBIO_CONTABILIZADA',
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
  const sourceNow = plan ? sayingsOf(plan) : '';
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
    const staysReversed = occasion === 'change' && lastReversed?.huellaFuente === fingerprint;
    if (!standing && (!wanted || staysReversed)) continue;

    const problem = follow(books, place, wanted);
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
