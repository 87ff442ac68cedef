import { use, useState } from 'react';
import { AwaitedListsContext, requireLists } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import type { RouteList } from '@/routes/manager/list/useRouteList';
import {
  addClientsToRoute,
  type ChangeContext,
  deleteRoute,
  entryKey,
  removeClientFromRoute,
  saveRouteData,
  withClients,
  withLiveClients,
  withoutClient,
} from '@/routes/manager/operations/routeChanges';
import { keepRoute } from '@/routes/manager/routeManagerMemory';
import type {
  EnrichedRouteClient,
  RouteForm,
  RouteManagerMessage,
} from '@/routes/manager/routeManagerRecords';
import type { OpenRoute } from '@/routes/manager/useOpenRoute';
import type { RutaOptimizada } from '@/routes/services/routeRecords';

export interface RouteOperationsInputs {
  list: RouteList;
  open: OpenRoute;
  context: ChangeContext;
  setMessage(message: RouteManagerMessage | null): void;
}

/** One at a time; each tells its own result. */
export interface RouteOperations {
  /** What runs; '' when nothing does. */
  busyText: string;
  save(route: RutaOptimizada, edits: Partial<RouteForm>): void;
  removeClient(route: RutaOptimizada, client: EnrichedRouteClient): void;
  /** Resolves with whether they were added. */
  addClients(route: RutaOptimizada, clients: readonly Cliente[]): Promise<boolean>;
  remove(route: RutaOptimizada): void;
}

interface Operation {
  route: RutaOptimizada;
  busyText: string;
  /** Shown until the server has answered. */
  expected?: RutaOptimizada;
  /** Gives the message of its success. */
  work(): Promise<string>;
  failure: string;
}

export function useRouteOperations({
  list,
  open,
  context,
  setMessage,
}: RouteOperationsInputs): RouteOperations {
  const awaited = use(AwaitedListsContext);
  const action = useAction();
  const [busyText, setBusyText] = useState('');

  const run = (operation: Operation) =>
    action.run(
      async () => {
        // What a client is on by now decides whether the route may still change it.
        requireLists(awaited, 'clients');
        setBusyText(operation.busyText);
        if (operation.expected) open.show(operation.expected);
        setMessage({ tipo: 'success', texto: await operation.work() });
      },
      (error) => {
        open.show(operation.route);
        setMessage({ tipo: 'error', texto: operation.failure + getErrorText(error) });
      },
    );
  const adopt = (route: RutaOptimizada) => {
    keepRoute(route, Date.now());
    open.show(route);
    list.updateRouteInList(route);
  };

  return {
    busyText: action.isBusy ? busyText : '',
    save: (route, edits) =>
      void run({
        route,
        busyText: 'Guardando cambios de la ruta...',
        async work() {
          adopt(await saveRouteData(route.id, edits, context));
          open.closeRoute(route.id);
          return 'Ruta y clientes actualizados exitosamente';
        },
        failure: 'Error al actualizar: ',
      }),
    removeClient(route, client) {
      const key = entryKey(client);
      if (!key) {
        setMessage({
          tipo: 'error',
          texto: 'No se pudo identificar el cliente para quitarlo de la ruta.',
        });
        return;
      }
      void run({
        route,
        busyText: 'Quitando cliente de la ruta...',
        expected: withoutClient(withLiveClients(route, context.clientIndex), key),
        async work() {
          adopt(await removeClientFromRoute(route.id, key, context));
          return `${client.nombre || client.nombre_negocio || 'Cliente'} fue quitado de la ruta.`;
        },
        failure: 'Error al quitar el cliente: ',
      });
    },
    addClients: (route, clients) =>
      run({
        route,
        busyText: `Agregando ${clients.length} clientes a la ruta...`,
        expected: withClients(withLiveClients(route, context.clientIndex), clients),
        async work() {
          adopt(await addClientsToRoute(route.id, clients, context));
          return `${clients.length} clientes agregados a la ruta exitosamente.`;
        },
        failure: 'Error al agregar clientes: ',
      }),
    remove: (route) =>
      void run({
        route,
        busyText: 'Eliminando ruta y liberando clientes...',
        async work() {
          await deleteRoute(route.id, context);
          list.removeRouteFromList(route.id);
          open.closeRoute(route.id);
          return 'Ruta eliminada y clientes liberados exitosamente';
        },
        failure: 'Error al eliminar: ',
      }),
  };
}
