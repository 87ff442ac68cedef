/*
 * Shows one product read-only in a dialog: a list of labelled facts and, when price lists are
 * given, its price and margin in each. What the user may see is settled by the caller through
 * `withCost` and the contents of `priceLists`; no rights are checked here.
 */
import { Modal } from '@/controls/Modal';
import { formatCount } from '@/core/formatting/numberFormats';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';
import { marginOnPrice } from '@/products/margins/listPriceRules';
import styles from './ProductCatalogView.module.css';

interface ProductDetailsProps {
  product: Producto;
  /** Empty for who may not see prices. */
  priceLists: ListaPrecios[];
  withCost: boolean;
  onClose(): void;
}

/**
 * A missing amount, zero and NaN all show as $0.
 */
const inPesos = (amount: number | undefined) => `$${formatCount(amount || 0)}`;

export function ProductDetails({ product, priceLists, withCost, onClose }: ProductDetailsProps) {
  // Labels serve as React keys, so each must be unique. `||` also replaces zero: a minimum order
  // of 0 shows as 1.
  const facts: [label: string, value: string][] = [
    ['Categoría', product.categoria || 'N/A'],
    ['Presentación', product.presentacion || 'N/A'],
    ['Stock Disponible', `${product.stock_disponible || 0} unidades`],
    ['Mínimo Pedido', `${product.min_pedido || 1} unidades`],
  ];
  // Pushed at this point so that the cost stands between the minimum order and the packaging.
  if (withCost) facts.push(['Costo', inPesos(product.costo)]);
  facts.push(
    ['Empaque', product.empaquePredeterminado || 'N/A'],
    ['Validar Stock', product.validar_stock === true ? '✓ Sí' : '✗ No'],
  );
  return (
    <Modal
      open
      useSheetMobile
      title="Detalles del Producto"
      subtitle="Consulta información completa del producto"
      onClose={onClose}
    >
      <div className="layout-stack-lg">
        <div>
          <h3 className={styles.productName}>{product.nombre}</h3>
          <p className="muted">SKU: {product.sku}</p>
        </div>
        <dl className="facts">
          {facts.map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        {priceLists.length > 0 && (
          <section>
            <h4 className={styles.sectionTitle}>Precios por Lista</h4>
            <dl className="facts">
              {priceLists.map((list) => {
                // The list is passed whole because it carries the id and name by which the price
                // is looked up. A product without a cost, or with cost 0, shows a margin of 0% and
                // skips the calculation.
                const price = getPriceInList(product, list);
                // The stored margin belongs to the price and the cost of another day.
                const margin = product.costo ? marginOnPrice(price, product.costo) : 0;
                return (
                  <div key={list.id}>
                    <dt>
                      {list.nombre} · Margen: {margin}%
                    </dt>
                    <dd>{inPesos(price)}</dd>
                  </div>
                );
              })}
            </dl>
          </section>
        )}
      </div>
    </Modal>
  );
}
