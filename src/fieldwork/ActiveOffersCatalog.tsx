/*
 * Shows the offers in force as a grid of cards. Names and prices are looked up by SKU and handed
 * to the cards as a function, while the parent decides on availability and does the applying.
 */
import { Tag } from 'lucide-react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { EmptyState } from '@/controls/EmptyState';
import { LoadingRows } from '@/controls/LoadingRows';
import type { Producto } from '@/core/records/producto';
import { OfferCard } from '@/fieldwork/OfferCard';
import { cardPrice } from '@/fieldwork/offerCardFacts';
import type { Oferta } from '@/offers/record/oferta';
import type { DisponibilidadOferta } from '@/orders/card/orderCardProps';
import { indexProductsBySku } from '@/orders/card/productSearch';
import styles from './ActiveOffersCatalog.module.css';

export interface ActiveOffersCatalogProps {
  /** The offers in force, in display order. */
  ofertasActivas: Oferta[];
  /** Display name by SKU. */
  productNameMap: Readonly<Record<string, string>>;
  catalogo: Producto[];
  /** Without it products show no price. */
  currentListaPreciosId?: string;
  /** Without it every offer counts as available. */
  evaluateOffer?: (oferta: Oferta) => DisponibilidadOferta;
  /**
   * Without it a click on a card does nothing.
   */
  onApplyOffer?: (oferta: Oferta) => void;
  /** No offer can be applied. */
  isOrdenLocked?: boolean;
}

const AVAILABLE: DisponibilidadOferta = { disponible: true, requisitos: [], mensaje: 'Disponible' };

/** Screen OFERTAS of the field homes. */
export function ActiveOffersCatalog({
  ofertasActivas,
  productNameMap,
  catalogo,
  currentListaPreciosId = '',
  evaluateOffer,
  onApplyOffer,
  isOrdenLocked = false,
}: ActiveOffersCatalogProps) {
  // Must come before the check for an empty list, or the screen would claim that there are no
  // offers while they are still loading.
  if (useIsAwaited('offers', 'products')) return <LoadingRows />;
  if (ofertasActivas.length === 0) {
    return (
      <div className={styles.none}>
        <EmptyState
          list="offers"
          icon={<Tag aria-hidden="true" />}
          message="No hay ofertas activas en este momento."
        />
      </div>
    );
  }

  // Indexed once for each rendering and shared by all cards, so that no card has to search the
  // whole catalogue.
  const products = indexProductsBySku(catalogo);
  // The own-key check keeps a SKU such as "constructor" from finding an inherited member of the
  // object. A missing or empty name gives way to the SKU.
  const describeProduct = (sku: string) => ({
    name: (Object.hasOwn(productNameMap, sku) && productNameMap[sku]) || sku,
    price: cardPrice(products.get(sku), currentListaPreciosId),
  });

  return (
    <div className={styles.grid}>
      {ofertasActivas.map((oferta) => {
        // A locked order only turns applying off; the message still speaks of the offer's own
        // availability.
        const { disponible, mensaje } = evaluateOffer ? evaluateOffer(oferta) : AVAILABLE;
        return (
          <OfferCard
            key={oferta.id}
            oferta={oferta}
            listId={currentListaPreciosId}
            describeProduct={describeProduct}
            canApply={disponible && !isOrdenLocked}
            message={mensaje}
            onApply={() => onApplyOffer?.(oferta)}
          />
        );
      })}
    </div>
  );
}
