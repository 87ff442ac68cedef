import { X } from 'lucide-react';
import type { SubmitEvent } from 'react';
import { NumberField, type NumberFieldProps } from '@/controls/NumberField';
import type { Producto } from '@/core/records/producto';
import { getPriceInList } from '@/core/rules/priceLists';
import type { InventoryTableProps } from '@/products/inventory/InventoryTable';
import styles from './InventarioList.module.css';

interface AdjustmentFormProps extends InventoryTableProps {
  product: Producto;
}

export function AdjustmentForm(props: AdjustmentFormProps) {
  const { product, costs, adjustment, priceLists, rights } = props;
  const { draft, isSaving, change } = adjustment;
  const checksStock = draft.checksStock ?? product.validar_stock === true;
  const shownPrices = rights.canViewPrices || rights.canEditPrices ? priceLists : [];

  const submit = (event: SubmitEvent) => {
    event.preventDefault();
    void adjustment.save();
  };

  return (
    <form className={styles.form} aria-label={`Ajuste: ${product.nombre}`} onSubmit={submit}>
      <header className={styles.formHeader}>
        <h2 className="card-title">Ajuste: {product.nombre}</h2>
        <button
          className="icon-btn"
          type="button"
          aria-label="Cerrar ajuste"
          disabled={isSaving}
          onClick={adjustment.close}
        >
          <X aria-hidden="true" />
        </button>
      </header>
      <p className="notice">
        <span>
          <b>Advertencia de Auditoría:</b> Cualquier cambio será registrado en Manuales. La reseña
          es obligatoria si cambias costo o precios.
        </span>
      </p>

      <div className={styles.values}>
        <ValueField
          label="Stock Físico"
          allowsNegative
          value={draft.stock ?? product.stock_disponible}
          disabled={isSaving || !rights.canAdjustStock}
          onChange={(stock) => change({ stock })}
        />
        {(rights.canViewCosts || rights.canEditCosts) && (
          <ValueField
            label="Costo Unitario"
            value={draft.cost ?? costs.costOf(product)}
            disabled={isSaving || !rights.canEditCosts}
            onChange={(cost) => change({ cost })}
          />
        )}
        {shownPrices.map((list) => (
          <ValueField
            key={list.id}
            label={list.nombre.toUpperCase()}
            value={draft.prices[list.id] ?? (getPriceInList(product, list) || undefined)}
            disabled={isSaving || !rights.canEditPrices}
            onChange={(price) => change({ prices: { ...draft.prices, [list.id]: price } })}
          />
        ))}
      </div>

      <div className={styles.reasons}>
        <div className="field">
          <span>Validar stock al vender</span>
          <label className="tick">
            <input
              type="checkbox"
              checked={checksStock}
              disabled={isSaving || !rights.canAdjustStock}
              onChange={(event) => change({ checksStock: event.target.checked })}
            />
            {checksStock ? 'Activo' : 'Inactivo'}
          </label>
          <small>
            Define desde inventario si el producto debe bloquear ventas sin existencias.
          </small>
        </div>
        <label className="field">
          <span>Reseña de auditoría</span>
          <textarea
            placeholder="Describe por qué se hizo el ajuste. Obligatoria si cambias costo o precios."
            value={draft.review}
            disabled={isSaving}
            onChange={(event) => change({ review: event.target.value })}
          />
        </label>
      </div>

      <footer className={styles.formFooter}>
        <button className="btn primary" type="submit" disabled={isSaving}>
          {isSaving ? 'Guardando...' : 'Confirmar'}
        </button>
      </footer>
    </form>
  );
}

function ValueField({ label, ...field }: NumberFieldProps & { label: string }) {
  return (
    <label className="field">
      <span>{label}</span>
      <NumberField kind="decimals" {...field} />
    </label>
  );
}
