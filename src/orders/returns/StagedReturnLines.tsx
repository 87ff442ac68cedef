/*
 * Lists the staged products with a remove button each and, for returns, a switch for putting the
 * goods back into stock. The lines are only read here: a click hands the line's SKU to the parent,
 * whose new array brings the change back as props. The SKU can serve as React key because
 * `stageProduct` adds further units to a product's present line instead of making a second one.
 */
import { formatCOP } from '@/core/formatting/money';
import { KIND_NAMES, type ReturnKind, type StagedLine } from '@/orders/returns/returnLines';
import styles from './CambiosDevoluciones.module.css';

export interface StagedReturnLinesProps {
  kind: ReturnKind;
  lines: StagedLine[];
  onRemove(sku: string): void;
  /**
   * Reached from returns alone. Exchange lines carry the flag too, but `toOrderLines` leaves it
   * out for them.
   */
  onToggleRestock(sku: string): void;
}

export function StagedReturnLines(props: StagedReturnLinesProps) {
  return (
    <section className={styles.staged}>
      <h3>Ítems en {KIND_NAMES[props.kind]}:</h3>
      <ul className="simple-list">
        {props.lines.map((line) => (
          <li key={line.sku} className={styles.line}>
            <div className={styles.product}>
              <strong>{line.nombre}</strong>
              <small>
                SKU: {line.sku} | Emp: {line.empaque}
              </small>
              <small>Precio Lista: {formatCOP(line.precio_base)}</small>
            </div>
            <b className={styles.count}>{line.unidades}</b>
            {props.kind === 'Devolucion' && (
              <RestockSwitch line={line} onToggle={() => props.onToggleRestock(line.sku)} />
            )}
            <button
              className="btn btn-remove-line"
              type="button"
              title="Quitar"
              aria-label="Quitar"
              onClick={() => props.onRemove(line.sku)}
            >
              X
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}

/**
 * The label tells the present state, not what a click will do: a line that reads REINTEGRAR turns
 * to NO REINTEGRAR when clicked.
 */
function RestockSwitch({ line, onToggle }: { line: StagedLine; onToggle(): void }) {
  const { reintegrarInventario: isRestocked } = line;
  return (
    <button
      className={`btn small ${styles.restock} ${isRestocked ? styles.restocked : styles.keptOut}`}
      type="button"
      title={isRestocked ? 'Reintegrar al inventario' : 'No reintegrar al inventario'}
      onClick={onToggle}
    >
      {isRestocked ? 'REINTEGRAR' : 'NO REINTEGRAR'}
    </button>
  );
}
