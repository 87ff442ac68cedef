/*
 * Draws the step of a delivery in which lines, payment and remarks are entered. Its values come
 * from `checkout`, and each control sends back only the part it changes through `change`. Moving
 * on to the rating or closing goes through `home.setView`, since the view decides which screen
 * shows. The two problem buttons set an `incidentKind`, which makes the dialog at the end appear.
 */
import { CircleX, TriangleAlert, X } from 'lucide-react';
import { CheckoutLines } from '@/deliverer/checkout/CheckoutLines';
import { paymentObstacle } from '@/deliverer/checkout/checkoutPayment';
import { IncidentDialog } from '@/deliverer/checkout/IncidentDialog';
import { PaymentFields } from '@/deliverer/checkout/PaymentFields';
import type { DeliveryCheckout } from '@/deliverer/checkout/useDeliveryCheckout';
import shared from '@/deliverer/home/DelivererHome.module.css';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { stopNames } from '@/deliverer/home/deliveryStop';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import styles from './Checkout.module.css';

/**
 * Taken by the rating step too. Both steps get the same two records from the screen above them, so
 * what is entered here is still there after going to the rating and back.
 */
export interface CheckoutStepProps {
  home: DelivererHome;
  checkout: DeliveryCheckout;
}

/** The lines, the money and the ways to report an incident. */
export function CheckoutView({ home, checkout }: CheckoutStepProps) {
  const { stop, total, payment, change } = checkout;
  // Without a stop there is nobody to deliver to, so nothing is drawn, not even the incident
  // dialog. The code below can read the stop's items without checking again.
  if (!stop) return null;
  const { name, contact } = stopNames(stop, home.clientIndex);

  // The button to continue is locked only when there is money to collect and `paymentObstacle`
  // reports something. With a total of 0, or below 0 when returns outweigh the goods, it is open
  // without any payment. The ordered items go to the table along with the lines because exchanges
  // are recognised from the order.
  return (
    <>
      <header className={`${shared.spread} ${styles.header}`}>
        <div>
          <small>Entregando a</small>
          <h1>{name}</h1>
          {contact && <small>{contact}</small>}
        </div>
        <button
          type="button"
          className={`btn ${shared.lime}`}
          aria-label="Cerrar entrega"
          onClick={() => home.setView('MANIFIESTO_VIEW')}
        >
          <X aria-hidden="true" />
        </button>
      </header>
      <CheckoutLines
        lines={checkout.lines}
        ordered={stop.items}
        onChange={(lines) => change({ lines })}
      />
      <p className={`${shared.spread} ${styles.total}`}>
        Total a Cobrar <strong className={shared.figure}>{formatDeviceAmount(total)}</strong>
      </p>
      <div className={`card ${shared.panel}`}>
        <PaymentFields
          payment={payment}
          total={total}
          onChange={(changed) => change({ payment: changed })}
        />
        <label className="field">
          <span>Observaciones</span>
          <textarea
            rows={2}
            placeholder="Comentario opcional..."
            value={checkout.observaciones}
            onChange={({ target }) => change({ observaciones: target.value })}
          />
        </label>
      </div>
      <div className={`action-bar ${styles.bar}`}>
        <button
          type="button"
          className={`btn whole ${shared.dark}`}
          disabled={total > 0 && paymentObstacle(payment, total) !== null}
          onClick={() => home.setView('ENCUESTA_NPS')}
        >
          CONTINUAR
        </button>
      </div>
      <section className={`${shared.panel} ${styles.problems}`}>
        <p className={shared.caption}>¿Problemas con la entrega?</p>
        <div className={styles.pair}>
          <button
            type="button"
            className="btn small primary"
            onClick={() => change({ incidentKind: 'REENVIO' })}
          >
            <TriangleAlert aria-hidden="true" /> Reenvío
          </button>
          <button
            type="button"
            className="btn small btn-danger"
            onClick={() => change({ incidentKind: 'ANULAR' })}
          >
            <CircleX aria-hidden="true" /> Anular
          </button>
        </div>
      </section>
      <IncidentDialog checkout={checkout} />
    </>
  );
}
