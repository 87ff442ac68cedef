/*
 * Draws the settled incidents as a table in which a row can unfold its order's state timeline or
 * be deleted. The table passes `sources` and `onOutdated` on to each row; the row keeps only
 * whether it is open. Deleting goes through `deleteStateAction`, which asks first and reports the
 * outcome, so nothing is removed from the list here: the row goes when new `rows` arrive.
 */
import { useState } from 'react';
import { auditLimits } from '@/intelligence/audit-log/auditTabs';
import { deleteStateAction } from '@/intelligence/audit-log/state-actions/deleteStateAction';
import { stateActionOriginBadge } from '@/intelligence/audit-log/state-actions/stateActionBadges';
import type {
  StateActionRow,
  StateActionSources,
  StateTimelineEvent,
} from '@/intelligence/audit-log/state-actions/stateActionRecords';
import { getTimelineEventsForRow } from '@/intelligence/audit-log/state-actions/stateTimelines';
import { type AuditColumn, AuditTable } from '@/intelligence/audit-log/table/AuditTable';
import {
  DeleteCell,
  InvoiceCell,
  LongTextCell,
  MOMENT_COLUMNS,
  MomentCells,
  UnfoldCell,
  WideRow,
} from '@/intelligence/audit-log/table/auditCells';
import { Badge, OrderStateBadge } from '@/intelligence/audit-log/table/Badge';
import { Timeline } from '@/intelligence/audit-log/table/Timeline';

interface StateActionsTableProps {
  /** Newest first. */
  rows: readonly StateActionRow[];
  /**
   * What the timeline of an opened row is built from; the rows themselves are already complete.
   */
  sources: StateActionSources;
  /** A row's entry no longer exists: the entries must be read again. */
  onOutdated(): void;
}

/**
 * Must keep the order of the cells in ActionRow. The length also sets how many columns an unfolded
 * timeline spans, so a new column needs a new cell but no other change.
 */
const COLUMNS: readonly AuditColumn[] = [
  ...MOMENT_COLUMNS,
  { name: 'Factura', width: 124 },
  { name: 'Cliente', width: 168 },
  { name: 'Origen Gestión', width: 160 },
  { name: 'Estado', width: 144 },
  { name: 'Detalle' },
  { name: 'Ver', width: 112 },
  { name: 'Acciones', width: 76 },
];

export function StateActionsTable({ rows, ...rest }: StateActionsTableProps) {
  // Rows beyond the limit are not drawn. As the newest come first, it is the oldest that are left
  // out.
  return (
    <AuditTable columns={COLUMNS} minWidth={1240}>
      {rows.slice(0, auditLimits.GESTIONES_RENDER).map((row) => (
        <ActionRow key={row.id} row={row} {...rest} />
      ))}
    </AuditTable>
  );
}

const drawEvent = ({ estado, origen, usuario, detalle }: StateTimelineEvent) => (
  <>
    <OrderStateBadge state={estado} />
    <small>{origen.toUpperCase()}</small>
    <b>{usuario}</b>
    <small>{detalle}</small>
  </>
);

type ActionRowProps = Omit<StateActionsTableProps, 'rows'> & { row: StateActionRow };

/**
 * The open state belongs to the row's id through the key above, so a row stays open when the list
 * is read again or its place shifts. The timeline is computed only while the row is open, which
 * spares that work for the closed ones.
 */
function ActionRow({ row, sources, onOutdated }: ActionRowProps) {
  const [isOpen, setIsOpen] = useState(false);
  const origin = stateActionOriginBadge(row.origen);
  return (
    <>
      <tr>
        <MomentCells at={row.timestamp} />
        <InvoiceCell facturaNum={row.facturaNum} pedidoId={row.pedidoId} />
        <td>{row.clienteNombre}</td>
        <td>
          <Badge tone={origin.tone}>
            {origin.name} <span>{origin.context}</span>
          </Badge>
        </td>
        <td>
          <OrderStateBadge state={row.estadoDespues} />
        </td>
        <LongTextCell text={row.detalle} />
        <UnfoldCell
          isOpen={isOpen}
          title="Ver/Ocultar línea de tiempo de estado"
          onToggle={() => setIsOpen(!isOpen)}
        />
        <DeleteCell title="Eliminar gestión" onDelete={() => deleteStateAction(row, onOutdated)} />
      </tr>
      {isOpen && (
        <WideRow columns={COLUMNS.length}>
          <Timeline
            title={`Línea de tiempo estado · Pedido ${row.pedidoId}`}
            steps={getTimelineEventsForRow(row, sources)}
            drawCard={drawEvent}
          />
        </WideRow>
      )}
    </>
  );
}
