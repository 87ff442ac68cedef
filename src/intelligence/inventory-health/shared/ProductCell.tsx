/*
 * Draws the first cell of a product's row, with the name in bold and the SKU and presentation in
 * small type below it.
 */
import type { ReactNode } from 'react';
import styles from './cells.module.css';

interface ProductCellProps {
  product: { nombre: string; sku: string; presentacion: string };
  /** "SKU: A | Caja" in place of "A • Caja". */
  namesSku?: boolean;
  /** Behind the presentation. */
  children?: ReactNode;
}

export function ProductCell({ product, namesSku, children }: ProductCellProps) {
  // An empty part is dropped together with its separator: SKU A without a presentation reads "A",
  // not "A • ".
  const details = [product.sku, product.presentacion].filter(Boolean);
  return (
    <td className={styles.product}>
      <b>{product.nombre}</b>
      <small>
        {namesSku ? `SKU: ${details.join(' | ')}` : details.join(' • ')} {children}
      </small>
    </td>
  );
}
