import { useState } from 'react';
import type { CrmOportunidad, OpportunityStage } from '@/core/records/crmRecords';
import { readTimestampMillis } from '@/core/time/timestamps';
import { stageFields } from '@/supervision/crm/pipelineStages';

interface Move {
  id: string;
  etapa: OpportunityStage;
  madeAt: number;
}

export interface ShownMove {
  /** The server refused the move: the card goes back. */
  takeBack(): void;
  /** The server has it: the list follows. */
  letGo(): void;
}

/** Milliseconds after the server's answer within which a list has the write. */
const CATCHING_UP = 10_000;

/** The office's list has a write only after the server: until then a card stays where it was dropped. */
export function useStageMoves(stored: CrmOportunidad[]) {
  const [moves, setMoves] = useState<Move[]>([]);

  const showMove = (id: string, etapa: OpportunityStage): ShownMove => {
    const move = { id, etapa, madeAt: Date.now() };
    const forget = () => setMoves((all) => all.filter((other) => other !== move));
    setMoves((all) => [move, ...all]);
    return { takeBack: forget, letGo: () => setTimeout(forget, CATCHING_UP) };
  };

  const withMove = (row: CrmOportunidad) => {
    const move = moves.find(({ id }) => id === row.id);
    return move && readTimestampMillis(row.fecha_actualizacion) < move.madeAt
      ? { ...row, ...stageFields(move.etapa) }
      : row;
  };
  return { rows: moves.length ? stored.map(withMove) : stored, showMove };
}
