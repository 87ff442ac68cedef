import { Plus } from 'lucide-react';
import { useId } from 'react';
import { NumberField } from '@/controls/NumberField';
import { formatCOP } from '@/core/formatting/money';
import type { Producto } from '@/core/records/producto';
import { ProductPicker } from './ProductPicker';
import type { RotationPlan } from './plan/rotationRecords';
import { getSuggestedUnitPrice } from './plan/suggestedUnitPrice';
import styles from './RotationAssistant.module.css';
import { formatPresentation, formatQuantity, formatSellGoal } from './rotationFormats';
import type { PurchaseForm } from './usePurchaseForm';

export interface PurchaseCardProps {
  catalogo: readonly Producto[];
  form: PurchaseForm;
  plan: RotationPlan | undefined;
  draftLines: number;
  onAdd(): void;
  onViewDraft(): void;
}

const NUMBER_FIELDS = [
  ['quantity', 'Cantidad'],
  ['unitCost', 'Costo unitario'],
  ['unitPrice', 'Precio de venta'],
  ['extraCost', 'Gasto extra'],
] as const;

/** What is to be bought, and the way into the order to the supplier. */
export function PurchaseCard(props: PurchaseCardProps) {
  const { catalogo, form, plan, draftLines, onAdd, onViewDraft } = props;
  const { product, values, change } = form;
  const id = useId();
  return (
    <section className="card" aria-label="Compra">
      <div className={`card-content ${styles.form}`}>
        <ProductPicker catalogo={catalogo} onPick={form.pick} onClear={form.dropProduct} />
        {NUMBER_FIELDS.map(([field, label]) => (
          <div key={field} className="field">
            <label htmlFor={id + field}>{label}</label>
            <NumberField
              id={id + field}
              className="input num"
              kind="decimals"
              selectsOnFocus
              value={values[field]}
              onChange={(typed) => change({ [field]: Number(typed) })}
            />
          </div>
        ))}
        <label className="field">
          <span>Vender en dias</span>
          <NumberField
            kind="units"
            className="input num"
            placeholder={plan ? `Sistema ${plan.suggestedSellWindowDays}` : 'Sistema'}
            value={values.sellWindowText}
            onChange={(sellWindowText) => change({ sellWindowText })}
          />
        </label>
        <fieldset className="field">
          <legend>Pedido proveedor</legend>
          <div className={styles.buttons}>
            <button
              className="btn small primary"
              type="button"
              disabled={!plan}
              onClick={() => onAdd()}
            >
              <Plus aria-hidden="true" />
              Agregar
            </button>
            <button className="btn small" type="button" onClick={() => onViewDraft()}>
              Ver <span className="badge">{draftLines}</span>
            </button>
          </div>
        </fieldset>
      </div>
      {product ? <ProductBand product={product} plan={plan} /> : null}
    </section>
  );
}

function ProductBand({ product, plan }: Pick<PurchaseCardProps, 'plan'> & { product: Producto }) {
  const { nombre, sku, presentacion, categoria } = product;
  return (
    <div className={`card-content ${styles.band}`}>
      <div>
        <h2>{nombre}</h2>
        <p className="muted">{`${sku} | ${formatPresentation(presentacion)} | ${categoria || 'Sin categoria'}`}</p>
      </div>
      <p className={styles.tags}>
        <span className="badge">{`Stock actual: ${formatQuantity(product.stock_disponible)}`}</span>
        <span className="badge">{`Costo catalogo: ${formatCOP(product.costo)}`}</span>
        <span className="badge">{`Precio sugerido: ${formatCOP(getSuggestedUnitPrice(product))}`}</span>
        {plan ? <span className="badge tag-oferta">{formatSellGoal(plan)}</span> : null}
      </p>
    </div>
  );
}
