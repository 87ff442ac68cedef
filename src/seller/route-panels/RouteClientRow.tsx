import { Clock, Gauge, Plus, Trash2 } from 'lucide-react';
import { memo, useRef } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatCOP } from '@/core/formatting/money';
import { foldText } from '@/core/text/foldText';
import { safeCall } from '@/seller/route-panels/safeCall';
import { formatLastPurchaseDate, interactionKind } from './lastInteraction';
import styles from './RouteClientRow.module.css';
import type { RouteListRow } from './routeListRows';
import {
  type BadgeColor,
  channelBadgeColor,
  placeBadgeColor,
  segmentBadgeColor,
  WHITE,
} from './routeRowColours';
import { shownVisitClass } from './routeVisitStatus';
import { useRowSwipe } from './useRowSwipe';

/** Each receives the client's `codigo`, else the row's `cliente_id`. */
export interface RouteRowHandlers {
  /** Its button shows only when given, like that of the history. */
  onViewClientKpi?(clientId: string): void;
  onViewClientHistory?(clientId: string): void;
  onAddClientToRoute?(clientId: string): void;
  onRemoveClientFromRoute?(clientId: string): void;
}

export interface RouteClientRowProps extends RouteRowHandlers {
  row: RouteListRow;
  /** Stands above the first row of a section. */
  sectionLabel?: string;
  isNarrow: boolean;
  isSelected: boolean;
  /** Its adding or removing is under way. */
  isPending: boolean;
  /** Pixels; holds while the row is selected on a phone. */
  swipeOffset: number;
  onSwipeRest(rowKey: string, offset: number): void;
  selectRouteClient(clientId: string): void;
}

/** One client of the list: a card on a phone, a line of a table on a desk. */
export const RouteClientRow = memo(function RouteClientRow(props: RouteClientRowProps) {
  const { row, isNarrow, isSelected, isPending, onViewClientKpi, onViewClientHistory } = props;
  const clientId = row.codigo || row.cliente_id;
  const status = shownVisitClass(row.visitStatus);
  const isOutside = row.visitStatus.class === 'muted';
  const title = row.nombre_negocio || row.nombre_contacto || row.cliente || 'CLIENTE';
  const onChangeRoute = isOutside ? props.onAddClientToRoute : props.onRemoveClientFromRoute;
  // A merchandiser's visits are the office's to change.
  const canSwipe = isNarrow && isSelected && !!onChangeRoute;
  const offset = canSwipe ? props.swipeOffset : 0;
  const changeRoute = safeCall(onChangeRoute);
  const rest = (at: number) => props.onSwipeRest(row.cliente_id, at);

  const card = useRef<HTMLDivElement>(null);
  useRowSwipe(card, {
    enabled: canSwipe,
    offset,
    onRest: rest,
    onTap: () => props.selectRouteClient(clientId),
  });

  const kpiButton = onViewClientKpi && (
    <button
      className={`icon-btn ${styles.kpi}`}
      type="button"
      title="Ver KPI del cliente"
      onClick={() => safeCall(onViewClientKpi)(clientId)}
    >
      <Gauge aria-hidden="true" />
    </button>
  );

  return (
    <li className={styles.item}>
      {props.sectionLabel && (
        <p className={styles.section} data-outside={isOutside || undefined}>
          {props.sectionLabel}
        </p>
      )}
      <div className={styles.track}>
        <div
          ref={card}
          className={styles.stop}
          data-status={status}
          data-selected={isSelected || undefined}
          style={{ '--swipe': `${offset}px` }}
        >
          {isOutside ? (
            <button
              className={`${styles.disc} ${styles.add}`}
              type="button"
              title="Agregar a la ruta del día"
              disabled={isPending}
              onClick={() => changeRoute(clientId)}
            >
              {isPending ? <BusyDots /> : <Plus aria-hidden="true" />}
            </button>
          ) : (
            <span className={styles.disc}>{row.originalIndex}</span>
          )}
          <div className={styles.who}>
            <button type="button" data-row-face aria-pressed={isSelected}>
              <b title={title}>{title}</b>
              {row.nombre_contacto !== title && <small>{row.nombre_contacto}</small>}
              {isNarrow && <LastInteraction row={row} />}
            </button>
            {!isNarrow && kpiButton}
          </div>
          <RowBadges row={row} status={status} isNarrow={isNarrow} />
          {isNarrow && (
            <p className={styles.ticket}>
              <small>TICKET</small>
              {formatCOP(Math.max(0, row.ticketPromedio))}
            </p>
          )}
          <div className={styles.tools}>
            {isNarrow && kpiButton}
            {onViewClientHistory && (
              <button
                className={`icon-btn ${styles.history}`}
                type="button"
                title="Ver Historial de Visitas"
                onClick={() => safeCall(onViewClientHistory)(clientId)}
              >
                <Clock aria-hidden="true" />
              </button>
            )}
          </div>
        </div>
        {canSwipe && (
          <button
            className={styles.action}
            type="button"
            title={isOutside ? 'Agregar a la ruta actual' : 'Quitar de la ruta'}
            data-adds={isOutside || undefined}
            disabled={isPending}
            onClick={() => {
              changeRoute(clientId);
              rest(0);
            }}
          >
            {isOutside ? <Plus aria-hidden="true" /> : <Trash2 aria-hidden="true" />}
          </button>
        )}
      </div>
    </li>
  );
});

function BusyDots() {
  return (
    <span className={styles.dots} role="status" aria-label="Actualizando ruta">
      <i />
      <i />
      <i />
    </span>
  );
}

function LastInteraction({ row }: { row: RouteListRow }) {
  const isAwaited = useIsAwaited('orders') && !row.ultimaCompra;
  const day = isAwaited ? '…' : formatLastPurchaseDate(row.ultimaCompra);
  const when = [day, row.ultimaInteraccionHora];
  return (
    <small className={styles.last} data-kind={interactionKind(row.ultimaInteraccionTipo)}>
      {when.filter(Boolean).join(' · ')}
    </small>
  );
}

const STATUS_ON_CARD = new Map([
  ['ok', 'COMPRÓ'],
  ['no-venta', 'NO VENTA'],
]);

function RowBadges(props: { row: RouteListRow; status: string; isNarrow: boolean }) {
  const { row, status, isNarrow } = props;
  const segmentName = row.segmento.trim() ? row.segmento : 'N/A';
  const segment = <Badge text={segmentName} colours={segmentBadgeColor(segmentName)} />;
  const town = row.municipio || row.ciudad;
  const reason = foldText(row.motivoNoVenta) === 'no venta' ? '' : row.motivoNoVenta;
  const reasonBadge = reason && (
    <span className={styles.reason} title={`Motivo no venta: ${reason}`}>
      {reason}
    </span>
  );
  const statusText = (isNarrow && STATUS_ON_CARD.get(status)) || row.visitStatus.status;
  return (
    <>
      <p className={styles.ribbons}>
        <Badge text={row.canal} colours={channelBadgeColor(row.canal)} />
        {isNarrow && segment}
      </p>
      <p className={styles.tags}>
        {!isNarrow && reasonBadge}
        {!isNarrow && segment}
        <Badge text={town} colours={placeBadgeColor(town, 'municipio')} />
        <Badge text={row.barrio} colours={placeBadgeColor(row.barrio, 'barrio')} />
        <span className={styles.status}>{statusText}</span>
        {isNarrow && reasonBadge}
      </p>
    </>
  );
}

function Badge({ text, colours }: { text: string; colours: BadgeColor }) {
  if (!text) return null;
  return (
    <span
      className={colours.color === WHITE ? styles.onBright : undefined}
      style={{ '--badge-bg': colours.background, '--badge-text': colours.color }}
      title={text}
    >
      {text}
    </span>
  );
}
