/*
 * Lists a client's orders in two tabs, a timeline and a detailed table, under a heading with a
 * switch that shortens the list. The chosen tab and the expanded flag are held once in the parent
 * component, which cuts the orders and passes the result to whichever list is active. The lists
 * themselves are stateless. Orders have to arrive newest first, because shortening keeps the front
 * of the array.
 */
import { CalendarDays, Table2 } from 'lucide-react';
import { useState } from 'react';
import { EmptyState } from '@/controls/EmptyState';
import { TabMenu } from '@/controls/TabMenu';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { orderUnits } from './clientAnalysis';
import type { ClientOrders } from './clientOrders';
import styles from './InteligenciaClientes.module.css';
import { formatLongDate, formatPesos, shortOrderNumber } from './intelligenceFormats';

type HistoryTab = 'timeline' | 'kardex';

/**
 * `as const` keeps the ids as literal types, so they fit `HistoryTab` instead of widening to
 * string.
 */
const TABS = [
  { id: 'timeline', label: 'Linea de Tiempo', icon: <CalendarDays aria-hidden="true" /> },
  { id: 'kardex', label: 'Kardex Detallado', icon: <Table2 aria-hidden="true" /> },
] as const;

/** Orders that stay when the list is collapsed. */
const COLLAPSED: Record<HistoryTab, number> = { timeline: 10, kardex: 15 };

/** The client's orders, newest first, as a timeline and as a table. */
export function PurchaseHistory({ orders }: { orders: ClientOrders }) {
  const [tab, setTab] = useState<HistoryTab>('timeline');
  // One flag serves both tabs, so a list collapsed in one is still collapsed after switching to
  // the other.
  const [isExpanded, setIsExpanded] = useState(true);
  // The limit follows the tab although the flag doesn't. With 12 orders and the flag off, the
  // timeline shows 10 and the table all 12. The switch appears only above the limit, so exactly 10
  // orders bring no button to the timeline.
  const limit = COLLAPSED[tab];
  const shown = isExpanded ? orders : orders.slice(0, limit);
  const isTimeline = tab === 'timeline';
  // The capital matters, as JSX takes a lower-case name for an HTML tag. Both lists are declared
  // at module level, so a render doesn't remount the active one; only a change of tab swaps them.
  const List = isTimeline ? Timeline : Kardex;
  return (
    <>
      <TabMenu<HistoryTab>
        tabs={TABS}
        active={tab}
        onSelect={setTab}
        label="Historial del cliente"
      />
      <section className="card">
        <header className="card-header">
          <h2 className="card-title">
            {isTimeline ? 'Historial de Compras' : 'Kardex de Compras'}
          </h2>
          {orders.length > limit ? (
            <button
              className="btn small"
              type="button"
              aria-expanded={isExpanded}
              onClick={() => setIsExpanded(!isExpanded)}
            >
              {isExpanded ? 'Ver menos' : `Ver todo - ${orders.length}`}
            </button>
          ) : null}
        </header>
        {orders.length ? (
          <List orders={shown} />
        ) : (
          <EmptyState
            list="orders"
            message={isTimeline ? 'Sin compras registradas' : 'Sin compras'}
          />
        )}
      </section>
    </>
  );
}

/**
 * The product count is the number of order lines, 0 when `items` is missing, while the units are
 * summed over those lines. Three lines of 4 units bought read "3 productos - 12 uds"; a returned
 * line adds to the first number but not to the second.
 */
function Timeline({ orders }: { orders: ClientOrders }) {
  return (
    <ol className={styles.timeline}>
      {orders.map((order) => (
        <li key={order.id}>
          <div>
            <strong>{shortOrderNumber(order)}</strong>
            <small>{formatLongDate(order.fecha)}</small>
            <small>
              {`${order.items?.length ?? 0} productos - ${formatDeviceCount(orderUnits(order))} uds`}
            </small>
          </div>
          <b>{formatPesos(order.total)}</b>
        </li>
      ))}
    </ol>
  );
}

/**
 * Keys are upper case because the lookup converts the state first, so "Entregado" and "ENTREGADO"
 * get the same tone. States not listed, "N/A" included, fall back to "scheduled".
 */
const STATE_TONES = new Map([
  ['ENTREGADO', 'ok'],
  ['PENDIENTE', 'waiting'],
]);

/**
 * The seller column falls back from the seller's name to `creado_por` and then to a dash; with
 * `||` an empty name is passed over as well.
 */
function Kardex({ orders }: { orders: ClientOrders }) {
  return (
    <div className="inv-table-wrap">
      <table className={`inv-table ${styles.kardex}`}>
        <thead>
          <tr>
            <th scope="col">Fecha</th>
            <th scope="col">Factura</th>
            <th scope="col">Vendedor</th>
            <th className="num" scope="col">
              Items
            </th>
            <th className="num" scope="col">
              Uds
            </th>
            <th className="num" scope="col">
              Total
            </th>
            <th scope="col">Estado</th>
          </tr>
        </thead>
        <tbody>
          {orders.map((order) => {
            // The fallback has to come before `toUpperCase`, which would throw on a missing state.
            // The pill shows the state as stored; only the tone lookup uses capitals.
            const state = order.estado || 'N/A';
            return (
              <tr key={order.id}>
                <td>
                  <b>{formatLongDate(order.fecha)}</b>
                </td>
                <td>
                  <code>{shortOrderNumber(order)}</code>
                </td>
                <td>{order.vendedorNombre || order.creado_por || '-'}</td>
                <td className="num">{order.items?.length ?? 0}</td>
                <td className="num">{formatDeviceCount(orderUnits(order))}</td>
                <td className="num">{formatPesos(order.total)}</td>
                <td>
                  <span className={`pill ${STATE_TONES.get(state.toUpperCase()) ?? 'scheduled'}`}>
                    {state}
                  </span>
                </td>
              </tr>
            );
          })}
        </tbody>
      </table>
    </div>
  );
}
