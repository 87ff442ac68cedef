/*
 * Finds the clients whose route no longer exists, writes the released route name to them and
 * reloads the page. `run` closes the dialog, checks the permission and hands `clean` to
 * `useAction`, whose error callback turns any rejection into a message. `busy` joins the action's
 * own flag with the wait before the reload.
 */
import { collection, getDocsFromServer } from 'firebase/firestore';
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { db } from '@/core/cloud/cloudClient';
import { OPTIMIZED_ROUTES_COLLECTION } from '@/core/documents/collections';
import { MAX_ATOMIC_WRITES } from '@/core/documents/writeAtomically';
import { getErrorText } from '@/core/messages/errorText';
import { findOrphanClients, RELEASED_ROUTE } from '@/routes/creator/cleanup/orphanClients';
import type { CreatorMessage } from '@/routes/creator/data/creatorRecords';
import { writeClientUpdates } from '@/routes/services/clientWrites';

export interface OrphanCleanup {
  busy: boolean;
  dialogOpen: boolean;
  openDialog(): void;
  closeDialog(): void;
  /** Frees the orphans and reloads the page when there were any, even if the screen was left meanwhile. */
  run(): void;
}

/** Milliseconds to read the result in. */
const RELOAD_AFTER = 2000;

/** Gives how many were freed. Only the server is asked: by a device's copy without routes everybody is an orphan. */
async function releaseOrphans(): Promise<number> {
  // Both reads must succeed before anything is written; if either rejects, no client is touched.
  const routes = await getDocsFromServer(collection(db, OPTIMIZED_ROUTES_COLLECTION));
  const clients = await getDocsFromServer(collection(db, 'clientes'));
  // With the one route "Norte", clients on "Norte", "Sur" and "SIN RUTA" give two orphans: the
  // last differs in case from the released name, so it is rewritten as well. A client with an
  // empty `ruta` is passed over.
  const orphans = findOrphanClients(
    routes.docs.map((route) => route.get('nombre_ruta')),
    clients.docs.map((client) => ({
      id: client.id,
      ruta: client.get('ruta'),
      tipo_contacto: client.get('tipo_contacto'),
    })),
  );
  await writeClientUpdates(
    orphans.map((id) => ({ id, data: { ruta: RELEASED_ROUTE } })),
    { batchSize: MAX_ATOMIC_WRITES },
  );
  return orphans.length;
}

export function useOrphanCleanup(input: {
  canEditClients: boolean;
  setMessage(message: CreatorMessage): void;
}): OrphanCleanup {
  const { canEditClients, setMessage } = input;
  const [dialogOpen, setDialogOpen] = useState(false);
  const [isReloading, setIsReloading] = useState(false);
  const cleaning = useAction();

  const clean = async () => {
    setMessage({ tipo: 'info', texto: 'Limpiando clientes huérfanos...' });
    const released = await releaseOrphans();
    // Without orphans nothing has changed, so the page isn't reloaded.
    if (released === 0) {
      setMessage({ tipo: 'success', texto: 'No hay clientes huérfanos. Sistema sincronizado.' });
      return;
    }
    const texto = `Limpieza completada: ${released} clientes liberados. Recargando...`;
    setMessage({ tipo: 'success', texto });
    // The action ends as soon as `clean` returns, so this flag keeps `busy` true until the reload.
    // Nothing resets it, since the reload discards the state.
    setIsReloading(true);
    setTimeout(() => location.reload(), RELOAD_AFTER);
  };

  return {
    busy: cleaning.isBusy || isReloading,
    dialogOpen,
    openDialog: () => setDialogOpen(true),
    closeDialog: () => setDialogOpen(false),
    run() {
      // The dialog closes even for a user who may not edit clients; only the clean-up is withheld.
      setDialogOpen(false);
      if (!canEditClients) return;
      void cleaning.run(clean, (error) =>
        setMessage({ tipo: 'error', texto: `Error en limpieza: ${getErrorText(error)}` }),
      );
    },
  };
}
