/*
 * Lays out the fields that apply to an order as a whole, and keeps no state itself. Values come
 * from the shared editor object, apart from the seller, whose id and setter are passed in by the
 * caller. Each field follows the order's lock, and the price list also needs the right to edit
 * prices.
 */
import { type ReactNode, useId } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { TimeSelectDropdown } from '@/controls/TimeSelectDropdown';
import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios } from '@/core/records/maestroItem';
import { ClientPicker } from '@/orders/admin-editor/ClientPicker';
import type { AdminOrderEditorState } from '@/orders/admin-editor/useAdminOrderEditor';
import styles from './AdminOrderEditor.module.css';

export interface OrderControlsProps {
  editor: AdminOrderEditorState;
  clientes: Cliente[];
  sellerId: string;
  setSellerId(userId: string): void;
  listasDePrecios: ListaPrecios[];
  isNarrow: boolean;
}

/** For whom the order is, who sells it, when, and at which prices. */
export function OrderControls(props: OrderControlsProps) {
  // The seller's id may belong to a user who is not among the offered sellers. The select then
  // gets an empty value and shows its disabled prompt, while sellerId itself stays as it is until
  // somebody picks a seller.
  const { editor, sellerId, listasDePrecios } = props;
  const { isLocked, client, sellers } = editor;
  const priceListName = editor.priceList.nombre;
  // Price lists are chosen by name, not by id, and a choice goes to repriceOrderForPriceList. The
  // order's own list is added to the options in case it is no longer on offer: with lists A and B
  // and an order on C, the options are A, B and C. The Set removes the repeat when the order is on
  // A.
  const lists = listasDePrecios.map(({ nombre }) => nombre);
  return (
    <div className={styles.controls}>
      {client && (
        <ClientPicker
          clientes={props.clientes}
          client={client}
          disabled={isLocked}
          onChoose={editor.chooseClient}
          onCreate={() => editor.setClientForm('new')}
        />
      )}
      <Choice
        label="Asignar a"
        value={sellers.some(({ id }) => id === sellerId) ? sellerId : ''}
        disabled={isLocked}
        onChoose={props.setSellerId}
      >
        <option value="" disabled>
          Selecciona un vendedor activo
        </option>
        {sellers.map(({ id, username, roleId }) => (
          <option key={id} value={id}>
            {username} ({roleId})
          </option>
        ))}
      </Choice>
      <div className={styles.moment}>
        <DatePickerButton
          value={editor.date}
          onChange={editor.setDate}
          disabled={isLocked}
          fullWidth
        />
        <TimeSelectDropdown
          value={editor.time}
          onChange={editor.setTime}
          disabled={isLocked}
          minWidth={0}
        />
      </div>
      <Choice
        label={props.isNarrow ? 'Lista $' : 'Lista de Precios:'}
        value={priceListName}
        disabled={isLocked || !editor.canEditPrice}
        onChoose={editor.lineOperations.repriceOrderForPriceList}
      >
        {[...new Set([...lists, priceListName])].map((name) => (
          <option key={name} value={name}>
            {name}
          </option>
        ))}
      </Choice>
    </div>
  );
}

interface ChoiceProps {
  label: string;
  value: string;
  disabled: boolean;
  /**
   * Receives the value of the picked option: a user id for the seller, a name for the price list.
   */
  onChoose(value: string): void;
  children: ReactNode;
}

function Choice({ label, value, disabled, onChoose, children }: ChoiceProps) {
  // Ties the label to its select with an id of its own for each instance, as this component is
  // used more than once on the same screen.
  const id = useId();
  return (
    <div className="field">
      <label htmlFor={id}>{label}</label>
      <select
        id={id}
        value={value}
        disabled={disabled}
        onChange={({ target }) => onChoose(target.value)}
      >
        {children}
      </select>
    </div>
  );
}
