/*
 * Lists the offers that can be added to an order, one row each with a sign, name, figure, messages
 * and two buttons. The offers, their availability and what a press does all come from the parent;
 * rows only report presses through `onApply` and `onViewImage`. While there are no offers, the
 * awaited state of the 'offers' list decides between loading rows and a text saying that none are
 * active.
 */
import { Ban, CircleCheck, Eye } from 'lucide-react';
import type { SyntheticEvent } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { LoadingRows } from '@/controls/LoadingRows';
import { formatCOP } from '@/core/formatting/money';
import type { Oferta } from '@/offers/record/oferta';
import { readDiscountPercent } from '@/offers/record/offerBenefit';
import styles from '@/orders/card/OrderOffers.module.css';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';

export interface OrderOffersProps {
  offers: Oferta[];
  /**
   * Disables Agregar in every row; the image button stays usable.
   */
  isOrdenLocked: boolean;
  /** Without it every offer is available. */
  evaluate?(offer: Oferta): DisponibilidadOferta;
  onApply(offer: Oferta): void;
  /**
   * Receives the click event too; the row itself neither stops nor prevents it.
   */
  onViewImage(event: SyntheticEvent, offer: Oferta): void;
}

/** What the offer gives, in a word. The wizard types all its plans as discounts, also those without a percentage. */
function getOfferFigure(offer: Oferta): string {
  const { tipo, condiciones } = offer;
  if (tipo === 'COMBO') return formatCOP(condiciones?.precioFijo);
  // A percentage of 10 on a DESCUENTO_PRODUCTO gives "10% OFF"; a missing or zero percentage gives
  // no text at all.
  const percent = readDiscountPercent(offer);
  return tipo === 'DESCUENTO_PRODUCTO' && percent ? `${percent}% OFF` : '';
}

export function OrderOffers(props: OrderOffersProps) {
  const { offers, isOrdenLocked, evaluate, onApply, onViewImage } = props;
  const isAwaited = useIsAwaited('offers');
  return (
    <section className={styles.offers}>
      <header>
        <h3>Ofertas Disponibles</h3>
        <p>Explora y aplica ofertas vigentes al pedido</p>
      </header>
      {!offers.length && isAwaited && <LoadingRows rows={2} />}
      {!offers.length && !isAwaited && (
        <p className={styles.none}>No hay ofertas globales activas.</p>
      )}
      {offers.map((offer) => {
        // Runs for each offer at every render, so it should be cheap and free of side effects.
        const { disponible, mensaje } = evaluate?.(offer) ?? { disponible: true, mensaje: '' };
        const Icon = disponible ? CircleCheck : Ban;
        return (
          <div key={offer.id} className={`${styles.offer} ${disponible ? '' : styles.unavailable}`}>
            <Icon className={styles.sign} aria-hidden="true" />
            <div className={styles.words}>
              <b>
                {offer.nombre} <span>{getOfferFigure(offer)}</span>
              </b>
              {offer.descripcion && <p>{offer.descripcion}</p>}
              {mensaje && <small>{mensaje}</small>}
            </div>
            <button
              className="icon-btn"
              type="button"
              title="Ver Imagen de Oferta"
              onClick={(event) => onViewImage(event, offer)}
            >
              <Eye aria-hidden="true" />
            </button>
            <button
              className={`btn small success-alt ${styles.apply}`}
              type="button"
              disabled={isOrdenLocked}
              onClick={() => onApply(offer)}
            >
              Agregar
            </button>
          </div>
        );
      })}
    </section>
  );
}
