/*
 * Lists the lines of an order and opens a dialog for the units of one of them. The lines belong to
 * the parent: a change goes up with the line's position, and is seen once the parent passes new
 * `lines`. The only state kept here is the position whose dialog is open, with -1 for none.
 */
import { useState } from 'react';
import { useLatestRef } from '@/controls/useLatestRef';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { Oferta } from '@/offers/record/oferta';
import { limitUnits } from '@/orders/card/lineFieldValues';
import styles from '@/orders/card/OrderCardLines.module.css';
import { OrderLine } from '@/orders/card/OrderLine';
import type { EditableLineField } from '@/orders/card/orderLineRules';
import { QuantityDialog } from '@/orders/card/QuantityDialog';

export interface OrderCardLinesProps {
  lines: ItemPedido[];
  /**
   * Looked up by the line's `sku`. A line whose product isn't in it is still drawn, with `product`
   * undefined.
   */
  productsBySku: ReadonlyMap<string, Producto>;
  ofertas: Oferta[];
  /** Packaging names. */
  empaques?: string[];
  isOrdenLocked: boolean;
  isAdminEditMode: boolean;
  canEditPrice: boolean;
  canEditDiscount: boolean;
  isNarrow: boolean;
  isVeryNarrow: boolean;
  /**
   * Without a client the units dialog stays away, even if a line asked for it.
   */
  hasClient: boolean;
  /** Without it no field can be changed. */
  handleUpdateLine?(index: number, field: EditableLineField, value: number | string): void;
  handleRemoveLine(index: number): void;
}

/**
 * In the order of the cells that `OrderLine` draws, so a cell moved there must move here too. The
 * names also serve as keys and have to differ from each other.
 */
const COLUMNS = ['ÍTEM', 'PRES.', 'EMPAQUE', 'PRECIO', 'UDS', 'DSC %', 'SUBTOTAL', 'QUITAR'];

export function OrderCardLines(props: OrderCardLinesProps) {
  const { lines, ofertas, isAdminEditMode, isNarrow, isVeryNarrow } = props;
  /** Position of the line whose units are being typed. */
  const [editedIndex, setEditedIndex] = useState(-1);
  // The callbacks below look the handler up when they are called, not when they are made, so one
  // that a remembered line holds on to doesn't depend on the props of an older render.
  const hostRef = useLatestRef(props);
  const update = (index: number, field: EditableLineField, value: number | string) =>
    hostRef.current.handleUpdateLine?.(index, field, value);
  const remove = (index: number) => hostRef.current.handleRemoveLine(index);
  // Undefined for -1, and also when the list has become shorter than the position, which takes the
  // dialog away without any reset.
  const edited = lines[editedIndex];

  // An offer label is looked for only on a line with `esBonificacion`, by matching
  // `oferta_aplicada_id` with the offer's `id`; if no offer matches, the line gets undefined.
  return (
    <>
      <ol className={isNarrow ? styles.narrow : styles.wide}>
        {!isNarrow && (
          <li className={styles.head}>
            {COLUMNS.map((name) => (
              <span key={name}>{name}</span>
            ))}
          </li>
        )}
        {!lines.length && <li className={styles.none}>No hay productos en la factura.</li>}
        {lines.map((line, index) => (
          <OrderLine
            // biome-ignore lint/suspicious/noArrayIndexKey: the same product may stand on several lines, which have no other name than their place
            key={index}
            line={line}
            index={index}
            product={props.productsBySku.get(line.sku)}
            offerLabel={
              line.esBonificacion
                ? ofertas.find(({ id }) => id === line.oferta_aplicada_id)?.etiqueta
                : undefined
            }
            empaques={props.empaques}
            isOrdenLocked={props.isOrdenLocked}
            isAdminEditMode={isAdminEditMode}
            canUpdate={!!props.handleUpdateLine}
            canEditPrice={props.canEditPrice}
            canEditDiscount={props.canEditDiscount}
            isNarrow={isNarrow}
            isVeryNarrow={isVeryNarrow}
            onUpdate={update}
            onRemove={remove}
            onEditUnits={setEditedIndex}
          />
        ))}
      </ol>
      {edited && props.hasClient && (
        <QuantityDialog
          productName={edited.nombre}
          units={edited.unidades ?? 0}
          onCancel={() => setEditedIndex(-1)}
          onConfirm={(units) => {
            // The same limit that `OrderLine` puts on its own units field, so both ways of
            // entering units send values under one rule.
            update(editedIndex, 'unidades', limitUnits(units, isAdminEditMode));
            // Going back to -1 unmounts the dialog, so the next one starts from the units of its
            // own line.
            setEditedIndex(-1);
          }}
        />
      )}
    </>
  );
}
