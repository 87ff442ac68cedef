/*
 * Renders the head of a client's page: an identity card with contact data, chips and the lifetime
 * total, and a row of figures about the orders behind that total. Both components are pure
 * functions of their props; the summary and rhythm arrive already calculated, so only formatting
 * and fallbacks happen here. Actions travel the other way, as callbacks that receive the client
 * code.
 */
import { FileText, MapPin, Pencil, Phone, TrendingDown, TrendingUp } from 'lucide-react';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import type { Cliente } from '@/core/records/cliente';
import type { ClientAnalysis, ClientSummary } from './clientAnalysis';
import styles from './InteligenciaClientes.module.css';
import { formatPesos } from './intelligenceFormats';

export interface ClientCardProps {
  client: Cliente;
  summary: ClientSummary;
  /**
   * Each button appears only when its callback is given, and the row that holds them goes away
   * when both are absent.
   */
  onViewInvoices?(clientCode: string): void;
  onEdit?(clientCode: string): void;
}

/** Who the client is, and all that they ever bought. */
export function ClientCard({ client, summary, onViewInvoices, onEdit }: ClientCardProps) {
  const { codigo, ruta, canal, segmento, categoria_cliente } = client;
  // Chips are keyed by field rather than by text, so keys stay unique when channel and segment
  // hold the same word. Blank fields drop out, but the ID chip stays because its prefix makes the
  // text non-empty. `categoria_cliente` fills in when `segmento` is blank.
  const chips = Object.entries({
    id: `ID: ${codigo}`,
    ruta,
    canal,
    segmento: segmento || categoria_cliente,
  }).filter(([, text]) => text);
  return (
    <section className={`card ${styles.client}`}>
      <div>
        <h2>{client.nombre}</h2>
        {client.nombre_negocio ? <p>{client.nombre_negocio}</p> : null}
        <ul className={styles.details}>
          {client.direccion ? (
            <li>
              <MapPin aria-hidden="true" />
              {client.direccion}
            </li>
          ) : null}
          {client.celular ? (
            <li>
              <Phone aria-hidden="true" />
              {client.celular}
            </li>
          ) : null}
          {client.nit ? <li>NIT: {client.nit}</li> : null}
        </ul>
        <p className={styles.chips}>
          {chips.map(([kind, chip]) => (
            <span key={kind} className="badge">
              {chip}
            </span>
          ))}
        </p>
      </div>
      <div className={styles.total}>
        <strong>{formatPesos(summary.totalCompras)}</strong>
        <small>total historico</small>
        {onViewInvoices || onEdit ? (
          <div>
            {onViewInvoices ? (
              <button className="btn small" type="button" onClick={() => onViewInvoices(codigo)}>
                <FileText aria-hidden="true" />
                Facturas
              </button>
            ) : null}
            {onEdit ? (
              <button className="btn small" type="button" onClick={() => onEdit(codigo)}>
                <Pencil aria-hidden="true" />
                Editar
              </button>
            ) : null}
          </div>
        ) : null}
      </div>
    </section>
  );
}

export function FigureCards({ summary, rhythm }: Pick<ClientAnalysis, 'summary' | 'rhythm'>) {
  // Without a rhythm the trend counts as 0 and shows as "+0%" with the rising arrow. A negative
  // number brings its own minus sign, so only the plus has to be added: 20 gives "+20%", -30 gives
  // "-30%".
  const trend = rhythm?.tend ?? 0;
  const isRising = trend >= 0;
  const Arrow = isRising ? TrendingUp : TrendingDown;
  // A frequency of 0, as for orders that all fall on one day, becomes a dash just like a missing
  // rhythm, which is why that row uses `||` and not `??`.
  const figures = [
    ['Pedidos', summary.totalPedidos, 'total historico'],
    ['Ticket Prom', formatPesos(summary.ticketPromedio), 'por pedido'],
    ['Unidades', formatDeviceCount(summary.totalUnidades), 'compradas'],
    ['Productos', summary.productosUnicos, 'diferentes'],
    ['Frecuencia', rhythm?.frecuenciaPromedio || '-', 'dias entre compras'],
  ];
  return (
    <dl className={styles.figures}>
      {figures.map(([label, value, caption]) => (
        <div key={label} className="card">
          <dt>{label}</dt>
          <dd>{value}</dd>
          <dd>{caption}</dd>
        </div>
      ))}
      <div className="card">
        <dt>Tendencia</dt>
        <dd className={isRising ? styles.rising : styles.falling}>
          {`${isRising ? '+' : ''}${trend}%`}
          <Arrow aria-hidden="true" />
        </dd>
        <dd>vs mes anterior</dd>
      </div>
    </dl>
  );
}
