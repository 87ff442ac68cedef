import { Trash2 } from 'lucide-react';
import { buildClientTimeline } from '@/admin/visits/clientTimeline';
import { VisitStateSelect } from '@/admin/visits/VisitStateSelect';
import { EmptyState } from '@/controls/EmptyState';
import { formatDay } from '@/core/formatting/dateFormats';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { VisitaCliente } from '@/core/records/visitRecords';
import styles from './ClientVisitsPanel.module.css';

interface VisitActions {
  onUpdateVisitaStatus?(visitId: string, state: string): void;
  onDeleteVisita?(visitId: string): void;
}

export interface ClientTimelineProps extends VisitActions {
  clienteCodigo: string;
  allVisitas: readonly VisitaCliente[];
  allComentarios: readonly ClienteComentario[];
}

export function ClientTimeline(props: ClientTimelineProps) {
  const { clienteCodigo, allVisitas, allComentarios, ...actions } = props;
  const entries = buildClientTimeline(clienteCodigo, allVisitas, allComentarios);
  if (!entries.length) {
    return (
      <EmptyState
        list={['visits', 'comments']}
        message="No hay visitas o comentarios programados para este cliente."
      />
    );
  }
  return (
    <ol className={styles.timeline}>
      {entries.map(({ key, moment, visit, comment }) => (
        <li key={key} className={comment && styles.comment}>
          {visit && <Visit visit={visit} {...actions} />}
          {comment && <Comment comment={comment} date={formatDay(moment, 'device')} />}
        </li>
      ))}
    </ol>
  );
}

function Visit({
  visit,
  onUpdateVisitaStatus,
  onDeleteVisita,
}: VisitActions & { visit: VisitaCliente }) {
  const { id, fecha, hora, motivo, comentario, imageUrl, usuario, tipo, estado } = visit;
  return (
    <>
      <div>
        <strong>{`${fecha} (${hora || 'Todo el día'})`}</strong>
        <em>{motivo}</em>
        {comentario && <p>{comentario}</p>}
        {imageUrl && <img src={imageUrl} alt="Evidencia de visita" loading="lazy" />}
        <small>{`${usuario ?? ''} (${tipo ?? ''})`}</small>
      </div>
      <div className={styles.actions}>
        {onUpdateVisitaStatus && (
          <VisitStateSelect
            state={estado ?? ''}
            onChange={(state) => onUpdateVisitaStatus(id, state)}
          />
        )}
        {onDeleteVisita && (
          <button
            className="icon-btn danger"
            type="button"
            aria-label="Eliminar Visita"
            title="Eliminar Visita"
            onClick={() => onDeleteVisita(id)}
          >
            <Trash2 aria-hidden="true" />
          </button>
        )}
      </div>
    </>
  );
}

function Comment({ comment, date }: { comment: ClienteComentario; date: string }) {
  const { comentario, imageUrl, usuario } = comment;
  return (
    <div>
      <strong>{`Comentario Admin (${date})`}</strong>
      <em>{comentario}</em>
      {imageUrl && <img src={imageUrl} alt="Evidencia de comentario" loading="lazy" />}
      <small>{`Por: ${usuario ?? ''}`}</small>
    </div>
  );
}
