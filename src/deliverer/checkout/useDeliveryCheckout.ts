/*
 * Holds everything entered at one stop and carries it through to a saved record. Opening fills the
 * lines as fully delivered, `change` merges edits into the one entries object, and either a
 * delivery or an incident is then checked, confirmed and submitted. Submitting saves the record,
 * tells the home of the result and clears the entries. Without a stop in the entries the view
 * returns to the manifest, so the stop decides whether a checkout can be on screen.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import {
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { LineaEntrega, RegistroEntrega } from '@/core/records/registroEntrega';
import { deliveryObstacle, NO_PAYMENT, type Payment } from '@/deliverer/checkout/checkoutPayment';
import { buildDeliveryLines, totalToCollect } from '@/deliverer/checkout/deliveryLines';
import { buildDeliveryRecord, buildIncidentRecord } from '@/deliverer/checkout/deliveryRecord';
import {
  type IncidentKind,
  type IncidentReason,
  incidentKinds,
} from '@/deliverer/checkout/incidentReasons';
import { resultOf } from '@/deliverer/home/activeRoute';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import { registrarEntrega } from '@/dispatch/manifests/manifestServices';

/** What the deliverer enters at one stop. */
export interface CheckoutEntries {
  /** As it was when the checkout opened. */
  stop: ParadaEntrega | null;
  lines: readonly LineaEntrega[];
  payment: Payment;
  observaciones: string;
  /** 0 before it is given, then 1 to 5. */
  rating: number;
  /**
   * The kind and the reason are both needed before an incident can be confirmed; null means not
   * chosen.
   */
  incidentKind: IncidentKind | null;
  incidentReason: IncidentReason | null;
}

export interface DeliveryCheckout extends CheckoutEntries {
  /** Whole pesos to collect. */
  total: number;
  isSaving: boolean;
  /** Begins anew, also for the same stop. */
  openCheckout(stop: ParadaEntrega): void;
  change(entries: Partial<CheckoutEntries>): void;
  closeIncident(): void;
  /** Both ask for confirmation, then record the stop. A record that fails isn't queued: the entries stay. */
  finishDelivery(): void;
  confirmIncident(): void;
}

const NO_ENTRIES: CheckoutEntries = {
  stop: null,
  lines: [],
  payment: NO_PAYMENT,
  observaciones: '',
  rating: 0,
  incidentKind: null,
  incidentReason: null,
};

const NOT_ALLOWED = 'No tienes permiso para registrar entregas.';

export function useDeliveryCheckout(home: DelivererHome): DeliveryCheckout {
  const { canRegister, userId, delivererName, setView, recordResult } = home;
  const [entries, setEntries] = useState(NO_ENTRIES);
  // Shared by deliveries and incidents, so `isSaving` covers both.
  const saving = useAction();
  const { stop, lines, payment, observaciones, rating, incidentKind, incidentReason } = entries;
  // Derived from the lines on each render instead of being stored, so it can't lag behind an
  // edited quantity.
  const total = totalToCollect(lines);
  // Merges into the latest entries, so two changes made before the next render don't undo each
  // other.
  const change = (changed: Partial<CheckoutEntries>) =>
    setEntries((before) => ({ ...before, ...changed }));

  // The stop was recorded.
  if (!stop && home.view !== 'MANIFIESTO_VIEW') setView('MANIFIESTO_VIEW');

  // The order matters: when saving rejects, none of the later steps run, so no success is shown
  // and the home isn't told of a result.
  const submit = async (sent: ParadaEntrega, record: RegistroEntrega, notice: string) => {
    await registrarEntrega(record);
    showSuccessAlert(notice);
    recordResult(sent, resultOf(record));
    // With a slow signal the deliverer may be at the next door by now.
    setEntries((open) => (open.stop?.id === sent.id ? NO_ENTRIES : open));
  };

  const finishDelivery = () => {
    if (saving.isRunning() || !stop) return;
    // Without permission the entries aren't examined at all; otherwise the first obstacle found is
    // the one shown.
    const obstacle = canRegister ? deliveryObstacle(lines, payment, rating) : NOT_ALLOWED;
    if (obstacle) return showWarningAlert(obstacle);
    // A method that is switched off is null in the entries but 0 in the record.
    const money = { cash: payment.cash ?? 0, transfer: payment.transfer ?? 0, bank: payment.bank };
    // Gathered before the dialog opens, so what gets recorded is what stood there when the
    // question was asked. Only the time is taken later, once the deliverer has confirmed.
    const report = { stop, lines, userId, delivererName, rating, observaciones, ...money };
    // The total shown equals cash plus transfer, since deliveryObstacle lets no other sum through.
    confirmAction(`COBRAR ${formatDeviceAmount(total)}`, async () => {
      await saving.run(
        () =>
          submit(stop, buildDeliveryRecord({ ...report, now: new Date() }), 'Entrega registrada.'),
        (error) => showErrorAlert('ERROR_GUARDANDO_ENTREGA', [getErrorText(error)]),
      );
    });
  };

  const confirmIncident = () => {
    if (!canRegister)
      return showWarningAlert('No tienes permiso para registrar novedades de entrega.');
    if (saving.isRunning() || !stop || !incidentKind || !incidentReason)
      return showWarningAlert('Seleccione razón.');
    const report = {
      stop,
      lines,
      userId,
      delivererName,
      kind: incidentKind,
      reason: incidentReason,
    };
    confirmAction(incidentKinds[incidentKind].confirmText, async () => {
      await saving.run(
        () =>
          submit(stop, buildIncidentRecord({ ...report, now: new Date() }), 'Novedad registrada.'),
        'Error novedad.',
      );
    });
  };

  const openCheckout = (opened: ParadaEntrega) => {
    if (!canRegister) return showWarningAlert(NOT_ALLOWED);
    // The stop is set together with the change of view; a checkout view without a stop would be
    // turned back to the manifest on render.
    setEntries({ ...NO_ENTRIES, stop: opened, lines: buildDeliveryLines(opened) });
    setView('CHECKOUT_ITEMS');
  };

  return {
    ...entries,
    total,
    isSaving: saving.isBusy,
    openCheckout,
    change,
    // Drops only the incident; lines, payment, rating and remarks stay as entered.
    closeIncident: () => change({ incidentKind: null, incidentReason: null }),
    finishDelivery,
    confirmIncident,
  };
}
