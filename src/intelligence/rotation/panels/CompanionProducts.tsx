import { Link2 } from 'lucide-react';
import { Section } from '@/intelligence/shared/Section';
import type { RotationCompanionProduct } from '../plan/rotationRecords';
import styles from '../RotationAssistant.module.css';

export interface CompanionProductsProps {
  products: readonly RotationCompanionProduct[];
  onOpenProduct?(sku: string): void;
}

export function CompanionProducts({ products, onOpenProduct }: CompanionProductsProps) {
  return (
    <Section
      title="Productos que ayudan a moverlo"
      icon={<Link2 aria-hidden="true" />}
      tools={<small className="muted">Cross-sell detectado en compras reales</small>}
    >
      <div className={`card-content ${styles.tags}`}>
        {products.length ? null : (
          <p className="muted">
            Este producto no muestra acompanantes claros en el historial actual.
          </p>
        )}
        {products.map(({ sku, nombre, count }) => (
          <button
            key={sku}
            className="btn small"
            type="button"
            disabled={!onOpenProduct}
            onClick={() => onOpenProduct?.(sku)}
          >
            {`${nombre} (${count})`}
          </button>
        ))}
      </div>
    </Section>
  );
}
