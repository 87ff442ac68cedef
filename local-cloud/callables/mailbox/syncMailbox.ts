import { INBOX_COLLECTION } from '@/accounting/mailbox/inboxRecord';
import type { MailboxTarget } from '@/accounting/mailbox/oauthMessage';
import { todayBogotaISODate } from '@/core/calendar/bogotaDate';
import { requirePerson } from '../../access/person';
import type { Callable, Fields, Transaction, Value } from '../../contract';
import { demoCalendar } from '../../demo/material/calendar';
import { readDemoFiles } from '../../demo/material/demoFiles';
import { sampleMails } from '../../demo/material/mails';
import { toFields } from '../../demo/records';
import {
  AUTHORIZATION_CODE,
  MAIL_CLIENT_ID,
  MAILBOX_ADDRESSES,
} from '../../outside/mailAuthorization';
import { invalid, refused, requireDay, trimmedOf } from '../ledger/requestChecks';
import { readRequest } from '../orders/fieldReaders';
import { authorizationPath, deletedMailPath, documentsOfMail } from './storedMail';

/** Sent as year/month/day; "" for no limit. */
function readLimit(value: Value | undefined): string {
  const day = trimmedOf(value).replaceAll('/', '-');
  return day && requireDay(day);
}

function connectionOf(tx: Transaction, target: MailboxTarget) {
  const authorized = tx.get(authorizationPath(target)) !== null;
  return {
    authorized,
    gmailEmail: authorized ? MAILBOX_ADDRESSES[target] : '',
    ...(target === 'erp' && { watchActive: authorized }),
  };
}

/** Stands in for reading a mailbox: it holds the sample mails. Both days of the window count. */
function importMails(tx: Transaction, target: MailboxTarget, request: Fields) {
  const [from, to] = [readLimit(request.newerThan), readLimit(request.olderThan)];
  const now = tx.now.toDate();
  const calendar = demoCalendar(todayBogotaISODate(now), () => true);
  const counts = { imported: 0, skipped: 0, ignored: 0, ...(target === 'erp' && { updated: 0 }) };
  for (const mail of sampleMails(calendar, readDemoFiles().suppliers)) {
    const day = todayBogotaISODate(mail.receivedAt);
    if (mail.gmailMailbox !== MAILBOX_ADDRESSES[target] || day < from || (to && day > to)) continue;
    const known = [`${INBOX_COLLECTION}/${mail.id}`, deletedMailPath(mail.id)];
    if (known.some((path) => tx.get(path))) counts.skipped += 1;
    else if (!mail.documentType) counts.ignored += 1;
    else {
      for (const [path, content] of Object.entries(documentsOfMail(mail, now))) {
        tx.set(path, toFields(content));
      }
      counts.imported += 1;
    }
  }
  return { ...counts, ...connectionOf(tx, target) };
}

const withSyncRight =
  (work: (tx: Transaction, request: Fields) => unknown): Callable =>
  ({ data, caller, db }) =>
    db.transaction((tx) => {
      requirePerson(caller, tx).requireAny(['buzon:sincronizar'], 'sincronizar el Buzón ERP');
      return work(tx, readRequest(data));
    });

export const tellConnection = (target: MailboxTarget): Callable =>
  withSyncRight((tx) => ({ clientId: MAIL_CLIENT_ID, ...connectionOf(tx, target) }));

export const syncWithStoredToken = (target: MailboxTarget): Callable =>
  withSyncRight((tx, request) => {
    // The only refusal with this code: the screen takes it for an expired authorization.
    if (!tx.get(authorizationPath(target))) throw refused('El buzón no está autorizado.');
    return importMails(tx, target, request);
  });

export const exchangeAuthorizationCode = (target: MailboxTarget): Callable =>
  withSyncRight((tx, request) => {
    if (request.code !== AUTHORIZATION_CODE || !trimmedOf(request.redirectUri)) {
      throw invalid('Google no aceptó el código de autorización.');
    }
    tx.set(authorizationPath(target), { gmailEmail: MAILBOX_ADDRESSES[target], updatedAt: tx.now });
    return importMails(tx, target, request);
  });
