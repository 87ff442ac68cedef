import { addGoogleIdentityScript, findGoogleOAuth } from '@/accounting/mailbox/googleIdentity';
import { mailboxSettings } from '@/accounting/mailbox/mailboxSettings';

/** Milliseconds. */
const DEADLINE = 10_000;
const LOOK_EVERY = 50;

let pending: Promise<void> | null = null;

function awaitScript(): Promise<void> {
  return new Promise((resolve, reject) => {
    const deadline = Date.now() + DEADLINE;
    const look = () => {
      if (findGoogleOAuth()) resolve();
      else if (Date.now() <= deadline) setTimeout(look, LOOK_EVERY);
      else reject(new Error('Google Identity Services no quedó disponible.'));
    };
    const known = [...document.scripts].find(
      ({ src }) => src === mailboxSettings.googleIdentityScriptUrl,
    );
    const script = known ?? addGoogleIdentityScript();
    const giveUp = () => {
      // A browser never asks again for an element that failed; the next try needs one of its own.
      script.remove();
      reject(new Error('No se pudo cargar Google Identity Services.'));
    };
    script.addEventListener('error', giveUp, { once: true });
    if (known) look();
    else script.addEventListener('load', look, { once: true });
  });
}

/** One load for all who ask; after a failure the next call tries again. */
export async function loadGoogleIdentityServices(): Promise<void> {
  if (findGoogleOAuth()) return;
  pending ??= awaitScript().finally(() => {
    pending = null;
  });
  await pending;
}
