import { useDraggable, useDroppable } from '@dnd-kit/core';
import type { CrmOportunidad } from '@/core/records/crmRecords';
import { CardWindow } from '@/supervision/crm/controls/CardWindow';
import { formatCrmMoney } from '@/supervision/crm/crmFormats';
import type { PipelineColumn } from '@/supervision/crm/pipeline/pipelineColumns';
import styles from './pipeline.module.css';

interface CardActions {
  canMove: boolean;
  onOpen(opportunity: CrmOportunidad): void;
}

export function BoardColumn({ column, canMove, onOpen }: CardActions & { column: PipelineColumn }) {
  const { stage, opportunities, total } = column;
  const { setNodeRef, isOver } = useDroppable({ id: stage.id });
  return (
    <section
      ref={setNodeRef}
      className={styles.column}
      style={{ '--tone': stage.color }}
      aria-label={stage.label}
      data-over={isOver}
    >
      <header>
        <h2>{stage.label}</h2>
        <strong>{formatCrmMoney(total)}</strong>
        <small>{opportunities.length} oportunidades</small>
      </header>
      <CardWindow records={opportunities} height={112} className={styles.columnCards}>
        {(opportunity) => <BoardCard opportunity={opportunity} canMove={canMove} onOpen={onOpen} />}
      </CardWindow>
    </section>
  );
}

function BoardCard({
  opportunity,
  canMove,
  onOpen,
}: CardActions & { opportunity: CrmOportunidad }) {
  const { setNodeRef, attributes, listeners, isDragging } = useDraggable({
    id: opportunity.id,
    disabled: !canMove,
  });
  return (
    <button
      ref={setNodeRef}
      className={styles.boardCard}
      type="button"
      data-dragging={isDragging}
      aria-describedby={canMove ? attributes['aria-describedby'] : undefined}
      {...listeners}
      onClick={() => onOpen(opportunity)}
    >
      <BoardCardFace opportunity={opportunity} />
    </button>
  );
}

export function BoardCardFace({ opportunity }: { opportunity: CrmOportunidad }) {
  return (
    <>
      <strong>{opportunity.titulo}</strong>
      <span>{opportunity.cliente_nombre}</span>
      <span className={styles.amounts}>
        <b>{formatCrmMoney(opportunity.valor)}</b>
        Probabilidad: {opportunity.probabilidad}%
      </span>
      {opportunity.origen === 'CAMPAIGN' && (
        <span className="badge tag-oferta">🚀 CAMPAÑA ACTIVA</span>
      )}
    </>
  );
}
