/*
 * Draws the products bought together with the chosen one as a column of buttons, in the order in
 * which they are given; a press hands the SKU of that row to `onSelect`.
 */
import { Link2 } from 'lucide-react';
import { Section } from '@/intelligence/shared/Section';
import styles from '../HistorialProductos.module.css';
import type { RelatedProduct } from './relatedProducts';

export interface RelatedProductsSectionProps {
  /**
   * The SKU is the key of its button, so no two entries may share one; `buildRelatedProducts`
   * makes one entry per SKU.
   */
  products: readonly RelatedProduct[];
  onSelect(sku: string): void;
}

export function RelatedProductsSection({ products, onSelect }: RelatedProductsSectionProps) {
  return (
    <Section title="Productos Relacionados" icon={<Link2 aria-hidden="true" />}>
      <div className={`card-content ${styles.related}`}>
        {products.map(({ sku, nombre, presentacion, pct, cnt }) => (
          <button key={sku} type="button" onClick={() => onSelect(sku)}>
            <span>
              <strong>{nombre}</strong>
              <small>{presentacion ? `${presentacion} · ${sku}` : sku}</small>
            </span>
            <span className="num">
              <strong>{`${pct}%`}</strong>
              <small>{`${cnt} pedidos`}</small>
            </span>
          </button>
        ))}
      </div>
    </Section>
  );
}
