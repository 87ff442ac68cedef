/*
 * Describes the reporter's device and session for a support case and copies that description to
 * the clipboard. The hook holds one captured snapshot in state and replaces it when the session
 * facts differ. A caller passes the held snapshot on to the copy function or to the ticket, so
 * both can show the same moment.
 */
import { useState, useSyncExternalStore } from 'react';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { describeDiagnostics } from '@/settings/support/help/supportCase';
import type { SupportReporter } from '@/settings/support/help/supportReporter';
import type { SupportDiagnostics } from '@/settings/support/supportRecords';
import { formatSupportDateTime } from '@/settings/support/supportRules';

export const NOT_AVAILABLE = 'No disponible';

/**
 * Kept outside the hook so that its identity is stable; a new function on each render would make
 * React subscribe again each time.
 */
function followConnection(onChange: () => void): () => void {
  const following = new AbortController();
  for (const event of ['online', 'offline'])
    window.addEventListener(event, onChange, { signal: following.signal });
  // One abort removes both listeners.
  return () => following.abort();
}

/**
 * Only an explicit `false` counts as offline. The result is a plain string, so React can compare
 * two readings by value.
 */
const readConnection = () => (navigator.onLine === false ? 'Sin conexion' : 'En linea');

const capture = (
  session: Pick<SupportDiagnostics, 'online' | 'role' | 'userName'>,
): SupportDiagnostics => ({
  ...session,
  generatedAt: formatSupportDateTime(new Date()),
  origin: location.origin,
  href: location.href,
  viewport: `${window.innerWidth} x ${window.innerHeight}`,
  screenSize: `${screen.width} x ${screen.height}`,
  language: navigator.language || NOT_AVAILABLE,
  userAgent: navigator.userAgent || NOT_AVAILABLE,
});

/** Device and session, captured anew only when role, connection or name change. */
export function useSupportDiagnostics({
  roleLabel: role,
  name: userName,
}: SupportReporter): SupportDiagnostics {
  // The moment belongs to what is captured.
  'use no memo';
  const online = useSyncExternalStore(followConnection, readConnection);
  const [held, setHeld] = useState(() => capture({ online, role, userName }));
  // Setting state while rendering makes React drop this pass and render again at once. It ends
  // there, because the new capture holds the three values compared here. A resized window or a new
  // address alone leaves the old capture in place.
  if (held.online !== online || held.role !== role || held.userName !== userName) {
    setHeld(capture({ online, role, userName }));
  }
  return held;
}

/** Pages without a secure origin have no clipboard of their own. */
function copyThroughTextArea(text: string): void {
  const area = Object.assign(document.createElement('textarea'), { value: text, readOnly: true });
  area.className = 'visually-hidden';
  document.body.append(area);
  // Selecting works only while the area is in the document, hence the append before and the
  // removal after.
  area.select();
  const isCopied = document.execCommand('copy');
  area.remove();
  // Thrown after the area is gone, and turned into the error alert by `copySupportDiagnostics`.
  if (!isCopied) throw new Error('The browser refused to copy.');
}

export async function copySupportDiagnostics(diagnostics: SupportDiagnostics): Promise<void> {
  const text = describeDiagnostics(diagnostics);
  try {
    // A rejected `writeText` goes straight to the error alert; the text area is used only where
    // there is no clipboard object.
    if (navigator.clipboard) await navigator.clipboard.writeText(text);
    else copyThroughTextArea(text);
    showSuccessAlert('Diagnostico copiado', [
      'Ya puedes pegarlo en el caso o compartirlo con soporte.',
    ]);
  } catch {
    showErrorAlert('No se pudo copiar el diagnóstico.');
  }
}
