/*
 * Asks for the reason of an incident and confirms it. The kind set in the checkout selects the
 * title and the reasons; choosing one stores it in the checkout, and confirming passes control to
 * `confirmIncident`.
 */
import { Modal } from '@/controls/Modal';
import { incidentKinds } from '@/deliverer/checkout/incidentReasons';
import type { DeliveryCheckout } from '@/deliverer/checkout/useDeliveryCheckout';
import styles from './Checkout.module.css';

/** Shown while the checkout has an `incidentKind`. */
export function IncidentDialog({ checkout }: { checkout: DeliveryCheckout }) {
  const { incidentKind, incidentReason, isSaving, closeIncident } = checkout;
  if (!incidentKind) return null;
  const { title, reasons } = incidentKinds[incidentKind];

  // Confirming needs a reason and is locked while saving, so a second tap can't send it twice. The
  // pressed reason is found by identity, so the checkout must keep the very record from this list,
  // not a copy.
  return (
    <Modal
      open
      title={title}
      maxWidth="450px"
      useSheetMobile
      mobileFullHeight={false}
      onClose={closeIncident}
      footer={
        <>
          <button type="button" className="btn" onClick={closeIncident}>
            Cancelar
          </button>
          <button
            type="button"
            className="btn primary"
            disabled={!incidentReason || isSaving}
            onClick={checkout.confirmIncident}
          >
            Confirmar
          </button>
        </>
      }
    >
      <div className={styles.reasons}>
        {reasons.map((reason) => (
          <button
            key={reason.label}
            type="button"
            aria-pressed={reason === incidentReason}
            onClick={() => checkout.change({ incidentReason: reason })}
          >
            {reason.label}
          </button>
        ))}
      </div>
    </Modal>
  );
}
