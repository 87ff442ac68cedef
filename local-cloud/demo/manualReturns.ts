import {
  computeReturnAmounts,
  type Devolucion,
  EMPTY_RETURN,
  withOrder,
} from '@/deliverer/reports/incidents/manualReturn';
import type { DemoOrder } from './orders';
import { type DemoWorld, pastMoment, personName } from './world';

const RETURNS = [
  {
    daysAgo: 2,
    tipoDevolucion: 'PARCIAL',
    motivoPrincipal: 'PRODUCTO_DANADO',
    motivoDetalle: 'Llegó con el empaque roto.',
  },
  {
    daysAgo: 5,
    tipoDevolucion: 'TOTAL',
    motivoPrincipal: 'PRODUCTO_VENCIDO',
    motivoDetalle: 'El vendedor lo recogió en la tienda.',
  },
  {
    daysAgo: 9,
    tipoDevolucion: 'PARCIAL',
    motivoPrincipal: 'ERROR_PEDIDO',
    motivoDetalle: 'Había pedido otra presentación.',
  },
  {
    daysAgo: 16,
    tipoDevolucion: 'TOTAL',
    motivoPrincipal: 'CAMBIO_OPINION',
    motivoDetalle: 'Lo trajo a la bodega sin abrir.',
  },
] as const;

/** Goods of earlier deliveries that came back through the office; only the newest return names its order. */
export function layOutManualReturns(world: DemoWorld, orders: readonly DemoOrder[]): void {
  for (const [index, { daysAgo, ...entered }] of RETURNS.entries()) {
    const sold = orders.findLast(
      (stop) => stop.daysAgo > daysAgo + 1 && stop.outcome?.estadoFinal === 'ENTREGADO_TOTAL',
    );
    if (!sold) continue;
    const draft = withOrder(EMPTY_RETURN, sold.order);
    const productos = draft.productos
      .slice(0, 1)
      .map((line) =>
        entered.tipoDevolucion === 'TOTAL'
          ? line
          : { ...line, cantidadDevuelta: Math.ceil(line.cantidadOriginal / 4) },
      );
    const fecha = world.calendar.day(-daysAgo);
    const at = pastMoment(world, fecha, '15:30');
    const stored: Devolucion = {
      ...draft,
      ...entered,
      ...(index > 0 && { pedidoId: '', clienteId: '' }),
      ...computeReturnAmounts(productos),
      id: `devolucion-${index + 1}`,
      fecha,
      productos,
      responsable: personName(world, 'oscar-tafur'),
      origen: 'MANUAL',
      createdAt: at,
      updatedAt: at,
    };
    world.records.put('devoluciones', stored);
  }
}
