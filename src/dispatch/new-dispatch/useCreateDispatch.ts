import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { usePermissions } from '@/core/permissions/usePermissions';
import { withTimeLimit } from '@/core/time/withTimeLimit';
import {
  type ControlTowerValue,
  useControlTower,
} from '@/dispatch/control-tower/controlTowerContext';
import { previewDispatchPay } from '@/dispatch/control-tower/dispatchableOrders';
import { crearManifiesto } from '@/dispatch/manifests/manifestDispatch';
import { buildDispatchTariff } from '@/dispatch/new-dispatch/dispatchTariff';
import { snapshotOrderCosts } from '@/dispatch/new-dispatch/orderCosts';
import type { RouteTravelEstimateState } from '@/dispatch/new-dispatch/useRouteTravelEstimate';

/** Milliseconds that the screen waits for the manifest. */
const DISPATCH_TIME = 20_000;

async function dispatchSelection(
  tower: ControlTowerValue,
  whenRouteSettled: RouteTravelEstimateState['whenSettled'],
): Promise<void> {
  const { view, users, currentUser, delivererId, selectedOrders } = tower;
  // The manifest freezes the pay: it mustn't follow from rates that were never read or from another selection's route.
  const payRead = tower.ensurePayRead();
  const route = await whenRouteSettled(payRead.then(({ travelPay }) => travelPay));
  const pay = await payRead;
  const payPreview = previewDispatchPay({ ...tower, ...pay });
  const costs = snapshotOrderCosts(selectedOrders, tower.catalogo);
  const creator = users.find(({ id }) => id === currentUser?.id);
  const creation = crearManifiesto({
    entregador: {
      id: delivererId,
      nombre: users.find(({ id }) => id === delivererId)?.username || 'Entregador',
    },
    pedidos: [...selectedOrders],
    ...buildDispatchTariff({ ...pay, view, payPreview, route }),
    costoMercancia: costs.costoMercancia,
    costos: costs.snapshots,
    creador: creator
      ? { id: creator.id, nombre: creator.username }
      : { id: 'sistema', nombre: 'Sistema' },
  });
  await withTimeLimit(
    creation,
    DISPATCH_TIME,
    'Timeout creando manifiesto (crearManifiesto). Revisa tu conexión y verifica en Historial antes de reintentar.',
  );
}

/** `handleCrearDespacho` creates the manifest of the selected orders, or tells the user why not. */
export function useCreateDispatch(whenRouteSettled: RouteTravelEstimateState['whenSettled']) {
  const tower = useControlTower();
  const { has } = usePermissions();

  const handleCrearDespacho = async () => {
    if (!has('entregas:crear_manifiesto')) return;
    if (!tower.selectedOrderIds.length) {
      showWarningAlert('Seleccione pedidos');
      return;
    }
    if (!tower.delivererId) {
      showWarningAlert('Seleccione Conductor');
      return;
    }
    await tower.runWrite(
      async () => {
        await dispatchSelection(tower, whenRouteSettled);
        showSuccessAlert('Despacho creado');
        tower.clearSelection();
        tower.setDelivererId('');
        tower.setApplyBonus(false);
        tower.setDateFilter('');
        tower.setHistoryPage(1);
        tower.openView('HISTORIAL');
      },
      (error) => {
        console.error('[Manifiesto] Error al despachar:', error);
        showErrorAlert(`Error al despachar: ${getErrorText(error)}`);
      },
    );
  };
  return { handleCrearDespacho };
}
