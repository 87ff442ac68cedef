import { alertAndLog } from '@/controls/useAction';
import { confirmAction, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Pedido } from '@/core/records/orderRecord';
import { withCreditNotes } from '@/core/rules/creditNotes';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import {
  type ActionableIncidentType,
  getActionableIncidentType,
} from '@/dispatch/delivery-rules/incidentType';
import {
  approveIncident,
  changeIncidentType,
  getOtherIncidentType,
  rescheduleIncident,
} from '@/dispatch/incidents/incidentActions';
import { readCollected } from '@/dispatch/manifests/manifestOutcome';

const APPROVED_THING: Readonly<Record<ActionableIncidentType, string>> = {
  REENVIO: 'reenvío',
  PARCIAL: 'entrega parcial',
  ANULADO: 'anulación',
};

/** Approving an annulment voids the order. */
const isToBeVoided = (order: Pedido) => getActionableIncidentType(order) === 'ANULADO';

/** Waits for all of them, also when some fail: only then is it known what is left to do. */
async function actOnAll(orders: readonly Pedido[], act: (order: Pedido) => Promise<void>) {
  const outcomes = await Promise.allSettled(orders.map(act));
  const failed = outcomes.find((outcome) => outcome.status === 'rejected');
  if (failed) throw failed.reason;
}

/** What can be done with incidents, each after a confirmation and with a word about how it went. */
export function useIncidentHandling() {
  const tower = useControlTower();
  const { selectedOrderIds, pendingIncidents, runWrite } = tower;

  /** `act` answers the success notice. */
  const ask = (question: string, act: () => Promise<string>, failure = 'Error') =>
    confirmAction(question, async () => {
      const outcome = act().then(
        (notice) => showSuccessAlert(notice),
        alertAndLog(failure, '[Entregas] No se pudo gestionar la novedad:'),
      );
      // Begun outside `runWrite`, which would drop it: the cards stay usable while another write runs.
      await runWrite(() => outcome);
    });

  const selectedCount = selectedOrderIds.length;
  // An order that left the list was settled elsewhere, or travels again already.
  const listedSelection = pendingIncidents.filter(({ id }) => selectedOrderIds.includes(id));
  return {
    approve(order: Pedido) {
      const thing = APPROVED_THING[getActionableIncidentType(order)];
      const question = `¿Confirmar ${thing} y marcar como gestionado?`;
      ask(withCreditNotes(question, [order].filter(isToBeVoided)), async () => {
        await approveIncident(order);
        return 'Gestionado';
      });
    },
    changeType(order: Pedido) {
      const type = getOtherIncidentType(order);
      ask(
        withCreditNotes(`¿Cambiar novedad a ${type}?`, type === 'ANULADO' ? [order] : []),
        async () => `Cambiado a ${await changeIncidentType(order)}`,
        'Error cambiando novedad',
      );
    },
    rescheduleSelection() {
      const paid = listedSelection.find(
        ({ registroEntrega }) => readCollected(registroEntrega).all,
      );
      if (paid) {
        const name = paid.facturaNum || paid.id;
        showWarningAlert(
          `El pedido ${name} ya se entregó y se cobró: no puede volver a salir. Quítalo de la selección.`,
        );
        return;
      }
      ask(`¿Reprogramar ${selectedCount} pedidos?`, async () => {
        await actOnAll(listedSelection, rescheduleIncident);
        tower.clearSelection();
        tower.openView('NUEVO_DESPACHO');
        return `${selectedCount} reprogramados`;
      });
    },
    approveSelection() {
      const question = `¿Gestionar ${selectedCount} novedades?`;
      ask(withCreditNotes(question, listedSelection.filter(isToBeVoided)), async () => {
        await actOnAll(listedSelection, approveIncident);
        tower.clearSelection();
        return `${selectedCount} gestionadas`;
      });
    },
  };
}

export type IncidentHandling = ReturnType<typeof useIncidentHandling>;
