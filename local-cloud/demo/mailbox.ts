import { authorizationPath, documentsOfMail, type Mail } from '../callables/mailbox/storedMail';
import { MAILBOX_ADDRESSES } from '../outside/mailAuthorization';
import { sampleMails, WAITING_MAILS } from './material/mails';
import { type DemoWorld, personName } from './world';

/** The newest of the fetched mails are still to be looked at. */
const PENDING = 12;
const HOUR = 3_600_000;

function reviewOf(world: DemoWorld, { receivedAt }: Mail, place: number): Partial<Mail> {
  if (place < PENDING) return {};
  const updatedAt = new Date(receivedAt.getTime() + HOUR);
  if (place % 4 === 3 || place === PENDING) return { estado: 'DESCARTADA', updatedAt };
  const reviewedBy = personName(world, 'laura-gomez');
  return { estado: 'REVISADA', reviewedAt: updatedAt, reviewedBy, updatedAt };
}

/** The mailbox of the electronic invoices is authorized; the other one waits for somebody to connect it. */
export function layOutMailbox(world: DemoWorld): void {
  const { calendar, files, records, now } = world;
  records.set(authorizationPath('electronica'), {
    gmailEmail: MAILBOX_ADDRESSES.electronica,
    updatedAt: now,
  });
  const fetched = sampleMails(calendar, files.suppliers).slice(WAITING_MAILS);
  for (const [place, mail] of fetched.entries()) {
    const reviewed = { ...mail, ...reviewOf(world, mail, place) };
    for (const [path, content] of Object.entries(documentsOfMail(reviewed, mail.receivedAt))) {
      records.set(path, content);
    }
  }
  records.store();
}
