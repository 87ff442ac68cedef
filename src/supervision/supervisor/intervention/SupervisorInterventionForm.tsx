/*
 * Switches between the form for a new intervention and the list of saved ones. The props other
 * than the list go to useInterventionDraft, which holds the draft and saves it; the fields get the
 * draft and its change function, and the save button gets save. While a save runs, isBusy makes
 * the fields inert, so the draft can't be edited under it.
 */
import { useState } from 'react';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { SaveButton } from '../controls/SaveButton';
import { SupervisorViewHeader } from '../controls/SupervisorViewHeader';
import { InterventionFields } from './InterventionFields';
import { InterventionHistory } from './InterventionHistory';
import { type InterventionInput, useInterventionDraft } from './useInterventionDraft';

export interface SupervisorInterventionFormProps extends InterventionInput {
  /** The supervisor's own interventions, newest first; null until they have come. */
  gestionesPropias: ResumenDiario[] | null;
}

export function SupervisorInterventionForm({
  gestionesPropias,
  ...input
}: SupervisorInterventionFormProps) {
  // Called here and not in a child of the form view, so a half-written draft survives a look at
  // the history and back.
  const { draft, change, save, isBusy } = useInterventionDraft(input);
  const [showsHistory, setShowsHistory] = useState(false);

  // Has to stay below both hooks: React needs the same hooks in the same order on each render.
  if (showsHistory) {
    return (
      <>
        <SupervisorViewHeader look="GESTION" title="Registros" subtitle="Historial guardado.">
          <button
            type="button"
            className="btn small secondary"
            onClick={() => setShowsHistory(false)}
          >
            Intervención
          </button>
        </SupervisorViewHeader>
        <InterventionHistory interventions={gestionesPropias} />
      </>
    );
  }
  return (
    <>
      <SupervisorViewHeader
        look="GESTION"
        title="Intervención"
        subtitle="Registrar acciones y seguimiento."
      >
        <button type="button" className="btn small" onClick={() => setShowsHistory(true)}>
          Registros
        </button>
      </SupervisorViewHeader>
      <div className="card card-content form-grid" inert={isBusy}>
        <InterventionFields
          draft={draft}
          change={change}
          clientes={input.clientes}
          vendedores={input.vendedores}
        />
      </div>
      <SaveButton label="Guardar Intervención" isBusy={isBusy} onSave={save} />
    </>
  );
}
