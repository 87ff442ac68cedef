/*
 * Lists products from a client's purchase history with a search field and lets the seller add
 * suggested lines to the order. The search text lives in the host or in the panel, and a deferred
 * copy of it decides which rows are shown. Rows keep their own typed values and report an addition
 * to the panel, which asks the host first and announces success afterwards.
 */
import { Clock, X } from 'lucide-react';
import { useDeferredValue, useState } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { formatCOP } from '@/core/formatting/money';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { Producto } from '@/core/records/producto';
import { indexProductsBySku } from '@/orders/card/productSearch';
import type { SugerenciaHistorial } from '@/seller/indicators/purchaseSuggestion';
import styles from '@/seller/route-panels/BillingHistoryPanel.module.css';
import { BillingHistoryRow } from '@/seller/route-panels/BillingHistoryRow';
import { hasPurchases, matchesProductSearch } from '@/seller/route-panels/billingHistory';

export interface BillingHistoryPanelProps {
  /** One row for each SKU. */
  historialData: readonly SugerenciaHistorial[];
  /** Pesos. */
  totalSugerido: number;
  /** False: the order refused the line and said why. Nothing else counts as a refusal. */
  onAñadirSugerido(row: SugerenciaHistorial, units: number, packaging: string): unknown;
  /** Nothing can be added; the search still works. */
  isOrdenLocked: boolean;
  /** Days. */
  frecuenciaVisitaCliente: number;
  /** Names. */
  empaques: readonly string[];
  /**
   * Looked up by SKU for a row's usual packaging; a missing product or an empty packaging gives
   * UNIDAD.
   */
  catalogo: readonly Producto[];
  /** Both given: the host keeps the search text. */
  filtroProducto?: string;
  onFiltroProductoChange?(text: string): void;
}

/** What a client has bought before, with a suggested line to add for each product. */
export function BillingHistoryPanel(props: BillingHistoryPanelProps) {
  const { historialData, onAñadirSugerido } = props;
  const [ownSearch, setOwnSearch] = useState('');
  // Text and setter fall back separately, so giving just one would split reading from writing:
  // typing would land in a state that the field does not show. An empty string from the host is
  // kept, since ?? replaces only null and undefined.
  const search = props.filtroProducto ?? ownSearch;
  const setSearch = props.onFiltroProductoChange ?? setOwnSearch;
  // The field uses the immediate text and the rows this one, so typing stays responsive while a
  // long list catches up.
  const appliedSearch = useDeferredValue(search);
  const products = indexProductsBySku(props.catalogo);

  const add = (row: SugerenciaHistorial, units: number, packaging: string) => {
    // The comparison is strict and immediate. A host that returns nothing has accepted the line,
    // and so has one that returns a promise, even if it later resolves to false.
    if (onAñadirSugerido(row, units, packaging) === false) return;
    showSuccessAlert('VENDEDOR_PRODUCTO_AGREGADO', [row.nombre, units]);
  };

  // Rows that do not match the search are still rendered, with isShown set to false, because
  // filtering them out would unmount them and lose what was typed. The SKU as key ties that state
  // to the product when the rows are renewed. The total in the footer is the host's figure and
  // does not follow the typed quantities.
  return (
    <section className={styles.panel}>
      <ScreenHeader
        className={styles.heading}
        icon={<Clock aria-hidden="true" />}
        color="var(--primary)"
        title="Historial de Facturación"
        subtitle="Revisa el histórico y agrega sugeridos al pedido actual"
      />
      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar en el historial"
          autoComplete="off"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        <button
          className="icon-btn"
          type="button"
          aria-label="Limpiar búsqueda de productos"
          title="Limpiar búsqueda"
          disabled={!search}
          onClick={() => setSearch('')}
        >
          <X aria-hidden="true" />
        </button>
      </div>
      {historialData.length === 0 ? (
        <p className={styles.none}>No hay datos de historial de compra sugerido.</p>
      ) : (
        <ul className={styles.rows}>
          {historialData.filter(hasPurchases).map((row) => (
            <BillingHistoryRow
              key={row.sku}
              row={row}
              isShown={matchesProductSearch(row, appliedSearch)}
              usualPackaging={products.get(row.sku)?.empaque || 'UNIDAD'}
              empaques={props.empaques}
              frequencyDays={props.frecuenciaVisitaCliente}
              isLocked={props.isOrdenLocked}
              onAdd={add}
            />
          ))}
        </ul>
      )}
      <footer className={`action-bar ${styles.total}`}>
        <span>Total Sugerido</span>
        <b>{formatCOP(props.totalSugerido)}</b>
      </footer>
    </section>
  );
}
