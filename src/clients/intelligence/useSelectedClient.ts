import { useEffect, useState } from 'react';
import { CLIENT_INTELLIGENCE_KEY } from '@/clients/intelligence/clientHandover';
import type { Cliente } from '@/core/records/cliente';
import { readScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';

/** The host's client, else the one that was shown last or left by another screen, else the first. */
function initialClient(clientes: readonly Cliente[], wanted: string | undefined): string {
  const exists = (code: string | null | undefined): code is string =>
    !!code && clientes.some(({ codigo }) => codigo === code);
  if (exists(wanted)) return wanted;
  const stored = readScopedItem(CLIENT_INTELLIGENCE_KEY);
  return exists(stored) ? stored : (clientes[0]?.codigo ?? '');
}

/** Code of the client on screen, "" for none, and the function that chooses another. */
export function useSelectedClient(
  clientes: readonly Cliente[],
  initialClientId: string | undefined,
): [string, (clientCode: string) => void] {
  const [selected, select] = useState(() => initialClient(clientes, initialClientId));
  const [given, setGiven] = useState({ clientes, initialClientId });

  if (given.clientes !== clientes || given.initialClientId !== initialClientId) {
    setGiven({ clientes, initialClientId });
    if (initialClientId && initialClientId !== given.initialClientId) select(initialClientId);
    else if (!selected) select(initialClient(clientes, initialClientId));
  }

  useEffect(() => {
    if (selected) writeScopedItem(CLIENT_INTELLIGENCE_KEY, selected);
  }, [selected]);

  return [selected, select];
}
