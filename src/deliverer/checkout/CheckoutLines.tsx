/*
 * Draws the delivered lines as a table in which quantities and the causes of shortages can be
 * edited. Nothing is stored here: a row builds a changed copy of its line, the table puts that
 * copy into a new list, and the owner receives the whole list and passes it back down.
 */
import { isExchange } from '@/core/records/orderReadings';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { LineaEntrega } from '@/core/records/registroEntrega';
import { isShort, withDelivered } from '@/deliverer/checkout/deliveryLines';
import { SHORT_LINE_CAUSES } from '@/deliverer/checkout/incidentReasons';
import { WholeNumberInput } from '@/deliverer/checkout/WholeNumberInput';
import { formatDeviceAmount } from '@/deliverer/home/manifestFigures';
import { getIncidentCauseLabel } from '@/dispatch/delivery-rules/deliveryValues';
import styles from './Checkout.module.css';

export interface CheckoutLinesProps {
  /**
   * Matched with `ordered` by place alone, so both lists must keep the same order. A line without
   * a counterpart is judged as an empty item.
   */
  lines: readonly LineaEntrega[];
  /** What the order asks for, line by line. */
  ordered: readonly ItemPedido[];
  /**
   * Receives a complete new list. Changing place 1 of three leaves the old list untouched and
   * reuses the records at 0 and 2.
   */
  onChange(lines: LineaEntrega[]): void;
}

export function CheckoutLines({ lines, ordered, onChange }: CheckoutLinesProps) {
  return (
    <div className="table-frame">
      <table className={styles.lines}>
        <thead>
          <tr>
            <th>PRODUCTO</th>
            <th className="num">CANT</th>
            <th className="num">PRECIO</th>
          </tr>
        </thead>
        <tbody>
          {lines.map((line, place) => (
            <LineRow
              // biome-ignore lint/suspicious/noArrayIndexKey: lines never move, and a product may stand twice
              key={place}
              line={line}
              isExchanged={isExchange(ordered[place] ?? {})}
              onChange={(changed) => onChange(lines.with(place, changed))}
            />
          ))}
        </tbody>
      </table>
    </div>
  );
}

interface LineRowProps {
  line: LineaEntrega;
  /** The client gives back as many units, for nothing. */
  isExchanged: boolean;
  /**
   * Takes the whole line, not just the changed field, so a row has to carry over the rest.
   */
  onChange(line: LineaEntrega): void;
}

/**
 * The amount follows what is delivered, not what was ordered: 3 of 5 units at 2000 show 6000
 * beside "/5". A negative price marks a return, so 3 units at -2000 show -6000. The cause can be
 * chosen only while the line is short. Its options are drawn from `SHORT_LINE_CAUSES` in order,
 * which lets the selected index read the typed value from the same list; if the index finds
 * nothing, the former cause stays.
 */
function LineRow({ line, isExchanged, onChange }: LineRowProps) {
  return (
    <tr>
      <td>
        <b>{line.nombre}</b>
        <small>{[line.sku, line.presentacion].filter(Boolean).join(' • ')}</small>
        {line.precio < 0 && <span className="badge tag-reponer">Devolución</span>}
        {isExchanged && <span className="badge tag-reponer">Cambio</span>}
        {isShort(line) && (
          <select
            aria-label={`Motivo de ${line.nombre}`}
            value={line.causaNovedad}
            onChange={({ target }) =>
              onChange({
                ...line,
                causaNovedad: SHORT_LINE_CAUSES[target.selectedIndex] ?? line.causaNovedad,
              })
            }
          >
            {SHORT_LINE_CAUSES.map((cause) => (
              <option key={cause} value={cause}>
                {getIncidentCauseLabel(cause)}
              </option>
            ))}
          </select>
        )}
      </td>
      <td className={`num ${styles.units}`}>
        <WholeNumberInput
          kind="units"
          label={`Cantidad de ${line.nombre}`}
          value={line.cantidadEntregada}
          onType={(text) => onChange(withDelivered(line, text))}
        />
        <small>/{line.cantidadSolicitada}</small>
      </td>
      <td className={`num ${styles.worth}`}>
        {formatDeviceAmount(line.cantidadEntregada * line.precio)}
      </td>
    </tr>
  );
}
