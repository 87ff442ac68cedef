import { safeExternalHref } from '@/core/links/safeExternalHref';
import type { CrmActividad } from '@/core/records/crmRecords';
import { splitDateTime } from '@/supervision/crm/activities/activityForm';
import { findActivityType } from '@/supervision/crm/activities/activityTypes';
import { deleteActivity } from '@/supervision/crm/activityService';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import cards from '@/supervision/crm/controls/crmCards.module.css';
import { formatCrmDate, toDateTimeText } from '@/supervision/crm/crmFormats';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { visitStateOf } from '@/supervision/crm/visitStates';
import styles from './activities.module.css';

export interface ActivityRowProps {
  activity: CrmActividad;
  isOverdue: boolean;
  onEdit(activity: CrmActividad): void;
  onComplete(): void;
  onShowPhoto(address: string): void;
}

export function ActivityRow({
  activity,
  isOverdue,
  onEdit,
  onComplete,
  onShowPhoto,
}: ActivityRowProps) {
  const { write } = useCrmScreen();
  const { id, tipo, titulo, descripcion, fecha, completada } = activity;
  const type = findActivityType(tipo);
  const photo = safeExternalHref(activity.imageUrl);
  const canEdit = write.has('crm:actividades_editar');
  const facts = [
    `${formatCrmDate(fecha)}${isOverdue ? ' (VENCIDA)' : ''}`,
    splitDateTime(toDateTimeText(fecha)).time,
    tipo === 'VISITA' && (completada || activity.estado_visita) && visitStateOf(activity),
  ];

  return (
    <article
      className={cards.card}
      style={{ '--tone': type?.color ?? 'var(--muted)' }}
      aria-label={titulo}
    >
      <div className={styles.summary} data-done={completada}>
        <button
          className={`${cards.toned} ${styles.tile}`}
          type="button"
          aria-hidden="true"
          tabIndex={-1}
          disabled={!canEdit}
          onClick={() => onEdit(activity)}
        >
          <CrmIcon name={type?.listIcon} size={22} color={type?.color} />
        </button>
        <div className="layout-stack-sm">
          <div className={cards.line}>
            <h3>{titulo}</h3>
            <span className={`badge ${cards.toned}`}>{tipo}</span>
            {completada && <span className="badge tag-base">COMPLETADA</span>}
          </div>
          {descripcion && <p className={cards.description}>{descripcion}</p>}
          {photo && (
            <button className={styles.thumbnail} type="button" onClick={() => onShowPhoto(photo)}>
              <img src={photo} alt="Evidencia" loading="lazy" />
            </button>
          )}
          <p className={cards.facts} data-overdue={isOverdue}>
            {facts.filter(Boolean).join(' • ')}
          </p>
        </div>
      </div>
      <div className={cards.actions}>
        {canEdit && (
          <button className="btn small" type="button" onClick={() => onEdit(activity)}>
            Editar
          </button>
        )}
        {!completada && write.has('crm:actividades_finalizar') && (
          <button className="btn small secondary" type="button" onClick={onComplete}>
            Completar
          </button>
        )}
        {write.has('crm:actividades_eliminar') && (
          <button
            className="icon-btn danger"
            type="button"
            aria-label="Eliminar actividad"
            title="Eliminar actividad"
            onClick={() => deleteActivity(write, id)}
          >
            <CrmIcon name="trash" />
          </button>
        )}
      </div>
    </article>
  );
}
