/*
 * Shows the order states beside a form for a new one, and turns a row into a form while it is
 * edited. The checks, the saving and the two working copies, `draft` for the new state and
 * `edited` for the row being changed, live in `useOrderStates`; this component only draws them and
 * passes input back. Since `edited` holds a single state, one row at most is open, and typing
 * there leaves the stored list alone until it is saved.
 */
import type { SaveShared } from '@/controls/app/handlerTypes';
import type { EstadoPedido } from '@/core/records/estadoPedido';
import { findStockAction, StockActionSelect } from '@/settings/order-states/StockActionSelect';
import { useOrderStates } from '@/settings/order-states/useOrderStates';
import { RowButtons } from '@/settings/RowButtons';
import { SettingsCard } from '@/settings/SettingsCard';
import { SettingsForm } from '@/settings/SettingsForm';
import { TextField } from '@/settings/TextField';
import styles from '../Settings.module.css';

export interface OrderStatusesViewProps {
  pedidosStatuses: EstadoPedido[];
  /**
   * Receives the complete list of states on each save, also when just one changed.
   */
  setPedidosStatuses: SaveShared<EstadoPedido[]>;
}

export function OrderStatusesView({ pedidosStatuses, setPedidosStatuses }: OrderStatusesViewProps) {
  const { draft, setDraft, edited, setEdited, isBusy, create, saveEdited, remove } = useOrderStates(
    pedidosStatuses,
    setPedidosStatuses,
  );

  // Gets the working copy, not the stored state: each keystroke replaces `edited` with a new
  // object, and cancelling drops it by setting null. The name is trimmed and put in capitals on
  // saving, not while typing.
  const editRow = (state: EstadoPedido) => (
    <li key={state.id} className={styles.row} aria-current="true">
      <div className={styles.words}>
        <SettingsForm className="form-grid" busy={isBusy} onSubmit={saveEdited}>
          <TextField
            className={styles.upper}
            label="Nombre:"
            autoFocus
            value={state.nombre}
            onChange={(nombre) => setEdited({ ...state, nombre })}
          />
          <StockActionSelect
            value={state.action}
            onChange={(action) => setEdited({ ...state, action })}
          />
          <div className={`whole ${styles.actions}`}>
            <button className="btn" type="button" onClick={() => setEdited(null)}>
              Cancelar
            </button>
            <button className="btn primary" type="submit">
              {isBusy ? '...' : 'Guardar'}
            </button>
          </div>
        </SettingsForm>
      </div>
    </li>
  );

  // Pressing edit copies the state into `edited`, and so replaces the unsaved copy of another row
  // that was open. A state stored without an action starts as `NONE`, so the select has a value to
  // show.
  const plainRow = (state: EstadoPedido) => {
    // An action outside the known ones has no label or colour here. The row then prints the stored
    // value itself, in the inherited colour.
    const action = findStockAction(state.action);
    return (
      <li key={state.id} className={styles.row}>
        <div className={styles.words}>
          <strong>{state.nombre || state.id}</strong>
          <small style={{ color: action?.color }}>Acción: {action?.label ?? state.action}</small>
        </div>
        <RowButtons
          canEdit={!isBusy}
          canRemove={!isBusy}
          onEdit={() => setEdited({ ...state, action: state.action ?? 'NONE' })}
          onRemove={() => remove(state)}
        />
      </li>
    );
  };

  // Rows are matched by id, so the open form stays on its state if the list is reordered or
  // renewed. An empty list gets a message that covers both cases, because the props don't tell a
  // list still loading from one with no states.
  return (
    <div className={`grid grid-2 ${styles.columns}`}>
      <SettingsCard title={`Estados Existentes (${pedidosStatuses.length})`} holdsList>
        {pedidosStatuses.length ? (
          <ul>
            {pedidosStatuses.map((state) =>
              edited && edited.id === state.id ? editRow(edited) : plainRow(state),
            )}
          </ul>
        ) : (
          <p className={styles.note}>Cargando estados o lista vacía...</p>
        )}
      </SettingsCard>
      <SettingsCard title="Crear Nuevo Estado">
        <SettingsForm busy={isBusy} onSubmit={create}>
          <TextField
            className={styles.upper}
            label="Nombre del Estado:"
            placeholder="Ej: ENTREGADO"
            value={draft.nombre}
            onChange={(nombre) => setDraft({ ...draft, nombre })}
          />
          <StockActionSelect
            value={draft.action}
            onChange={(action) => setDraft({ ...draft, action })}
          />
          <button className="btn primary" type="submit">
            {isBusy ? 'Creando...' : 'Crear Estado'}
          </button>
        </SettingsForm>
      </SettingsCard>
    </div>
  );
}
