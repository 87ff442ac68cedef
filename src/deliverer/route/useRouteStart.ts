import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { iniciarManifiesto } from '@/dispatch/manifests/manifestServices';

export interface RouteStart {
  /** Reports its own result. */
  startRoute(manifestId: string): void;
  isStarting: boolean;
}

/** The server would start any number of runs: after one start no other begins until a load has shown its result. */
export function useRouteStart(
  home: Pick<DelivererHome, 'userId' | 'canRegister' | 'assignedManifests' | 'loadDelivererPanel'>,
): RouteStart {
  const { userId, canRegister, assignedManifests, loadDelivererPanel } = home;
  /** The list from which a run was started; every load that succeeds brings another one. */
  const [startedFrom, setStartedFrom] = useState<typeof assignedManifests | null>(null);
  const { isBusy, run } = useAction();
  const startRoute = (manifestId: string) => {
    if (!canRegister) return showWarningAlert('No tienes permiso para iniciar rutas de entrega.');
    run(async () => {
      const isStarted = await iniciarManifiesto(manifestId, userId);
      setStartedFrom(assignedManifests);
      if (isStarted) showSuccessAlert('Ruta iniciada');
      else showWarningAlert('Finaliza la ruta actual primero');
      await loadDelivererPanel();
    }, 'Error iniciando la ruta.');
  };
  return { startRoute, isStarting: isBusy || startedFrom === assignedManifests };
}
