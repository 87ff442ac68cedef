/*
 * Takes a rating of one to five stars and finishes the delivery. The rating is kept in the
 * checkout, so going back to the lines doesn't lose it; finishing hands over to `finishDelivery`.
 */
import { ArrowLeft, Star } from 'lucide-react';
import type { CheckoutStepProps } from '@/deliverer/checkout/CheckoutView';
import shared from '@/deliverer/home/DelivererHome.module.css';
import styles from './Checkout.module.css';

/**
 * Each star is pressed up to the rating: with 4, the stars 1 to 4 are and 5 isn't.
 */
const STARS = [1, 2, 3, 4, 5];

/** The last step of a delivery. */
export function ServiceRatingView({ home, checkout }: CheckoutStepProps) {
  // A rating of 0 means that none is chosen and keeps the last button locked. `isSaving` locks it
  // as well, so a second tap can't finish the same delivery again.
  const { rating, isSaving } = checkout;
  return (
    <section className={styles.rating}>
      <h1 className="admin-header-title">Califique el Servicio</h1>
      <p className="muted">¿Cómo fue su experiencia con el cliente?</p>
      <div className={styles.stars}>
        {STARS.map((value) => (
          <button
            key={value}
            type="button"
            aria-label={`${value} de 5`}
            aria-pressed={value <= rating}
            onClick={() => checkout.change({ rating: value })}
          >
            <Star size={44} aria-hidden="true" />
          </button>
        ))}
      </div>
      <div className={shared.spread}>
        <button
          type="button"
          className="btn primary"
          aria-label="Volver a modificar entrega"
          title="Volver"
          onClick={() => home.setView('CHECKOUT_ITEMS')}
        >
          <ArrowLeft aria-hidden="true" />
        </button>
        <button
          type="button"
          className={`btn whole ${shared.lime}`}
          disabled={isSaving || rating === 0}
          onClick={checkout.finishDelivery}
        >
          {isSaving ? 'Finalizando...' : 'FINALIZAR ENTREGA'}
        </button>
      </div>
    </section>
  );
}
