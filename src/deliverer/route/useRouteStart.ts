import { useAction } from '@/controls/useAction';
import { requireConnection } from '@/core/cloud/requireConnection';
import { showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { iniciarManifiesto } from '@/dispatch/manifests/manifestServices';

export interface RouteStart {
  /** Reports its own result. */
  startRoute(manifestId: string): void;
  isStarting: boolean;
}

/** The server would start any number of runs: while one start is under way, no other begins. */
export function useRouteStart({ canRegister, loadDelivererPanel }: DelivererHome): RouteStart {
  const { isBusy, run } = useAction();
  const startRoute = (manifestId: string) => {
    if (!canRegister) return showWarningAlert('No tienes permiso para iniciar rutas de entrega.');
    run(async () => {
      requireConnection();
      await iniciarManifiesto(manifestId);
      showSuccessAlert('Ruta iniciada');
      await loadDelivererPanel();
    }, 'Error iniciando la ruta.');
  };
  return { startRoute, isStarting: isBusy };
}
