/*
 * Offers the effects an order state can have on stock, and supplies their labels and colours to
 * the list of states.
 */
import type { OrderStateStockAction } from '@/core/records/estadoPedido';

const ACTIONS = [
  { action: 'NONE', label: 'Ninguna (Neutral)', color: 'var(--text-light)' },
  { action: 'ADD', label: 'Aumenta Inventario (Reintegra)', color: 'var(--success-deep)' },
  { action: 'SUBTRACT', label: 'Disminuye Inventario (Descuenta)', color: 'var(--danger-deep)' },
] as const;

/**
 * Takes plain text, so it can look up both stored values and the text of a select; the result has
 * the exact type.
 */
export const findStockAction = (stored: string) => ACTIONS.find(({ action }) => action === stored);

interface StockActionSelectProps {
  value: OrderStateStockAction;
  onChange(action: OrderStateStockAction): void;
}

export function StockActionSelect({ value, onChange }: StockActionSelectProps) {
  // A stored value that isn't in `ACTIONS` gets an option of its own. Without it the select would
  // show the first option while the state held something else.
  return (
    <label className="field">
      <span>Acción de Inventario:</span>
      <select
        value={value}
        onChange={(event) => onChange(findStockAction(event.target.value)?.action ?? value)}
      >
        {findStockAction(value) ? null : <option value={value}>{value}</option>}
        {ACTIONS.map(({ action, label }) => (
          <option key={action} value={action}>
            {label}
          </option>
        ))}
      </select>
    </label>
  );
}
