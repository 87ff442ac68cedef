/*
 * Shows the selected client's channel, visit reason, average ticket and latest order as a list of
 * labelled figures. The visit reason comes with its own pair of colours from the priority rule,
 * while the other figures take a named tone from the stylesheet. The card keeps no state and works
 * everything out again on each render.
 */
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { MaestroItem } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import { getClientVisitPriority } from '@/core/rules/visitPriority';
import styles from './ClienteKpiCard.module.css';
import { lastOrderFigures } from './lastOrderFigures';

export interface ClienteKpiCardProps {
  cliente: Cliente;
  /**
   * The orders of all clients. The latest one of this client is picked out here, and an empty list
   * shows N/A instead of saying that nothing was bought.
   */
  allPedidos: readonly Pedido[];
  motivosVisita: readonly MaestroItem[];
}

/** The selected client in six figures. */
export function ClienteKpiCard({ cliente, allPedidos, motivosVisita }: ClienteKpiCardProps) {
  // The result serves twice below: its motivo is the text, and the object itself is passed on as
  // the colours.
  const priority = getClientVisitPriority(cliente, useWorkingMoment(), allPedidos, motivosVisita);
  const last = lastOrderFigures(cliente, allPedidos);
  const ticket = formatCOP(toFiniteNumber(cliente.ticket_promedio));
  return (
    <section className={`card ${styles.card}`} aria-label="Indicadores Cliente">
      <h2>Indicadores Cliente</h2>
      <p>Resumen comercial</p>
      <dl>
        <ClienteKpiStat label="Canal" value={cliente.canal || 'N/A'} tone="rojo" />
        <ClienteKpiStat label="Motivo Visita" value={priority.motivo} colours={priority} />
        <ClienteKpiStat label="Ticket Promedio" value={ticket} tone="azul" />
        <ClienteKpiStat label="Última Compra" value={last.amount} tone="amarillo" />
        <ClienteKpiStat label="Estado Pedido" value={last.state} tone="verde" />
        <ClienteKpiStat label="Última Visita" value={last.day} tone="rosa" />
      </dl>
    </section>
  );
}

interface ClienteKpiStatProps {
  label: string;
  /**
   * Already formatted for display, with the fallback text filled in.
   */
  value: string;
  tone?: 'rojo' | 'azul' | 'amarillo' | 'verde' | 'rosa';
  /** In place of a tone. */
  colours?: { backgroundColor: string; textColor: string };
}

/**
 * With a tone, the inline colours are undefined and React leaves them out, so the stylesheet
 * applies. With colours, the data-tone attribute is left out instead. The title repeats the value
 * for when it is cut short.
 */
function ClienteKpiStat({ label, value, tone, colours }: ClienteKpiStatProps) {
  return (
    <div
      className={styles.stat}
      data-tone={tone}
      style={{ backgroundColor: colours?.backgroundColor, color: colours?.textColor }}
    >
      <dt className="cut">{label}</dt>
      <dd className="cut" title={value}>
        {value}
      </dd>
    </div>
  );
}
