import type { MailboxAddresses } from '@/accounting/mailbox/inboxRecord';
import { BRIDGE_PATH } from '@/accounting/mailbox/oauthMessage';
import { buildSettings } from '@/core/cloud/buildSettings';

/** Chosen when the client is built. */
export interface MailboxSettings extends MailboxAddresses {
  /** Origin that serves the authorization page; messages of others are ignored. */
  hostingOrigin: string;
  bridgeUrl: string;
  /** Origins that may open the authorization page. */
  openerOrigins: readonly string[];
  googleIdentityScriptUrl: string;
}

const hostingOrigin = buildSettings.mailboxHostingOrigin || (globalThis.location?.origin ?? '');

export const mailboxSettings: MailboxSettings = {
  hostingOrigin,
  bridgeUrl: hostingOrigin + BRIDGE_PATH,
  openerOrigins: [hostingOrigin, ...buildSettings.mailboxBridgeOrigins],
  googleIdentityScriptUrl: buildSettings.googleIdentityScriptUrl,
  electronicInvoiceMailbox: buildSettings.electronicInvoiceMailbox,
  erpMailbox: buildSettings.erpMailbox,
};
