/*
 * Takes the picked clients from ordering to a saved draft or publication. `process` places them,
 * has them ordered and holds the result; both ways of saving then go through `save`, which joins
 * that held route with the parameters of the moment. A successful outcome blocks further
 * processing and saving and starts the timer that leaves the screen, while a failed one leaves the
 * route open for another try.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { newRequestId } from '@/core/documents/requestIds';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import { findRoutePosition } from '@/routes/creator/data/clientGpsStatus';
import { type CreatorMessage, clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { selectedClients } from '@/routes/creator/data/creatorTotals';
import type { RouteCreator, RouteCreatorProps } from '@/routes/creator/data/useRouteCreator';
import {
  buildRouteDraftRecord,
  buildRoutePublication,
  type RouteSaveInput,
} from '@/routes/creator/generation/routePublication';
import { ROUTE_BASE_POINT } from '@/routes/services/basePoint';
import { optimizeRoute, type RouteDraft } from '@/routes/services/routeOrdering';
import {
  guardarRutaGenerada,
  newRouteId,
  publicarRutaGenerada,
} from '@/routes/services/routePersistence';

export interface RouteGeneration {
  /** The ordered route, until its panel closes. */
  processed: RouteDraft<Cliente> | null;
  process(): void;
  close(): void;
  saving: boolean;
  /** The route stands, and the screen is about to close. */
  isSaved: boolean;
  outcome: CreatorMessage | null;
  saveDraft(): void;
  publish(): void;
}

/** The ids go with every press, so that one after a lost answer stores no second route. */
interface HeldRoute {
  processed: RouteDraft<Cliente>;
  draftId: string;
  publicationId: string;
}

/** Milliseconds to read the success in. */
const LEAVE_AFTER = 2000;

const NOBODY_LEFT: CreatorMessage = {
  tipo: 'error',
  texto: 'La ruta no contiene clientes activos. No se creó la asignación ni sus gastos.',
};

const failure = (words: string, error: unknown): CreatorMessage => ({
  tipo: 'error',
  texto: `${words}: ${getErrorText(error)}`,
});

/** Leaves the screen through `onBack` two seconds after a successful save. */
export function useRouteGeneration(
  creator: RouteCreator,
  { clientes, currentUser, onBack }: RouteCreatorProps,
): RouteGeneration {
  const { pool, selection, gpsCorrections, parameters, permissions, setMessage } = creator;
  const [held, setHeld] = useState<HeldRoute | null>(null);
  const [outcome, setOutcome] = useState<CreatorMessage | null>(null);
  const saving = useAction();
  // Derived from the outcome, so replacing a success by anything else would also cancel the
  // departure.
  const isSaved = outcome?.tipo === 'success';

  // Calls the latest `onBack` without being a dependency; otherwise a new function from the parent
  // would restart the two seconds.
  const leave = useEffectEvent(() => onBack());
  useEffect(() => {
    if (!isSaved) return;
    const timer = setTimeout(() => leave(), LEAVE_AFTER);
    // Stops the timer if the screen is left earlier, so that `onBack` isn't called afterwards.
    return () => clearTimeout(timer);
  }, [isSaved]);

  const process = () => {
    if (!permissions.canBuild || selection.size === 0 || isSaved) return;
    setMessage({ tipo: 'info', texto: 'Procesando ruta...' });
    // The point is spread after the client, so it replaces the client's own `lat` and `lng`, which
    // may be text such as '4.4'. A client without a position gets the base point, so the ordering
    // has coordinates for each.
    const positioned = selectedClients(pool, selection).map((client) => ({
      ...client,
      ...(findRoutePosition(client, gpsCorrections.get(clientKeyOf(client)))?.point ??
        ROUTE_BASE_POINT),
    }));
    const { lat, lng } = ROUTE_BASE_POINT;
    optimizeRoute<Cliente>(positioned, lat, lng, parameters.routeName).then(
      (processed) => {
        // Each ordering gets new ids, and the draft's differs from the publication's, so
        // publishing after a draft with a lost answer doesn't write under the draft's id.
        setHeld({ processed, draftId: newRouteId(), publicationId: newRouteId() });
        window.scrollTo(0, 0);
      },
      (error) => setMessage(failure('Error al ordenar', error)),
    );
  };

  // The panel reads `outcome`, while the creator's own message serves the screen around it.
  const report = (message: CreatorMessage) => {
    setOutcome(message);
    setMessage(message);
  };

  const save = (
    failureWords: string,
    write: (input: RouteSaveInput, route: HeldRoute) => Promise<CreatorMessage>,
  ) => {
    if (!permissions.canBuild || !held || isSaved) return;
    // Read at the press: changes to clients, seller or date since the ordering are included, while
    // the stops and the name stay those of the held route.
    const input: RouteSaveInput = {
      processed: held.processed,
      clients: clientes,
      zones: creator.zones,
      zoneChoice: creator.filters.zoneChoice,
      seller: parameters.seller,
      date: parameters.date,
      cycle: parameters.cycle,
      author: currentUser?.displayName || currentUser?.username || currentUser?.email || 'Sistema',
      now: new Date(),
    };
    // Building the record happens inside the async function too, so an error thrown there is
    // reported like a failed write.
    void saving.run(
      async () => report(await write(input, held)),
      (error) => report(failure(failureWords, error)),
    );
  };

  return {
    processed: held?.processed ?? null,
    process,
    close() {
      setHeld(null);
      // After a success the outcome has to stay, as clearing it would end `isSaved` and with it
      // the timer.
      if (!isSaved) setOutcome(null);
    },
    saving: saving.isBusy,
    isSaved,
    outcome,
    saveDraft: () =>
      save('Error al guardar borrador', async (input, { processed, draftId }) => {
        await guardarRutaGenerada(buildRouteDraftRecord(input), draftId);
        return { tipo: 'success', texto: `Borrador de ruta guardado: ${processed.nombre_ruta}` };
      }),
    publish: () =>
      save('Error al guardar', async (input, { processed, publicationId }) => {
        const publication = buildRoutePublication({
          ...input,
          figures: creator.figures,
          rules: creator.rules.rules,
          uuid: newRequestId(),
        });
        // Returned, not thrown: its type 'error' keeps `isSaved` false, and nothing has been
        // written.
        if (!publication) return NOBODY_LEFT;
        await publicarRutaGenerada({ ...publication, routeId: publicationId });
        return { tipo: 'success', texto: `Ruta guardada: ${processed.nombre_ruta}` };
      }),
  };
}
