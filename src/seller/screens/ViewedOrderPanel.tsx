import { useEffect, useRef } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { type Cliente, createClientDefaults } from '@/core/records/cliente';
import { unitsByQtyOrOlderName } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { distinctTexts, firstFilledText } from '@/core/text/trimmedText';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import { normalizeOrderLines } from '@/seller/order/orderLines';
import styles from '@/seller/screens/orderLayout.module.css';

export interface ViewedOrderPanelProps {
  order: Pedido;
  clientes: readonly Cliente[];
  catalogo: Producto[];
  onClose(): void;
}

const changeNothing = () => {};

function linesOf({ items, lineas, productos }: Pedido): ItemPedido[] {
  const stored = [items, lineas, productos].find((list) => list?.length) ?? [];
  return normalizeOrderLines(
    stored.map((line) => {
      const qty = unitsByQtyOrOlderName(line);
      return { ...line, qty, subtotal: line.subtotal ?? toFiniteNumber(line.precio) * qty };
    }),
  );
}

/** For a client that the seller doesn't hold. Older orders have the contact on a second line of the name. */
function clientAsNamedBy(order: Pedido): Cliente {
  const [business = 'Cliente', contact] = distinctTexts((order.clienteNombre ?? '').split('\n'));
  return {
    ...createClientDefaults(),
    codigo: order.clienteId ?? '',
    nombre: firstFilledText(order.clienteNombreContacto, contact, business),
    nombre_negocio: business,
    lista_precios: 'IBAGUE',
    canal: 'SIN CLASIFICAR',
    ciudad: order.ciudad ?? '',
  };
}

/** One order, to be read only. */
export function ViewedOrderPanel({ order, clientes, catalogo, onClose }: ViewedOrderPanelProps) {
  const panel = useRef<HTMLElement>(null);
  // The order may have been chosen far down the list.
  useEffect(() => {
    panel.current?.focus({ preventScroll: true });
    panel.current?.scrollIntoView({ block: 'start' });
  }, []);

  const lines = linesOf(order);
  const client =
    clientes.find(({ codigo }) => codigo === order.clienteId) ?? clientAsNamedBy(order);
  return (
    <section className={styles.viewed} ref={panel} tabIndex={-1} aria-label="Detalle del pedido">
      <button className="btn small" type="button" onClick={() => onClose()}>
        Cerrar
      </button>
      <OrderInvoiceCard
        // The office's locked card without its buttons is the one that offers nothing.
        isAdminEditMode
        isOrdenLocked
        hideAdminFooterActions
        selected={client}
        currentListaPrecios={client.lista_precios}
        catalogo={catalogo}
        ofertas={[]}
        ordenActual={lines}
        detalleFinal={lines}
        totalFinal={toFiniteNumber(order.total)}
        facturaNum={order.facturaNum || order.id}
        fechaFactura={firstFilledText(order.fecha, order.fechaPedido)}
        horaFactura={order.hora}
        visitaComentario={firstFilledText(order.comentario, order.notas)}
        handleRemoveLine={changeNothing}
        handleAgregarOfertaGlobal={changeNothing}
        handleViewOfferImage={changeNothing}
        handleGuardarPedido={changeNothing}
      />
    </section>
  );
}
