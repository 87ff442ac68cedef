import { requestGmailAuthorizationCode } from '@/accounting/mailbox/gmailAuthorization';
import { isGmailAuthExpired } from '@/accounting/mailbox/gmailErrors';
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';
import type { MailboxTarget } from '@/accounting/mailbox/oauthMessage';
import { callFunction } from '@/core/documents/callables';

export interface GmailConnection {
  /** Web client id to authorize with. */
  clientId: string;
  /** The server holds a usable authorization. */
  authorized: boolean;
  gmailEmail?: string;
  /** Only of the ERP mailbox: new mail is announced to the server. */
  watchActive?: boolean;
}

interface SyncResult extends Pick<GmailConnection, 'gmailEmail' | 'watchActive'> {
  imported: number;
  /** Documents that were there already. */
  skipped: number;
  /** Mails that hold no document. */
  ignored?: number;
  /** Documents that were read again. */
  updated?: number;
}

interface Mailbox {
  address: string;
  button: string;
  calls: { state: string; sync: string; exchange: string };
  noPermission: string;
  stillLoading: string;
  summary(result: SyncResult): string;
}

const ifAny = (label: string, count: number | undefined) => (count ? ` ${label}: ${count}.` : '');

export const MAILBOXES: Record<MailboxTarget, Mailbox> = {
  erp: {
    address: mailboxSettings.erpMailbox,
    button: 'ERP',
    calls: {
      state: 'getGmailInboxOAuthClientId',
      sync: 'syncGmailInboxWithStoredTokenNow',
      exchange: 'exchangeGmailInboxAuthorizationCode',
    },
    noPermission: 'No tienes permiso para conectar el Buzón ERP.',
    stillLoading:
      'La configuración del buzón ERP todavía está cargando. Intenta nuevamente en un momento.',
    summary: ({ imported, updated, skipped, ignored }) =>
      `Buzón ERP sincronizado. Nuevos: ${imported}.${ifAny('Releídos', updated)} Ya existentes: ${skipped}.${ifAny('Ignorados', ignored)}`,
  },
  electronica: {
    address: mailboxSettings.electronicInvoiceMailbox,
    button: 'ELECTRÓNICA',
    calls: {
      state: 'getGmailOAuthClientId',
      sync: 'syncElectronicInvoicesWithStoredTokenNow',
      exchange: 'exchangeGmailAuthorizationCode',
    },
    noPermission: 'No tienes permiso para sincronizar el Buzón ERP.',
    stillLoading:
      'La configuración de Gmail todavía está cargando. Intenta nuevamente en un momento.',
    summary: ({ imported, skipped, ignored }) =>
      `Gmail sincronizado. Nuevas: ${imported}. Ya existentes: ${skipped}.${ifAny('Ignoradas', ignored)}`,
  },
};

export const readGmailConnection = (target: MailboxTarget): Promise<GmailConnection> =>
  callFunction(MAILBOXES[target].calls.state);

export interface SyncOutcome {
  /** Not authorized when the stored authorization has expired; nothing was read then. */
  connection: GmailConnection;
  text: string;
}

/** Mail is searched by days written year/month/day. */
const toMailDay = (day: string) => day.replaceAll('-', '/') || undefined;

/**
 * Has the server read the mails of the days from `start` to `end` (YYYY-MM-DD or ""). Without an authorization Google's
 * popup opens before anything is awaited, so that the browser still takes it for part of the press.
 */
export async function syncMailbox(
  target: MailboxTarget,
  connection: GmailConnection,
  { start, end }: { start: string; end: string },
): Promise<SyncOutcome> {
  const { address, button, calls, summary } = MAILBOXES[target];
  const { clientId } = connection;
  const days = { newerThan: toMailDay(start), olderThan: toMailDay(end) };

  let result: SyncResult | null = null;
  if (connection.authorized) {
    try {
      result = await callFunction(calls.sync, days);
    } catch (error) {
      if (!isGmailAuthExpired(error)) throw error;
      return {
        connection: { clientId, authorized: false, gmailEmail: '', watchActive: false },
        text: `La autorización de ${address} venció. Pulsa ${button} nuevamente para conectarla.`,
      };
    }
  }
  if (!result) {
    const authorization = await requestGmailAuthorizationCode(clientId, target);
    result = await callFunction<SyncResult>(calls.exchange, { ...authorization, ...days });
  }
  const { gmailEmail = connection.gmailEmail, watchActive } = result;
  return {
    connection: { clientId, authorized: true, gmailEmail, watchActive },
    text: summary(result),
  };
}
