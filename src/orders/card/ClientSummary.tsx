import { Eye, Gauge, type LucideIcon, MapPin, PencilLine } from 'lucide-react';
import type { CSSProperties, SyntheticEvent } from 'react';
import type { Cliente } from '@/core/records/cliente';
import { foldText } from '@/core/text/foldText';
import styles from '@/orders/card/ClientSummary.module.css';
import type { OrderInvoiceCardProps } from '@/orders/card/orderCardProps';

export interface ClientSummaryProps
  extends Pick<
    OrderInvoiceCardProps,
    'handleOpenClientEdit' | 'handleOpenClientView' | 'onViewClientKpi' | 'handleOpenClientMap'
  > {
  client: Cliente;
  priceList?: string;
  /** Position of the client in the day's route, from 0. */
  routePosition: number;
  hasActions: boolean;
  isNarrow: boolean;
  /** Folded away on a phone, save for what a pull has brought back (0 to 1). */
  isSearching: boolean;
  searchProgress: number;
}

/** Neighbours on a route look different. */
const COLOURS = [
  { background: '#EBF5FF', color: '#1F618D' },
  { background: '#E8F8F5', color: '#1D8348' },
  { background: '#F6EEF8', color: '#76448A' },
  { background: '#FEF9E7', color: '#B7950B' },
];

const needsElectronicInvoice = ({ exige }: Cliente) => foldText(exige) === 'factura electronica';

function listFacts(client: Cliente, priceList: string | undefined): [string, string][] {
  const { nombre, nombre_negocio, nit, direccion, ciudad, celular } = client;
  const barrio = client.barrio?.trim();
  const horario = client.horario_recepcion?.trim();
  const facts: [string, string][] = [];
  if (nombre && nombre_negocio && nombre !== nombre_negocio) facts.push(['Cliente:', nombre]);
  if (nit) facts.push(['NIT:', nit]);
  facts.push(['Dirección:', [direccion, ciudad && `(${ciudad})`].filter(Boolean).join(' ')]);
  if (barrio) facts.push(['Barrio:', barrio]);
  facts.push(['Celular:', celular || 'N/A'], ['Lista:', priceList || 'N/A']);
  if (horario) facts.push(['Horario recepción:', horario]);
  if (needsElectronicInvoice(client)) facts.push(['Tipo factura:', 'Factura electronica']);
  return facts;
}

/** CSS pixels that a pull brings back bit by bit. */
function getReservedHeight(client: Cliente, hasActions: boolean): number {
  const height = needsElectronicInvoice(client) ? 174 : client.barrio?.trim() ? 164 : 158;
  return hasActions ? Math.max(height, 166) : height;
}

function unfold(progress: number, height: number): CSSProperties {
  return {
    maxHeight: height * progress,
    marginBottom: 10 * progress,
    opacity: progress,
    transform: `translateY(${4 * progress - 4}px) scale(${0.99 + 0.01 * progress})`,
  };
}

export function ClientSummary(props: ClientSummaryProps) {
  const { client, isSearching, searchProgress } = props;
  const hasActions = props.hasActions && !!client.codigo;
  const isFolded = props.isNarrow && isSearching;
  const colours = COLOURS[props.routePosition % COLOURS.length];
  const pulled =
    isFolded && searchProgress > 0
      ? unfold(searchProgress, getReservedHeight(client, hasActions))
      : undefined;
  const look = isFolded ? (pulled ? styles.pulled : styles.folded) : '';

  return (
    <section
      className={`${styles.summary} ${look}`}
      style={{ ...colours, ...pulled }}
      aria-label="Cliente"
      inert={isFolded}
    >
      <div className={styles.inside}>
        <div className={styles.content}>
          <div>
            <h3>{client.nombre_negocio || client.nombre}</h3>
            <dl>
              {listFacts(client, props.priceList).map(([name, value]) => (
                <div key={name}>
                  <dt>{name}</dt>
                  <dd>{value}</dd>
                </div>
              ))}
            </dl>
          </div>
          {hasActions && <ClientActions {...props} />}
        </div>
      </div>
    </section>
  );
}

function ClientActions(props: ClientSummaryProps) {
  const key = props.client.codigo || props.client.id || '';
  const { handleOpenClientEdit, handleOpenClientView, onViewClientKpi, handleOpenClientMap } =
    props;
  const actions: [label: string, title: string, Icon: LucideIcon, act?: () => void][] = [
    ['Editar cliente', 'Editar Cliente', PencilLine, handleOpenClientEdit],
    ['Ver detalles del cliente', 'Ver Detalles del Cliente', Eye, handleOpenClientView],
    [
      'Ver KPI del cliente',
      'Ver KPI del cliente',
      Gauge,
      onViewClientKpi && (() => onViewClientKpi(key)),
    ],
    [
      'Abrir ruta del cliente',
      'Abrir GPS del cliente',
      MapPin,
      handleOpenClientMap && (() => handleOpenClientMap(null, key)),
    ],
  ];
  const offered = actions.filter(([, , , act]) => act);
  const keepInside = (event: SyntheticEvent) => event.stopPropagation();
  return (
    <nav className={styles.actions} aria-label="Acciones del cliente" onTouchStart={keepInside}>
      {offered.map(([label, title, Icon, act]) => (
        <button
          key={label}
          className="icon-btn"
          type="button"
          aria-label={label}
          title={title}
          onClick={(event) => {
            event.preventDefault();
            event.stopPropagation();
            act?.();
          }}
        >
          <Icon aria-hidden="true" />
        </button>
      ))}
    </nav>
  );
}
