/*
 * Form to register a return by hand. The draft, the order lookup and the saving live in
 * `useManualReturn`; the fields here show the draft and send each edit back through `change` as a
 * partial update. Client names are suggested from the known clients but free text is accepted, and
 * the product lines are left to `ReturnLines`, which hands back a whole new list.
 */
import { X } from 'lucide-react';
import { useId } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import { foldText } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';
import { RETURN_REASONS } from '@/deliverer/reports/incidents/incidentCauses';
import { ReturnLines } from '@/deliverer/reports/incidents/ReturnLines';
import {
  type ManualReturnInput,
  useManualReturn,
} from '@/deliverer/reports/incidents/useManualReturn';
import styles from './ManualReturnForm.module.css';

/**
 * Adds the two lists that the form offers choices from; the rest goes to the hook untouched.
 */
export interface ManualReturnFormProps extends ManualReturnInput {
  clientes: readonly Cliente[];
  catalogo: readonly Producto[];
}

/**
 * Caps the options drawn at each key typed in the client field.
 */
const MOST_SUGGESTIONS = 30;

/**
 * Takes one name for each client, in the order of the arguments. The set drops repeated names,
 * which would otherwise give two options the same key, and clients without a name are filtered
 * out. The folded form is kept beside the name, so the search needs to fold just the typed text.
 */
const clientNames = rememberForList((clientes: readonly Cliente[]) => {
  const names = new Set(
    clientes.map(({ nombreLocal, nombre, name }) => firstFilledText(nombreLocal, nombre, name)),
  );
  return [...names].filter(Boolean).map((name) => ({ name, folded: foldText(name) }));
});

/**
 * Matches anywhere in the name, with both sides folded alike. A folded text that is empty is
 * contained in every name, so the first 30 are offered then.
 */
function suggestNames(clientes: readonly Cliente[], typed: string): string[] {
  const sought = foldText(typed);
  const found = clientNames(clientes).filter(({ folded }) => folded.includes(sought));
  return found.slice(0, MOST_SUGGESTIONS).map(({ name }) => name);
}

/**
 * `input` is kept whole because `onDone` is needed twice: by the hook, and here by the close and
 * cancel buttons.
 */
export function ManualReturnForm({ clientes, catalogo, ...input }: ManualReturnFormProps) {
  // The lookup runs when the order field loses focus and also on Enter, so one entry can trigger
  // it twice.
  const { draft, isSaving, change, lookupOrderForReturn, saveDevolucion } = useManualReturn(input);
  // Ties the client input to its datalist with an id that stays unique on the page.
  const namesId = useId();

  // There is no form element around the fields, so Enter submits nothing and is free to start the
  // order lookup. The type select compares with 'TOTAL' because the DOM gives a plain string, and
  // the draft takes just the two known values. `isSaving` disables the register button so that a
  // second click can't save again meanwhile.
  return (
    <section className="card">
      <div className="card-header">
        <h2 className="card-title">Registrar Devolución Manual</h2>
        <button type="button" className="icon-btn" aria-label="Cerrar" onClick={input.onDone}>
          <X aria-hidden="true" />
        </button>
      </div>
      <div className="card-content form-grid">
        <div className="field">
          <span>Fecha *</span>
          <DatePickerButton fullWidth value={draft.fecha} onChange={(fecha) => change({ fecha })} />
        </div>
        <label className="field">
          <span>Cliente *</span>
          <input
            className="input"
            placeholder="Nombre del cliente"
            list={namesId}
            value={draft.clienteNombre}
            onChange={({ target }) => change({ clienteNombre: target.value })}
          />
        </label>
        <datalist id={namesId}>
          {suggestNames(clientes, draft.clienteNombre).map((name) => (
            <option key={name} value={name} />
          ))}
        </datalist>
        <label className="field">
          <span>Pedido Relacionado</span>
          <input
            className="input"
            placeholder="Numero de Factura"
            value={draft.pedidoId}
            onChange={({ target }) => change({ pedidoId: target.value })}
            onBlur={lookupOrderForReturn}
            onKeyDown={({ key }) => key === 'Enter' && lookupOrderForReturn()}
          />
        </label>
        <label className="field">
          <span>Tipo</span>
          <select
            value={draft.tipoDevolucion}
            onChange={({ target }) =>
              change({ tipoDevolucion: target.value === 'TOTAL' ? 'TOTAL' : 'PARCIAL' })
            }
          >
            <option value="PARCIAL">Parcial</option>
            <option value="TOTAL">Total</option>
          </select>
        </label>
        <fieldset className="field whole">
          <legend>Motivo Principal *</legend>
          <div className={styles.reasons}>
            {RETURN_REASONS.map(([code, label, Icon]) => (
              <button
                key={code}
                type="button"
                className={code === draft.motivoPrincipal ? 'btn small secondary' : 'btn small'}
                aria-pressed={code === draft.motivoPrincipal}
                onClick={() => change({ motivoPrincipal: code })}
              >
                <Icon aria-hidden="true" />
                {label}
              </button>
            ))}
          </div>
        </fieldset>
        <label className="field whole">
          <span>Detalle</span>
          <textarea
            rows={2}
            placeholder="Descripción..."
            value={draft.motivoDetalle}
            onChange={({ target }) => change({ motivoDetalle: target.value })}
          />
        </label>
        <ReturnLines
          lines={draft.productos}
          catalogo={catalogo}
          onChange={(productos) => change({ productos })}
        />
      </div>
      <div className={`action-bar ${styles.bar}`}>
        <button type="button" className="btn" onClick={input.onDone}>
          Cancelar
        </button>
        <button type="button" className="btn primary" disabled={isSaving} onClick={saveDevolucion}>
          Registrar
        </button>
      </div>
    </section>
  );
}
