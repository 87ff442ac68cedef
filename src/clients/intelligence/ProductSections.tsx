/*
 * Shows two product lists for one client: suggestions with the count behind each, and favourites
 * as a ranked table. Both take lists that are already sorted and keep their order, so a rank is
 * simply the position in the array. The only state is the number of favourites wanted, kept as the
 * text of its input.
 */
import { useState } from 'react';
import { NumberField } from '@/controls/NumberField';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { FavouriteProduct, SuggestedProduct } from './clientProducts';
import styles from './InteligenciaClientes.module.css';
import { formatPesos } from './intelligenceFormats';

/** What similar clients buy and this one doesn't. */
export function SuggestedProducts({ products }: { products: readonly SuggestedProduct[] }) {
  // There is no empty state here, so the caller leaves the section out when nothing is suggested.
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">Productos Sugeridos (Cross-sell)</h2>
      </header>
      <ul className={`card-content ${styles.suggestions}`}>
        {products.map(({ sku, nombre, cnt }) => (
          <li key={sku}>
            <strong>{nombre}</strong>
            <small>{sku}</small>
            <span className="badge tag-base">{`${cnt} clientes similares`}</span>
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * Indexed by position: the first three places get a colour, and later ones fall back to no extra
 * class.
 */
const MEDALS = [styles.gold, styles.cyan, styles.pink];

/** The client's products by units bought. */
export function FavouriteProducts({ products }: { products: readonly FavouriteProduct[] }) {
  // Uses the default width of `useIsMobile`, not the limit that the surrounding screen passes for
  // its toolbar.
  const isNarrow = useIsMobile();
  // Text rather than a number, so the field can be empty while a new value is typed.
  const [wanted, setWanted] = useState('10');
  // An empty, zero or unreadable entry counts as 1, so clearing the field leaves one row in place.
  // Asking for 25 of 8 products shows 8, since `slice` stops at the end, and the total in the
  // heading counts them all regardless.
  const count = Number(wanted) || 1;
  return (
    <section className="card">
      <header className="card-header">
        <h2 className="card-title">{isNarrow ? 'Favoritos' : 'Productos Favoritos'}</h2>
        <label className={styles.count}>
          Mostrar:
          <NumberField kind="units" value={wanted} onChange={setWanted} />
        </label>
        <span className="muted">{`Total: ${products.length}`}</span>
      </header>
      <table className={styles.favourites}>
        <thead>
          <tr>
            <th scope="col">Producto</th>
            <th scope="col">Uds</th>
            <th scope="col">Monto</th>
            <th scope="col">Pedidos</th>
          </tr>
        </thead>
        <tbody>
          {products.slice(0, count).map((product, place) => (
            <tr key={product.sku}>
              <td>
                <div>
                  <span className={`${styles.rank} ${MEDALS[place] ?? ''}`}>{place + 1}</span>
                  <span>
                    <strong>{product.nombre}</strong>
                    <small>{[product.sku, product.presentacion].filter(Boolean).join(' • ')}</small>
                  </span>
                </div>
              </td>
              <td>
                {formatDeviceCount(product.qty)}
                <small>uds</small>
              </td>
              <td>
                {formatPesos(product.total)}
                <small>total</small>
              </td>
              <td>
                {product.pedidos}
                <small>pedidos</small>
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  );
}
