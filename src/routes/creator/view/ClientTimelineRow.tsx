/*
 * Draws one client as a table row: identity, place, ticket, inactivity, position, channel and the
 * actions on offer. The row keeps no state; it gets the client's figures and selection through
 * props and reports clicks with the client's key or record. While the figures are awaited,
 * everything that depends on them shows '…' and the channel colours are left off, so that no
 * provisional value looks final. Because the row is memoised, a changed record must arrive as a
 * new object to be drawn again.
 */
import { Calculator, ChartColumn, Check, ClipboardX, FileText, User, UserX } from 'lucide-react';
import { type MouseEvent, memo } from 'react';
import { formatCOP } from '@/core/formatting/money';
import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { channelPalette } from '@/routes/creator/channel-rules/channelRules';
import { findRoutePosition } from '@/routes/creator/data/clientGpsStatus';
import { averageTicket } from '@/routes/creator/data/clientOrderFigures';
import { type ClientOrderFigures, clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { ClientName } from '@/routes/creator/view/ClientName';
import { InactivityBadge } from '@/routes/creator/view/InactivityBadge';
import { PositionCell } from '@/routes/creator/view/PositionCell';
import styles from './ClientList.module.css';

/** An action that is absent isn't offered: the user lacks its right. */
export interface ClientTimelineRowProps {
  /**
   * The handlers for no-sales and inactivating get this whole record, the others only its key.
   */
  cliente: Cliente;
  /** Place in the whole filtered list, from 0. */
  index: number;
  isSelected: boolean;
  isMobile: boolean;
  /**
   * Absent for a client without calculated figures; when present, the ticket bears the calculator
   * mark.
   */
  metrica?: ClientOrderFigures;
  /** The figures are on their way; so is the channel, which follows from them. */
  isAwaited: boolean;
  /** The corrected position that the creator holds for this client. */
  gpsOverride?: LatLng;
  /**
   * Shown as it stands in the badge, and it also selects the colours of the row.
   */
  canalCalculado: string;
  /**
   * The colour from the channel rules, used only where `channelPalette` has none for the channel.
   */
  colorCanal?: string;
  onGpsFix(key: string, text: string): void;
  /**
   * Also governs the tap on the whole row on mobile; without it the row doesn't react and has no
   * check button.
   */
  onToggle?(key: string): void;
  onViewKpi?(key: string): void;
  onViewNoSales?(cliente: Cliente): void;
  onViewInvoices?(key: string): void;
  onToggleActive?(cliente: Cliente): void;
}

/**
 * A fixed palette wins over the rule's colour, and grey is the last resort. The tint is the rule's
 * colour with two hex digits of opacity added: '#4f46e5' becomes '#4f46e520', about 13 % opaque.
 * This works only if rule colours are written as six-digit hex.
 */
function channelColors(channel: string, ruleColor: string | undefined) {
  const fixed = channelPalette(channel);
  return {
    '--tone': fixed?.text ?? ruleColor ?? '#4b5563',
    '--tint': fixed?.background ?? (ruleColor ? `${ruleColor}20` : '#f3f4f6'),
  };
}

/**
 * Tells whether a click landed in an input or the action cell. It tests for `Element` and not
 * `HTMLElement`, because a click on an icon has an SVG element as its target.
 */
const isOnControl = ({ target }: MouseEvent) =>
  target instanceof Element && target.closest('input, .cell-actions') !== null;

/** Memoised: hand over the same functions and records while nothing changes. */
export const ClientTimelineRow = memo(function ClientTimelineRow(props: ClientTimelineRowProps) {
  const { cliente, isSelected, isMobile, metrica, isAwaited, canalCalculado } = props;
  const { onToggle, onGpsFix, onViewKpi, onViewNoSales, onViewInvoices, onToggleActive } = props;
  const key = clientKeyOf(cliente);
  // Used only in the labels for screen readers; the visible name comes from `ClientName`.
  const name = cliente.nombre || 'cliente';
  // The visit from the figures goes before the one stored with the client, which steps in only
  // when the former is null or undefined.
  const lastVisit = metrica?.ultimaVisita ?? cliente.ultimo_visita;
  // Each `act` is undefined when its handler is, and the action cell then draws no button for it.
  // The titles double as React keys, and `label` is joined with the client's name, as in "Ver KPI
  // de" plus the name, so that the same button is told apart from row to row.
  const actions = [
    {
      Icon: ChartColumn,
      title: 'KPI Cliente',
      label: 'Ver KPI de',
      act: onViewKpi && (() => onViewKpi(key)),
    },
    {
      Icon: ClipboardX,
      title: 'No ventas',
      label: 'Ver no ventas de',
      act: onViewNoSales && (() => onViewNoSales(cliente)),
    },
    {
      Icon: FileText,
      title: 'Facturas',
      label: 'Ver facturas de',
      act: onViewInvoices && (() => onViewInvoices(key)),
    },
    {
      Icon: UserX,
      title: 'Inactivar cliente',
      label: 'Inactivar',
      act: onToggleActive && (() => onToggleActive(cliente)),
    },
  ];

  // A client with no last visit shows a ticket of 0 and `averageTicket` isn't called for it. The
  // channel colours are set as CSS variables on the row, where its cells can inherit them.
  return (
    <tr
      className={isSelected ? 'selected' : undefined}
      style={isAwaited ? undefined : channelColors(canalCalculado, props.colorCanal)}
      onClick={(event) => {
        // On mobile the whole row selects the client. Clicks on the controls bubble up to here as
        // well, so without the check the select button would toggle twice and cancel itself out.
        if (isMobile && !isOnControl(event)) onToggle?.(key);
      }}
    >
      <td className={`cell-name ${styles.identity}`}>
        <span className={styles.number}>{props.index + 1}</span>
        <ClientName client={cliente} />
      </td>
      <td className={styles.seller}>
        <User aria-hidden="true" /> {cliente.vendedor || 'N/A'}
      </td>
      <td data-label="Municipio">{cliente.ciudad || 'Sin municipio'}</td>
      <td data-label="Barrio">{cliente.barrio || 'Sin barrio'}</td>
      <td className="cell-amount">
        {isAwaited ? '…' : formatCOP(lastVisit ? averageTicket(cliente, metrica) : 0)}
        {metrica ? (
          <span className={styles.calculated} title="Calculado">
            <Calculator aria-hidden="true" />
          </span>
        ) : null}
      </td>
      <td className="cell-state">{isAwaited ? '…' : <InactivityBadge lastVisit={lastVisit} />}</td>
      <PositionCell
        source={findRoutePosition(cliente, props.gpsOverride)?.source}
        onRepair={(text) => onGpsFix(key, text)}
      />
      <td className="cell-state">
        <span className={`badge ${styles.channel}`}>{isAwaited ? '…' : canalCalculado}</span>
      </td>
      <td className="cell-actions">
        {actions.map(({ Icon, title, label, act }) =>
          act ? (
            <button
              key={title}
              className={Icon === UserX ? 'icon-btn danger' : 'icon-btn'}
              type="button"
              title={title}
              aria-label={`${label} ${name}`}
              onClick={act}
            >
              <Icon aria-hidden="true" />
            </button>
          ) : null,
        )}
        {onToggle ? (
          <button
            className={`icon-btn ${styles.select}`}
            type="button"
            aria-label={`${isSelected ? 'Deseleccionar' : 'Seleccionar'} ${name}`}
            data-selected={isSelected}
            onClick={() => onToggle(key)}
          >
            <Check aria-hidden="true" />
          </button>
        ) : null}
      </td>
    </tr>
  );
});
