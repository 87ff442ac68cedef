/*
 * Draws one line of an order with the fields that can be changed in it. `getLineFlags` tells what
 * the line is and what is locked, and the permissions in the props narrow that further. A typed
 * value is limited first and then sent up with the line's index; nothing is stored here, so it
 * lasts only if the parent passes back a changed `line`. On very narrow screens the units field
 * gives way to `UnitsOpener`, which asks the parent for a dialog.
 */
import { Trash2 } from 'lucide-react';
import { memo } from 'react';
import { NumberField, type NumberFieldProps } from '@/controls/NumberField';
import { formatCOP } from '@/core/formatting/money';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { LineBadges } from '@/orders/card/LineBadges';
import { limitDiscount, limitPrice, limitUnits } from '@/orders/card/lineFieldValues';
import styles from '@/orders/card/OrderCardLines.module.css';
import {
  type EditableLineField,
  getLineFlags,
  sortComboComponents,
} from '@/orders/card/orderLineRules';
import { getMinimumUnits } from '@/orders/card/productSearch';

export interface OrderLineProps {
  line: ItemPedido;
  /**
   * The line's only name in the callbacks, so it has to be its place in the parent's list.
   */
  index: number;
  product?: Producto;
  /** Label of the offer that made the line. */
  offerLabel?: string;
  empaques?: string[];
  isOrdenLocked: boolean;
  isAdminEditMode: boolean;
  /**
   * False turns price and packaging into plain text and disables units and discount. The remove
   * button doesn't look at it.
   */
  canUpdate: boolean;
  canEditPrice: boolean;
  canEditDiscount: boolean;
  isNarrow: boolean;
  /** Units are changed in a dialog. */
  isVeryNarrow: boolean;
  /**
   * `memo` compares this and the other two callbacks by identity: a new function at each render
   * would draw all the lines again.
   */
  onUpdate(index: number, field: EditableLineField, value: number | string): void;
  onRemove(index: number): void;
  onEditUnits(index: number): void;
}

/** A number below zero is limited, not refused: without its sign it would be another one. */
const LINE_FIELD = {
  kind: 'decimals',
  inputMode: 'decimal',
  allowsNegative: true,
  selectsOnFocus: true,
} satisfies Partial<NumberFieldProps>;

/** Remembered by hand: with a hundred lines on a phone, a key must draw one of them again, not all. */
export const OrderLine = memo(function OrderLine(props: OrderLineProps) {
  const { line, index, product, isOrdenLocked, canUpdate, isNarrow, onUpdate } = props;
  // `unitsLocked` governs the discount as well as the units; the price has a flag of its own.
  const flags = getLineFlags(line, isOrdenLocked);
  // What the line itself holds goes before the product's value, so a later change in the catalogue
  // doesn't show on it. An empty string counts as missing and falls through to the next.
  const presentation = line.presentacion || product?.presentacion || '-';
  const packaging = line.empaque || product?.empaque || 'Unidad';
  // Looks at the lock of the order but not at `unitsLocked`, which only disables the select, and
  // only on narrow screens.
  const choosesPackaging = canUpdate && !flags.isCombo && !isOrdenLocked;
  const price = line.precio || 0;
  // Returns and exchanges are shown without a sign: -3 units read as 3. Missing units read as 0.
  const shownUnits = flags.isReturnOrExchange ? Math.abs(line.unidades || 0) : line.unidades || 0;
  // The office may sell less than the minimum, and anything can be returned.
  const minimum =
    product && !props.isAdminEditMode && !flags.isReturnOrExchange ? getMinimumUnits(product) : 1;

  // On a narrow screen a line with sku 'A1', presentation '500 g' and a fixed packaging reads 'A1
  // • 500 g • Unidad'; on a wide one only '500 g', as the rest has places of its own. A combo
  // leaves it empty.
  const details = flags.isCombo ? [] : [presentation];
  if (isNarrow && !flags.isCombo) details.unshift(line.sku);
  // Only when there is no select, which would show the packaging a second time.
  if (isNarrow && !flags.isCombo && !choosesPackaging) details.push(packaging);

  // `limitPrice` gets the line along with the number because the field hides the sign: 2500 typed
  // on a return must go out as -2500. `least` is passed only for a minimum above 1, so a product
  // sold from 12 gets 12 and others get none. In the discount field `kind` follows the spread of
  // `LINE_FIELD` and so replaces its 'decimals'. A line that is blocked can't be removed even
  // while the order is open.
  return (
    <li className={styles.line}>
      <div className={styles.item}>
        <b>{line.nombre}</b> <LineBadges line={line} offerLabel={props.offerLabel} />
        {flags.isCombo ? <ComboParts line={line} /> : !isNarrow && <small>{line.sku}</small>}
      </div>
      <span className={styles.details}>{details.join(' • ')}</span>
      {choosesPackaging ? (
        <PackagingSelect
          value={packaging}
          names={props.empaques}
          label={`Empaque de ${line.nombre}`}
          disabled={isNarrow && flags.unitsLocked}
          onChoose={(name) => onUpdate(index, 'empaque', name)}
        />
      ) : (
        !isNarrow && <span className={styles.details}>{flags.isCombo ? '' : packaging}</span>
      )}
      <span className={`${styles.cell} ${styles.price}`}>
        <small>Precio</small>
        {canUpdate && props.canEditPrice && !flags.priceLocked ? (
          <NumberField
            {...LINE_FIELD}
            aria-label={`Precio de ${line.nombre}`}
            value={flags.isReturnOrExchange ? Math.abs(price) : price}
            onChange={(typed) => onUpdate(index, 'precio', limitPrice(Number(typed), line))}
          />
        ) : (
          <b>{formatCOP(Math.abs(price))}</b>
        )}
      </span>
      <span className={`${styles.cell} ${styles.units}`}>
        <small>Uds</small>
        {props.isVeryNarrow && canUpdate && !flags.unitsLocked ? (
          <UnitsOpener
            label={`Unidades de ${line.nombre}`}
            units={shownUnits}
            onOpen={() => props.onEditUnits(index)}
          />
        ) : (
          <NumberField
            {...LINE_FIELD}
            aria-label={`Unidades de ${line.nombre}`}
            value={shownUnits}
            least={minimum > 1 ? minimum : undefined}
            disabled={!canUpdate || flags.unitsLocked}
            onChange={(typed) =>
              onUpdate(index, 'unidades', limitUnits(Number(typed), props.isAdminEditMode))
            }
          />
        )}
      </span>
      <span className={`${styles.cell} ${styles.discount}`}>
        <small>Dsc %</small>
        <NumberField
          {...LINE_FIELD}
          kind="percent"
          aria-label={`Descuento de ${line.nombre}`}
          value={line.descuento || 0}
          disabled={!canUpdate || !props.canEditDiscount || flags.unitsLocked}
          onChange={(typed) => onUpdate(index, 'descuento', limitDiscount(Number(typed)))}
        />
      </span>
      <span className={`${styles.cell} ${styles.subtotal}`}>
        <small>Subtotal</small>
        <b className={line.subtotal < 0 ? styles.negative : undefined}>
          {formatCOP(line.subtotal)}
        </b>
      </span>
      <button
        className={`btn btn-remove-line ${styles.remove}`}
        type="button"
        aria-label={`Quitar ${line.nombre}`}
        title={flags.isBlocked ? 'Línea bloqueada (bonificación)' : 'Quitar línea'}
        disabled={isOrdenLocked || flags.isBlocked}
        onClick={() => props.onRemove(index)}
      >
        <Trash2 aria-hidden="true" />
      </button>
    </li>
  );
});

/**
 * The parts are only listed, in the order that `sortComboComponents` gives; the name of each
 * serves as its key.
 */
function ComboParts({ line }: { line: ItemPedido }) {
  return (
    <div className={styles.parts}>
      Contiene:
      <ul>
        {sortComboComponents(line.componentes).map(({ name, quantity }) => (
          <li key={name}>
            {quantity} x {name}
          </li>
        ))}
      </ul>
    </div>
  );
}

interface PackagingSelectProps {
  value: string;
  /**
   * May be absent, which leaves 'Unidad' and the line's own packaging to choose from.
   */
  names?: string[];
  label: string;
  disabled: boolean;
  onChoose(name: string): void;
}

/**
 * The set keeps the first of equal names: 'Caja' and 'Unidad' on the list with 'Saco' on the line
 * give Unidad, Caja, Saco. Without the line's own value the select would have no option to match
 * it.
 */
function PackagingSelect({ value, names = [], label, disabled, onChoose }: PackagingSelectProps) {
  // A packaging that is no longer on the list is still the line's own.
  const offered = [...new Set(['Unidad', ...names, value])];
  // The options have no `value`, so the browser hands back their text, which is the name itself.
  return (
    <select
      className={styles.packaging}
      aria-label={label}
      disabled={disabled}
      value={value}
      onChange={(event) => onChoose(event.target.value)}
    >
      {offered.map((name) => (
        <option key={name}>{name}</option>
      ))}
    </select>
  );
}

interface UnitsOpenerProps {
  label: string;
  units: number;
  onOpen(): void;
}

/** Looks like the other fields, but brings up no keyboard of its own. */
function UnitsOpener({ label, units, onOpen }: UnitsOpenerProps) {
  // `readOnly` with `inputMode` 'none' keeps the field focusable but not typed in, so the units
  // change only through the dialog.
  return (
    <input
      className={`input ${styles.opener}`}
      aria-label={label}
      aria-haspopup="dialog"
      inputMode="none"
      readOnly
      value={units}
      onClick={onOpen}
      onKeyDown={(event) => {
        // Enter in an input makes no click, as it would on a button, so the keyboard needs its own
        // way in.
        if (event.key === 'Enter') onOpen();
      }}
    />
  );
}
