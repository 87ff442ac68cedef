import { useEffect, useState } from 'react';
import { GOOGLE_STILL_LOADING, isOnHostingOrigin } from '@/accounting/mailbox/gmailAuthorization';
import { gmailSyncErrorMessage } from '@/accounting/mailbox/gmailErrors';
import { findGoogleOAuth } from '@/accounting/mailbox/googleIdentity';
import { loadGoogleIdentityServices } from '@/accounting/mailbox/loadGoogleIdentityServices';
import {
  type GmailConnection,
  MAILBOXES,
  readGmailConnection,
  syncMailbox,
} from '@/accounting/mailbox/mailboxSync';
import type { MailboxTarget } from '@/accounting/mailbox/oauthMessage';
import { useAction } from '@/controls/useAction';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';

export interface MailboxConnections {
  /** Null until the server has answered. */
  erp: GmailConnection | null;
  erpRunning: boolean;
  electronicRunning: boolean;
  /** Asks for an authorization first when there is none. */
  syncErpMailbox(): Promise<void>;
  /** Asks for an authorization first when there is none. */
  syncElectronicInvoiceMailbox(): Promise<void>;
}

interface SyncWishes {
  maySync: boolean;
  /** YYYY-MM-DD or ""; they limit the mails that a sync reads. */
  start: string;
  end: string;
}

/** Nobody is told of a failure here: the press that needs the script says so, and tries again. */
const prepareGoogle = () => void loadGoogleIdentityServices().catch(() => {});

function useMailbox(target: MailboxTarget, { maySync, start, end }: SyncWishes) {
  const [connection, setConnection] = useState<GmailConnection | null>(null);
  const [tries, setTries] = useState(0);
  const action = useAction();

  // biome-ignore lint/correctness/useExhaustiveDependencies: a press without a connection asks again
  useEffect(() => {
    if (!maySync) return;
    let isWanted = true;
    readGmailConnection(target).then(
      (answer) => isWanted && setConnection(answer),
      () => isWanted && setConnection(null),
    );
    return () => {
      isWanted = false;
    };
  }, [maySync, target, tries]);

  const sync = async () => {
    if (!maySync) return showErrorAlert(MAILBOXES[target].noPermission);
    if (!connection) {
      setTries(tries + 1);
      return showErrorAlert(MAILBOXES[target].stillLoading);
    }
    if (!connection.authorized && isOnHostingOrigin() && !findGoogleOAuth()) {
      prepareGoogle();
      return showErrorAlert(GOOGLE_STILL_LOADING);
    }
    await action.run(
      async () => {
        const outcome = await syncMailbox(target, connection, { start, end });
        setConnection(outcome.connection);
        if (outcome.connection.authorized) showSuccessAlert(outcome.text);
        else showErrorAlert(outcome.text);
      },
      (error) => showErrorAlert(gmailSyncErrorMessage(error)),
    );
  };

  return { connection, isRunning: action.isBusy, sync };
}

export function useMailboxConnections(wishes: SyncWishes): MailboxConnections {
  const { maySync } = wishes;
  const electronic = useMailbox('electronica', wishes);
  const erp = useMailbox('erp', wishes);

  useEffect(() => {
    if (maySync) prepareGoogle();
  }, [maySync]);

  return {
    erp: erp.connection,
    erpRunning: erp.isRunning,
    electronicRunning: electronic.isRunning,
    syncErpMailbox: erp.sync,
    syncElectronicInvoiceMailbox: electronic.sync,
  };
}
