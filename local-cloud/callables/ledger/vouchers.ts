import type {
  ComprobanteContable,
  LineaComprobante,
} from '@/accounting/services/accountingRecords';
import { readStoredVoucher } from '@/accounting/services/storedLedger';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Books } from './books';
import { periodObstacle } from './periods';
import { invalid, isRealDay, refused } from './requestChecks';
import { checkVoucherLines } from './voucherCheck';

export interface Voucher extends ComprobanteContable {
  /** Date, amounts, account and party as the source gave them; absent on what people enter. */
  huellaFuente?: string;
}

type VoucherContent = Pick<
  Voucher,
  'date' | 'description' | 'sourceType' | 'sourceId' | 'lines' | 'huellaFuente'
>;

/** The user's id, or `AUTOMATIC`. */
export type Author = string;
export const AUTOMATIC: Author = 'sistema';

export const voucherPath = (books: Books, id: string) => `${books.paths.comprobantes}/${id}`;

export function readVoucher(books: Books, id: string): Voucher | null {
  const stored = books.tx.get(voucherPath(books, id));
  return stored && readStoredVoucher({ ...stored, id });
}

function requireVoucher(books: Books, id: string): Voucher {
  const voucher = readVoucher(books, id);
  if (!voucher) throw refused('El comprobante ya no existe.');
  return voucher;
}

function requirePeriod(books: Books, date: string, work: 'drafting' | 'posting'): void {
  if (!isRealDay(date)) throw invalid('La fecha no es válida.');
  const obstacle = periodObstacle(books, date, work);
  if (obstacle) throw refused(obstacle);
}

function takeNumber({ tx, paths }: Books): string {
  const path = `${paths.empresa}/contadores/comprobantes`;
  const last = toFiniteNumber(tx.get(path)?.ultimo) + 1;
  tx.set(path, { ultimo: last, updatedAt: tx.now });
  return `CC-${String(last).padStart(6, '0')}`;
}

const toStoredLine = ({ thirdPartyId, ...line }: LineaComprobante) => ({
  ...line,
  ...(thirdPartyId && { thirdPartyId }),
});

/**
 * The only way in which lines get into the books: as a new draft, or in place of a draft's own. It refuses before it
 * writes anything of the voucher.
 */
export function writeDraft(books: Books, id: string, content: VoucherContent, author: Author) {
  const { tx, companyId } = books;
  const { date, lines, sourceId = id, huellaFuente } = content;
  const before = readVoucher(books, id);
  if (before && before.status !== 'BORRADOR') {
    throw refused('Un comprobante contabilizado no se puede modificar.');
  }
  if (before) requirePeriod(books, before.date, 'drafting');
  requirePeriod(books, date, 'drafting');
  const totals = checkVoucherLines(lines, books.account);

  const fields = {
    date,
    periodId: date.slice(0, 7),
    description: content.description,
    lines: lines.map(toStoredLine),
    totals,
    bloqueado: false,
    ...(huellaFuente && { huellaFuente }),
    updatedAt: tx.now,
  };
  if (before) {
    tx.update(voucherPath(books, id), { ...fields, motivoBloqueo: undefined });
    return;
  }
  tx.set(voucherPath(books, id), {
    ...fields,
    companyId,
    number: takeNumber(books),
    status: 'BORRADOR',
    sourceType: content.sourceType,
    sourceId,
    createdBy: author,
    createdAt: tx.now,
  });
}

/** Holds a draft back for the reason, or with "" lets it go. */
export function blockDraft(books: Books, draft: Voucher, reason: string): void {
  if ((draft.motivoBloqueo ?? '') === reason) return;
  books.tx.update(voucherPath(books, draft.id), {
    bloqueado: reason !== '',
    motivoBloqueo: reason || undefined,
    updatedAt: books.tx.now,
  });
}

/** Gives the voucher as it was found; one that is posted already stays as it is. */
export function postVoucher(books: Books, id: string, author: Author): Voucher {
  const { tx } = books;
  const voucher = requireVoucher(books, id);
  if (voucher.status !== 'BORRADOR') return voucher;
  if (voucher.bloqueado) {
    throw refused(`El comprobante está bloqueado. ${voucher.motivoBloqueo ?? ''}`.trim());
  }
  requirePeriod(books, voucher.date, 'posting');
  tx.update(voucherPath(books, id), {
    status: 'CONTABILIZADO',
    totals: checkVoucherLines(voucher.lines, books.account),
    postedBy: author,
    postedAt: tx.now,
    updatedAt: tx.now,
  });
  return voucher;
}

/** Gives the reversal; a voucher has one at most. */
export function reverseVoucher(books: Books, id: string, date: string, author: Author): Voucher {
  const { status, sourceType, number = id, description, lines } = requireVoucher(books, id);
  const reversoId = `REVERSO_${id}`;
  if (status === 'REVERSADO') return requireVoucher(books, reversoId);
  if (status !== 'CONTABILIZADO') {
    throw refused('Solo se puede reversar un comprobante contabilizado.');
  }
  if (sourceType === 'REVERSO') throw refused('Un reverso no se puede reversar.');

  const reversal = {
    date,
    description: `Reverso de ${number} · ${description}`,
    sourceType: 'REVERSO',
    sourceId: id,
    lines: lines.map((line) => ({ ...line, debit: line.credit, credit: line.debit })),
  };
  writeDraft(books, reversoId, reversal, author);
  books.tx.update(voucherPath(books, id), {
    status: 'REVERSADO',
    reversoId,
    updatedAt: books.tx.now,
  });
  return postVoucher(books, reversoId, author);
}
