/*
 * Follows the live voucher list through edits, a deletion and a refused read, against documents
 * laid out in a test project. Each test has a company of its own, so the lists and shared sources
 * that the module keeps between tests don't mix. Changes arrive asynchronously, which is why the
 * expectations poll.
 */
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { accountingPaths } from '@/accounting/services/accountingPaths';
import { subscribeJournalEntries } from '@/accounting/services/journalReads';
import {
  fail,
  layOut,
  removeDocuments,
  signInWith,
} from '../../../local-cloud/testing/testProject';

const LONG_AGO = new Date('2025-01-10T15:00Z');

/**
 * `day` takes a single digit, because the date already holds the zero before it.
 */
const voucher = (companyId: string, id: string, status: string, day: number, updatedAt: Date) => ({
  [`${accountingPaths(companyId).comprobantes}/${id}`]: {
    status,
    date: `2025-01-0${day}`,
    updatedAt,
  },
});

/**
 * The callbacks fill the returned object later, so a poll must read its fields afresh each time.
 * The subscription ends with the test.
 */
function follow(companyId: string) {
  const heard: { list?: string[]; error?: unknown } = {};
  onTestFinished(
    subscribeJournalEntries(
      companyId,
      (list) => {
        heard.list = list.map(({ id, status }) => `${id} ${status}`);
      },
      (error) => {
        heard.error = error;
      },
    ),
  );
  return heard;
}

beforeAll(async () => {
  await signInWith(['admin:full_access']);
});

test('Vouchers from before the opening are followed when they are posted, reversed or deleted', async () => {
  await layOut({
    ...voucher('one', 'a', 'CONTABILIZADO', 1, LONG_AGO),
    ...voucher('one', 'b', 'BORRADOR', 2, LONG_AGO),
    ...voucher('one', 'c', 'CONTABILIZADO', 3, LONG_AGO),
    ...voucher('one', 'd', 'BORRADOR', 4, LONG_AGO),
  });
  const heard = follow('one');
  await expect
    .poll(() => heard.list)
    .toEqual(['d BORRADOR', 'c CONTABILIZADO', 'b BORRADOR', 'a CONTABILIZADO']);

  await layOut({
    ...voucher('one', 'b', 'CONTABILIZADO', 2, new Date()),
    ...voucher('one', 'c', 'REVERSADO', 3, new Date()),
  });
  // The deleted voucher is a draft, the status that the subscription names as deletable.
  await removeDocuments(`${accountingPaths('one').comprobantes}/d`);
  await expect
    .poll(() => heard.list)
    .toEqual(['c REVERSADO', 'b CONTABILIZADO', 'a CONTABILIZADO']);
});

test('After a failure the next opening starts anew', async () => {
  await layOut(voucher('two', 'a', 'CONTABILIZADO', 1, LONG_AGO));
  await fail({ call: 'read', path: 'comprobantes_contables', how: 'refuse' });
  const failed = follow('two');
  // The wait matters: the error handler raises `failures` before it passes the error on, so the
  // second subscription gets a new key and doesn't join the failed source.
  await expect.poll(() => failed.error).toBeDefined();
  const again = follow('two');
  await expect.poll(() => again.list).toEqual(['a CONTABILIZADO']);
});
