/*
 * Closes the delivery day by finishing the active manifest with the day's figures. Permission, an
 * active manifest and an empty pending list are checked first, then the deliverer confirms, and
 * only a successful finish drops the manifest from the home.
 */
import { useAction } from '@/controls/useAction';
import { requireConnection } from '@/core/cloud/requireConnection';
import {
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { DeliveryDayStats } from '@/deliverer/day/deliveryDayStats';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { finalizarManifiesto } from '@/dispatch/manifests/manifestClose';

export interface DayClose {
  /** Asks for confirmation, then finishes the manifest; reports its own result. */
  closeDeliveryDay(): void;
  isClosing: boolean;
}

/**
 * Anything thrown that isn't an Error, or has no message, gets the general text.
 */
const tellFailure = (error: unknown) =>
  showErrorAlert(error instanceof Error && error.message ? getErrorText(error) : 'Error cerrando.');

export function useDayClose(home: DelivererHome, stats: DeliveryDayStats): DayClose {
  const { isBusy, run } = useAction();
  const closeDeliveryDay = () => {
    const manifest = home.activeManifest;
    if (!home.canRegister)
      return showWarningAlert('No tienes permiso para cerrar jornadas de entrega.');
    if (!manifest) return;
    if (home.pending.length > 0) return showWarningAlert('Gestione todos los pedidos.');
    confirmAction('FINALIZAR JORNADA', async () => {
      await run(async () => {
        // Stands inside `run`, so an error it throws is told by tellFailure like one from the
        // finish itself.
        requireConnection();
        await finalizarManifiesto(manifest.id, {
          porcentajeEfectividad: stats.porcentajeEfectividad,
          recaudoTotal: stats.dineroRecaudado,
          recaudoEfectivoTotal: stats.recaudoEfectivo,
          recaudoTransferenciaTotal: stats.recaudoTransferencia,
        });
        showSuccessAlert('JORNADA FINALIZADA');
        // Comes after the awaited finish: a failed close keeps the manifest, and the deliverer can
        // try again.
        home.dropActiveManifest();
      }, tellFailure);
    });
  };
  return { closeDeliveryDay, isClosing: isBusy };
}
