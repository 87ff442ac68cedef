/*
 * Shows the edited invoices as a table with one row per order, which unfolds to the full history
 * of its edits. The rows come ready made and sorted; this code caps how many are drawn, marks up
 * the summary text and keeps track of which rows are open. The catalog maps are only passed
 * through to EditHistory.
 */
import { Fragment, useState } from 'react';
import type { AuditCatalogMaps } from '@/intelligence/audit-log/auditCatalog';
import { auditLimits } from '@/intelligence/audit-log/auditTabs';
import { EditHistory } from '@/intelligence/audit-log/invoice-edits/EditHistory';
import type { FacturaEditada } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import { type AuditColumn, AuditTable } from '@/intelligence/audit-log/table/AuditTable';
import {
  InvoiceCell,
  LongTextCell,
  MOMENT_COLUMNS,
  MomentCells,
  UnfoldCell,
  WideRow,
} from '@/intelligence/audit-log/table/auditCells';
import { Badge, OrderStateBadge } from '@/intelligence/audit-log/table/Badge';

interface EditedInvoicesTableProps {
  /** Newest first. */
  rows: readonly FacturaEditada[];
  maps: AuditCatalogMaps;
}

/**
 * The order must match the cells that InvoiceRow draws, and the length also sets how many columns
 * the unfolded row spans.
 */
const COLUMNS: readonly AuditColumn[] = [
  ...MOMENT_COLUMNS,
  { name: 'Factura', width: 124 },
  { name: 'Cliente' },
  { name: 'Último editor', width: 124 },
  { name: 'Estado', width: 176 },
  { name: '# Ediciones', width: 84, isFigure: true },
  { name: 'Resumen Última Edición', width: 204 },
  { name: 'Detalle', width: 112 },
];

/**
 * Must equal the labels that summaryOf in editedInvoices.ts writes, letter for letter, or the
 * values lose their bold type.
 */
const BOLD_LABELS = ['Total', 'Movimientos detectados'];

export function EditedInvoicesTable({ rows, maps }: EditedInvoicesTableProps) {
  // Since the rows come newest first, cutting the list at this length drops the oldest ones. The
  // note above the table then tells the full number.
  const most = auditLimits.EDICIONES_RENDER;
  return (
    <>
      {rows.length > most && (
        <p className="muted on-ground">
          Mostrando {most} de {rows.length} facturas editadas (más recientes) para mantener fluidez.
        </p>
      )}
      <AuditTable columns={COLUMNS} minWidth={1240}>
        {rows.slice(0, most).map((row) => (
          <InvoiceRow key={row.id} row={row} maps={maps} />
        ))}
      </AuditTable>
    </>
  );
}

function InvoiceRow({ row, maps }: { row: FacturaEditada; maps: AuditCatalogMaps }) {
  // Held per row, so several can be open at once. The history is mounted only while its row is
  // open.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <tr>
        <MomentCells at={row.timestamp} />
        <InvoiceCell facturaNum={row.facturaNum} pedidoId={row.pedidoId} />
        <td>{row.clienteNombre}</td>
        <td>{row.usuario}</td>
        <td>
          <OrderStateBadge state={row.estado} />
        </td>
        <td className="num">
          <Badge tone="indigo">{row.numEdiciones}</Badge>
        </td>
        <LongTextCell text={row.resumen}>
          {row.resumen.split(' | ').map((part, place) => {
            // "Items: 3" gives the label "Items" and the value "3". The separators removed by the
            // two splits are put back when drawing.
            const [label = '', value] = part.split(': ');
            return (
              <Fragment key={label}>
                {place > 0 && ' | '}
                {label}: {BOLD_LABELS.includes(label) ? <b>{value}</b> : value}
              </Fragment>
            );
          })}
        </LongTextCell>
        <UnfoldCell isOpen={isOpen} onToggle={() => setIsOpen(!isOpen)} />
      </tr>
      {isOpen && (
        <WideRow columns={COLUMNS.length}>
          <EditHistory edits={row.editHistory} maps={maps} />
        </WideRow>
      )}
    </>
  );
}
