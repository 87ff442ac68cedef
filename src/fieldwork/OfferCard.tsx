/*
 * Draws one offer as a card: its kind and headline, the products it covers, its terms and the
 * button that applies it. What the card says about the offer comes from `offerCardFacts`, while
 * names and prices of products come from the parent through `describeProduct`. The parent also
 * decides whether the offer can be applied and supplies the message that goes with it; the card
 * only reports the click.
 */
import { Calendar, Gift, Layers, Percent, Tag } from 'lucide-react';
import { dollarAmount, offerCardFacts } from '@/fieldwork/offerCardFacts';
import type { Oferta } from '@/offers/record/oferta';
import styles from './ActiveOffersCatalog.module.css';

interface OfferCardProps {
  oferta: Oferta;
  /**
   * Decides which price is shown when a combo has a different one for each price list.
   */
  listId: string;
  /**
   * Called while rendering, once for each product row. A price of 0 leaves the price out of the
   * row.
   */
  describeProduct(sku: string): { name: string; price: number };
  canApply: boolean;
  /**
   * Always shown below the button, and also the button's tooltip while the offer can't be applied.
   */
  message: string;
  onApply(): void;
}

/**
 * Keyed by the values of `OfferKind`. A kind without an entry would make the destructuring in the
 * component fail, so a new kind needs its look here.
 */
const LOOKS = {
  'COMBO / PACK': { Icon: Layers, tone: styles.combo },
  DESCUENTO: { Icon: Percent, tone: styles.discount },
  OBSEQUIO: { Icon: Gift, tone: styles.gift },
  GENERAL: { Icon: Tag, tone: styles.general },
};

export function OfferCard({
  oferta,
  listId,
  describeProduct,
  canApply,
  message,
  onApply,
}: OfferCardProps) {
  const facts = offerCardFacts(oferta, listId);
  const { Icon, tone } = LOOKS[facts.kind];
  // Used both as the heading and as the accessible name of the card, so a nameless offer can still
  // be announced.
  const name = oferta.nombre || 'Sin nombre';

  return (
    <article className={`card ${styles.offer} ${tone}`} aria-label={name}>
      <header className={styles.head}>
        <span className={styles.tile}>
          <Icon aria-hidden="true" />
        </span>
        <div>
          <span className={`badge ${styles.kind}`}>{facts.kind}</span>
          <h3>{name}</h3>
          <strong>{facts.headline}</strong>
        </div>
      </header>

      <div className={styles.details}>
        {facts.products.length > 0 ? (
          <>
            <p>{`Productos (${facts.products.length}):`}</p>
            <ul>
              {facts.products.map(({ sku, tag }, place) => {
                // Looked up by SKU for each row, so a product that stands twice gets the same name
                // and price in both rows; only the tag comes from the offer.
                const product = describeProduct(sku);
                return (
                  // biome-ignore lint/suspicious/noArrayIndexKey: a product may stand twice
                  <li key={place}>
                    <span>
                      {product.name}
                      {product.price > 0 && <small>{dollarAmount(product.price)}</small>}
                    </span>
                    {tag ? (
                      <span className={`badge ${facts.hasDiscount ? 'tag-base' : styles.partTag}`}>
                        {tag}
                      </span>
                    ) : null}
                  </li>
                );
              })}
            </ul>
          </>
        ) : (
          <p>
            Aplica en: <b>{oferta.aplicacion_reglas || 'General'}</b>
            <br />
            {`Modo: ${oferta.combinacion || 'Sin restricción'}`}
          </p>
        )}
      </div>

      <dl className={`figures ${styles.terms}`}>
        <div>
          <dt>Requisito</dt>
          <dd>{facts.requirement}</dd>
        </div>
        <div>
          <dt>Límite</dt>
          <dd>{facts.limit}</dd>
        </div>
        <div>
          <dt>Vence</dt>
          <dd>
            <Calendar size={14} aria-hidden="true" /> {facts.validity}
          </dd>
        </div>
      </dl>

      <button
        type="button"
        className={`btn whole ${styles.apply}`}
        title={canApply ? 'Aplicar oferta' : message}
        disabled={!canApply}
        onClick={onApply}
      >
        Aplicar Oferta
      </button>
      <p className={canApply ? styles.available : styles.unavailable}>{message}</p>
    </article>
  );
}
