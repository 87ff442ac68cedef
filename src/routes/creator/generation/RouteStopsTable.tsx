/*
 * Renders a route's stops as a table in the order received, with Spanish placeholders for empty
 * address parts.
 */
import type { Cliente } from '@/core/records/cliente';
import { clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { ClientName } from '@/routes/creator/view/ClientName';
import styles from './ProcessedRoutePanel.module.css';

interface RouteStopsTableProps {
  /** In visiting order. */
  stops: readonly Cliente[];
  /**
   * Puts the word 'Cliente' inside the name cell, which has no `data-label` as the address cells
   * do.
   */
  isMobile: boolean;
}

/**
 * The number shown is the array place plus 1, so the first stop is 1 and a reordered array
 * renumbers itself. Rows are keyed by client, so a client may occur just once among the stops.
 */
export function RouteStopsTable({ stops, isMobile }: RouteStopsTableProps) {
  return (
    <div className={`table-frame ${styles.stops}`}>
      <table className="record-table">
        <thead>
          <tr>
            {['#', 'Cliente', 'Dirección', 'Barrio', 'Ciudad'].map((heading) => (
              <th key={heading}>{heading}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {stops.map((stop, place) => (
            <tr key={clientKeyOf(stop)}>
              <td className={styles.place}>
                <span>{place + 1}</span>
              </td>
              <td className="cell-name">
                {isMobile ? <small>Cliente</small> : null}
                <ClientName client={stop} />
              </td>
              <td data-label="Dirección">{stop.direccion || 'Sin dirección'}</td>
              <td data-label="Barrio">{stop.barrio || 'Sin barrio'}</td>
              <td data-label="Ciudad">{stop.ciudad || 'Sin ciudad'}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
