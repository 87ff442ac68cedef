/*
 * Draws the opportunities as a row of stage columns between which cards can be dragged. The
 * records come from the CRM screen's context and are grouped anew on each render. A drag start
 * puts the carried record in state, the overlay draws a copy of it, and the drop compares its
 * stage with that of the column underneath before it calls `move`. The board holds no card
 * positions of its own: a dropped card changes column because `move` changes the opportunities
 * that the context hands back.
 */
import { DndContext, type DragEndEvent, DragOverlay } from '@dnd-kit/core';
import { useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { LoadingRows } from '@/controls/LoadingRows';
import type { CrmOportunidad } from '@/core/records/crmRecords';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { BoardCardFace, BoardColumn } from '@/supervision/crm/pipeline/BoardColumn';
import {
  findColumnUnderCard,
  SPOKEN_HELP,
  useBoardSensors,
} from '@/supervision/crm/pipeline/boardDragging';
import { groupByStage } from '@/supervision/crm/pipeline/pipelineColumns';
import { useOpportunityDialogs } from '@/supervision/crm/pipeline/useOpportunityDialogs';
import { findStage } from '@/supervision/crm/pipelineStages';
import styles from './pipeline.module.css';

/** The board; only inside `CrmView`. */
export function PipelineTab() {
  const { write, opportunities, loading, isMobile } = useCrmScreen();
  const { openDetail, move, dialogs } = useOpportunityDialogs();
  // The record as it was when picked up; an update of the list during the drag doesn't reach it.
  const [dragged, setDragged] = useState<CrmOportunidad | undefined>();
  const board = useRef<HTMLDivElement>(null);
  const sensors = useBoardSensors();
  const columns = groupByStage(opportunities);
  // Stands below the hooks, because React needs them to run in the same order on every render.
  if (loading.opportunities) return <LoadingRows />;

  const scrollBy = (left: number) => board.current?.scrollBy({ left, behavior: 'smooth' });
  const drop = ({ over }: DragEndEvent) => {
    // Let go outside the columns, `over` is null, no stage is found and nothing moves.
    const stage = findStage(over?.id);
    // A card from LEAD dropped on PROPUESTA is moved; dropped on LEAD again it causes no write.
    if (dragged && stage && stage.id !== dragged.etapa) move(dragged.id, stage.id);
    setDragged(undefined);
  };

  return (
    <div className="layout-stack-md">
      {!isMobile && (
        <div className={styles.arrows}>
          <button
            className="btn small"
            type="button"
            aria-label="Etapas anteriores"
            onClick={() => scrollBy(-320)}
          >
            ←
          </button>
          <button
            className="btn small"
            type="button"
            aria-label="Etapas siguientes"
            onClick={() => scrollBy(320)}
          >
            →
          </button>
        </div>
      )}
      <DndContext
        sensors={sensors}
        collisionDetection={findColumnUnderCard}
        accessibility={SPOKEN_HELP}
        onDragStart={({ active }) => setDragged(opportunities.find(({ id }) => id === active.id))}
        onDragEnd={drop}
        onDragCancel={() => setDragged(undefined)}
      >
        <div ref={board} className={`fades-sideways ${styles.board}`}>
          {columns.map((column) => (
            <BoardColumn
              key={column.stage.id}
              column={column}
              canMove={write.has('crm:oportunidades_editar')}
              onOpen={openDetail}
            />
          ))}
        </div>
        {createPortal(
          <DragOverlay dropAnimation={null}>
            {dragged && (
              <div className={`${styles.boardCard} ${styles.carried}`}>
                <BoardCardFace opportunity={dragged} />
              </div>
            )}
          </DragOverlay>,
          document.body,
        )}
      </DndContext>
      {dialogs}
    </div>
  );
}
