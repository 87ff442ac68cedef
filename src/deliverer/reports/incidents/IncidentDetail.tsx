/*
 * Shows one incident in a modal: its three amounts, its causes and observations, then a table of
 * its lines. An incident that carries a stored return differs in two ways: the footer gains an
 * edit button, and the table speaks of returned units instead of delivered ones. All figures
 * arrive computed in the row; here they are just formatted.
 */
import { Modal } from '@/controls/Modal';
import { formatCOP } from '@/core/formatting/money';
import { Figures } from '@/deliverer/home/Figures';
import type { IncidentLine } from '@/deliverer/reports/incidents/deliveryIncidents';
import { INCIDENT_TYPES, incidentCauseLabel } from '@/deliverer/reports/incidents/incidentCauses';
import type { IncidentRow } from '@/deliverer/reports/incidents/incidentRows';
import type { Devolucion } from '@/deliverer/reports/incidents/manualReturn';
import { type ReportColumn, ReportTable } from '@/deliverer/reports/ReportTable';

export interface IncidentDetailProps {
  incident: IncidentRow;
  /**
   * Gets the stored return itself, not the row built from it.
   */
  onEdit(stored: Devolucion): void;
  onClose(): void;
}

/**
 * The lines of a return hold in `cantidadEntregada` what the client kept, so the returned units
 * are the difference: 10 had and 7 kept shows 3.
 */
const lineColumns = (isReturn: boolean): ReportColumn<IncidentLine>[] => [
  { title: 'Producto', kind: 'text', cell: ({ nombre, sku }) => <b>{nombre || sku || '-'}</b> },
  {
    title: isReturn ? 'Original' : 'Pedido',
    kind: 'amount',
    cell: (line) => line.cantidadSolicitada,
  },
  isReturn
    ? {
        title: 'Devuelta',
        kind: 'amount',
        cell: (line) => line.cantidadSolicitada - line.cantidadEntregada,
      }
    : { title: 'Entregado', kind: 'amount', cell: (line) => line.cantidadEntregada },
  { title: 'Precio', kind: 'amount', cell: ({ precio }) => formatCOP(precio) },
  { title: 'Motivo', cell: ({ causaNovedad }) => incidentCauseLabel(causaNovedad) || '-' },
];

export function IncidentDetail({ incident, onEdit, onClose }: IncidentDetailProps) {
  const { devolucion } = incident;
  // The lines have no id and a sku may repeat, so the position serves as key.
  const lines = incident.items.map((line, place) => ({ ...line, key: String(place) }));
  // In the subtitle, '-' marks an unknown invoice number or day; those parts are dropped so that
  // no separator stands beside a bare dash.
  return (
    <Modal
      open
      maxWidth="760px"
      title={incident.clienteNombre || 'Sin nombre'}
      subtitle={[INCIDENT_TYPES[incident.tipoNovedad].label, incident.facturaNum, incident.dayText]
        .filter((text) => text !== '-')
        .join(' · ')}
      onClose={onClose}
      footer={
        devolucion && (
          <button type="button" className="btn primary" onClick={() => onEdit(devolucion)}>
            Editar
          </button>
        )
      }
    >
      <div className="layout-stack-lg">
        <Figures
          values={{
            'Factura Antes': formatCOP(incident.montoOriginal),
            'Factura Después': formatCOP(incident.montoFinal),
            'Monto Afectado': formatCOP(incident.montoAfectado),
          }}
        />
        <Figures
          className="facts"
          values={{
            Causas: incident.causas.map(incidentCauseLabel).join(', ') || '-',
            Observaciones: incident.observaciones || '-',
          }}
        />
        <div className="card">
          <ReportTable<(typeof lines)[number]>
            columns={lineColumns(Boolean(devolucion))}
            rows={lines}
            keyOf={({ key }) => key}
          />
        </div>
      </div>
    </Modal>
  );
}
