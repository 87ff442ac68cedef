import { FileText } from 'lucide-react';
import { ClientTimeline } from '@/admin/visits/ClientTimeline';
import { VisitForm } from '@/admin/visits/VisitForm';
import type { SaveVisit } from '@/controls/app/handlerTypes';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import styles from './ClientVisitsPanel.module.css';

export interface ClientVisitsPanelProps {
  clienteCodigo: string;
  allVisitas: VisitaCliente[];
  adminUsers: AdminUser[];
  allComentarios: ClienteComentario[];
  // Given only to users who may do it.
  onAddVisita?: SaveVisit;
  onUpdateVisitaStatus?(visitId: string, state: string): void;
  onDeleteVisita?(visitId: string): void;
}

/** Visits and comments of one client, with the form that schedules a visit. */
export function ClientVisitsPanel(props: ClientVisitsPanelProps) {
  const { clienteCodigo, onAddVisita } = props;
  return (
    <section className={`card ${styles.panel}`}>
      <header className="card-header">
        <h2 className="card-title">
          <FileText aria-hidden="true" />
          Historial de Visitas Programadas
        </h2>
      </header>
      {onAddVisita && (
        // What is typed for one client is never stored for the next.
        <VisitForm
          key={clienteCodigo}
          clienteCodigo={clienteCodigo}
          adminUsers={props.adminUsers}
          onAddVisita={onAddVisita}
        />
      )}
      <ClientTimeline
        clienteCodigo={clienteCodigo}
        allVisitas={props.allVisitas}
        allComentarios={props.allComentarios}
        onUpdateVisitaStatus={props.onUpdateVisitaStatus}
        onDeleteVisita={props.onDeleteVisita}
      />
    </section>
  );
}
