/*
 * Gives the board and the list one way to open, edit and move an opportunity. The caller gets
 * functions that open the dialogs and must draw `dialogs` itself, or nothing appears. A move is
 * shown on the screen first and then sent to the service, with one callback that undoes it and one
 * that releases it.
 */
import type { ReactNode } from 'react';
import { alertAndLog } from '@/controls/useAction';
import type { CrmOportunidad, OpportunityStage } from '@/core/records/crmRecords';
import { useOpened } from '@/supervision/crm/controls/useOpened';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { moveOpportunityStage } from '@/supervision/crm/opportunityService';
import { OpportunityDetailDialog } from '@/supervision/crm/pipeline/OpportunityDetailDialog';
import { OpportunityFormDialog } from '@/supervision/crm/pipeline/OpportunityFormDialog';

export interface OpportunityDialogs {
  openDetail(opportunity: CrmOportunidad): void;
  /** Null for a new one. */
  openOpportunityEditor(opportunity: CrmOportunidad | null): void;
  move(opportunityId: string, etapa: OpportunityStage): void;
  /** To be drawn by the tab. */
  dialogs: ReactNode;
}

const tellRefusedMove = alertAndLog('No fue posible mover la oportunidad.', '[crm_oportunidades]');

/** Detail and form of an opportunity, for the board and the list. */
export function useOpportunityDialogs(): OpportunityDialogs {
  const { write, opportunities, showMove } = useCrmScreen();
  const detail = useOpened<CrmOportunidad>();
  // Its subject may be null for a new opportunity, so the drawing tests `shown` and not the
  // subject.
  const editor = useOpened<CrmOportunidad | null>();
  const move = (id: string, etapa: OpportunityStage) => {
    if (!write.has('crm:oportunidades_editar')) return;
    // Shown before the write starts, so the card doesn't jump back while the answer is awaited.
    const { takeBack, letGo } = showMove(id, etapa);
    const onRefused = (error: unknown) => {
      takeBack();
      tellRefusedMove(error);
    };
    moveOpportunityStage(id, etapa, onRefused, letGo);
  };
  const edit = (shown: CrmOportunidad) => {
    detail.close();
    // The list may hold a newer record than the open detail; if the record has left the list, the
    // shown one serves.
    editor.open(opportunities.find(({ id }) => id === shown.id) ?? shown);
  };

  return {
    openDetail: detail.open,
    openOpportunityEditor: editor.open,
    move,
    dialogs: (
      <>
        {detail.shown && (
          <OpportunityDetailDialog
            opportunity={detail.shown.subject}
            onEdit={edit}
            onMove={move}
            onClose={detail.close}
          />
        )}
        {editor.shown && (
          <OpportunityFormDialog stored={editor.shown.subject} onClose={editor.close} />
        )}
      </>
    ),
  };
}
