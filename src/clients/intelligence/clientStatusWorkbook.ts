/*
 * Builds the spreadsheet that shows how each client stands. Orders are grouped by client once,
 * then every client becomes a row with totals, last purchase and a state, and the rows are sorted
 * by that state before `downloadClientStatus` writes them to a dated file. `COLUMNS` ties it
 * together: its keys give the row type and the header, its values the widths.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { downloadWorkbook } from '@/core/files/spreadsheet';
import { mapWithYields } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { groupByClient, newestFirst } from './clientOrders';
import { daysSince, FOUR_WEEKS, NEVER, orderedBetween } from './clientRhythm';

/** In the order of the rows. */
const STATES = ['INACTIVO', 'EN RIESGO', 'SIN COMPRAS', 'ACTIVO'] as const;

type ClientState = (typeof STATES)[number];

/** Heads with their widths in characters. */
const COLUMNS = {
  Codigo: 10,
  Cliente: 30,
  Negocio: 20,
  Zona: 12,
  Canal: 12,
  'Total Compras': 14,
  'Num Pedidos': 10,
  'Ticket Prom': 12,
  'Ult. Compra': 12,
  'Dias Sin Compra': 14,
  'Compras 4Sem': 12,
  ALERTA: 12,
};

/**
 * A key added to `COLUMNS` has to be filled in `clientStatusRows` too, or the types no longer fit.
 */
export type ClientStatusRow = Record<keyof typeof COLUMNS, string | number> & {
  ALERTA: ClientState;
};

function stateOf(orderCount: number, days: number): ClientState {
  // Has to come first: without orders `days` is `NEVER`, 999, which would pass for INACTIVO.
  if (!orderCount) return 'SIN COMPRAS';
  if (days > 60) return 'INACTIVO';
  return days > 30 ? 'EN RIESGO' : 'ACTIVO';
}

/** One row a client, those that need attention first. Works in slices, as it reads the date of every order. */
export async function clientStatusRows(
  clientes: readonly Cliente[],
  allOrders: readonly Pedido[],
  now: number,
): Promise<ClientStatusRow[]> {
  const ordersByClient = groupByClient(allOrders);
  const rows = await mapWithYields(clientes, (client): ClientStatusRow => {
    // A client without orders gets an empty list and still a row; `orders[0]` below relies on the
    // newest being first.
    const orders = newestFirst(ordersByClient.get(client.codigo) ?? []);
    const sum = orders.reduce((total, order) => total + (Number(order.total) || 0), 0);
    const lastOrder = orders[0]?.fecha;
    const days = daysSince(lastOrder, now);
    return {
      Codigo: client.codigo,
      Cliente: client.nombre,
      Negocio: client.nombre_negocio || '',
      Zona: client.ruta || client.zona || client.ciudad || '',
      Canal: client.canal || '',
      'Total Compras': sum,
      'Num Pedidos': orders.length,
      'Ticket Prom': orders.length ? Math.round(sum / orders.length) : 0,
      'Ult. Compra': lastOrder || 'Nunca',
      'Dias Sin Compra': days === NEVER ? 'N/A' : days,
      'Compras 4Sem': orderedBetween(orders, now - FOUR_WEEKS),
      ALERTA: stateOf(orders.length, days),
    };
  });
  // The sort is stable, so clients of one state keep the order they had among themselves.
  return rows.sort((a, b) => STATES.indexOf(a.ALERTA) - STATES.indexOf(b.ALERTA));
}

export async function downloadClientStatus(
  clientes: readonly Cliente[],
  allOrders: readonly Pedido[],
): Promise<void> {
  await downloadWorkbook(`Clientes360_${todayLocalISODate()}.xlsx`, [
    {
      name: 'Clientes360',
      rows: await clientStatusRows(clientes, allOrders, Date.now()),
      header: Object.keys(COLUMNS),
      widths: Object.values(COLUMNS),
    },
  ]);
}
