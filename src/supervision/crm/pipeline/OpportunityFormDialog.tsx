import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { NumberField } from '@/controls/NumberField';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import type { CrmOportunidad } from '@/core/records/crmRecords';
import { findMissingClientOrTitle } from '@/supervision/crm/clientAndTitle';
import { FormDialog } from '@/supervision/crm/controls/FormDialog';
import { IconAndColorField } from '@/supervision/crm/controls/IconAndColorField';
import { OwnerField } from '@/supervision/crm/controls/OwnerField';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { SuggestionField } from '@/supervision/crm/controls/SuggestionField';
import { TextField } from '@/supervision/crm/controls/TextField';
import { formatCrmMoney } from '@/supervision/crm/crmFormats';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { saveOpportunity } from '@/supervision/crm/opportunityService';
import {
  newOpportunityForm,
  OPPORTUNITY_COLORS,
  type OpportunityFormValues,
  stageForStatus,
  toOpportunityForm,
} from '@/supervision/crm/pipeline/opportunityForm';
import {
  OPPORTUNITY_STATUSES,
  PIPELINE_STAGES,
  statusForStage,
} from '@/supervision/crm/pipelineStages';
import { searchClients } from '@/supervision/crm/searchClients';

export interface OpportunityFormDialogProps {
  /** Null for a new opportunity. */
  stored: CrmOportunidad | null;
  onClose(): void;
}

export function OpportunityFormDialog({ stored, onClose }: OpportunityFormDialogProps) {
  const { write, defaultOwner } = useCrmScreen();
  const [form, setForm] = useState(() =>
    stored ? toOpportunityForm(stored) : newOpportunityForm(defaultOwner.id),
  );
  const [clientName, setClientName] = useState(stored?.cliente_nombre ?? '');
  const [search, setSearch] = useState<string | null>(null);
  const saving = useAction();
  const attempt = useAttemptId();
  if (!write.has(stored ? 'crm:oportunidades_editar' : 'crm:oportunidades_crear')) return null;

  const change = (values: Partial<OpportunityFormValues>) =>
    setForm((last) => ({ ...last, ...values }));
  const save = async () => {
    const missing = findMissingClientOrTitle(form);
    if (missing) return showErrorAlert(missing);
    await saveOpportunity(write, form, { id: stored ? stored.id : attempt.take(), stored });
    showSuccessAlert(stored ? 'Oportunidad actualizada' : 'Oportunidad creada');
    onClose();
  };

  return (
    <FormDialog
      title={stored ? 'Editar Oportunidad' : 'Nueva Oportunidad'}
      maxWidth="500px"
      submitLabel={stored ? 'Guardar Cambios' : 'Crear Oportunidad'}
      isBusy={saving.isBusy}
      onSubmit={() => saving.run(save, 'No fue posible guardar la oportunidad.')}
      onClose={onClose}
    >
      <SuggestionField
        label="Cliente"
        placeholder="Buscar"
        text={search ?? clientName}
        findOptions={() => (search ? searchClients(write.clientes, search) : null)}
        describe={({ id, codigo, nombre, nombre_negocio, ciudad }) => ({
          key: id ?? codigo,
          name: nombre,
          detail: [nombre_negocio, ciudad].filter(Boolean).join(' • '),
        })}
        onType={setSearch}
        // Typing over a chosen client keeps the choice, so its name comes back.
        onClose={() => form.cliente_id && setSearch(null)}
        onChoose={({ codigo, nombre }) => {
          change({ cliente_id: codigo });
          setClientName(nombre ?? codigo);
          setSearch(null);
        }}
      />
      <TextField label="Titulo" value={form.titulo} onChange={(titulo) => change({ titulo })} />
      <label className="field">
        <span>Valor Estimado</span>
        <NumberField
          placeholder="0"
          value={form.valor || ''}
          onChange={(pesos) => change({ valor: Number(pesos) })}
        />
        <small aria-hidden="true">{formatCrmMoney(form.valor)}</small>
      </label>
      <fieldset className="field">
        <legend>Fecha de Cierre Estimada</legend>
        <DatePickerButton
          fullWidth
          active={form.fecha_cierre_estimada !== ''}
          value={form.fecha_cierre_estimada}
          onChange={(fecha_cierre_estimada) => change({ fecha_cierre_estimada })}
        />
      </fieldset>
      <SelectField
        label="Etapa"
        isHalf
        options={PIPELINE_STAGES}
        value={form.etapa}
        onChange={(etapa) => change({ etapa, status: statusForStage(etapa) })}
      />
      <SelectField
        label="Estado"
        isHalf
        options={OPPORTUNITY_STATUSES}
        value={form.status}
        onChange={(status) => change({ status, etapa: stageForStatus(status, form.etapa) })}
      />
      <TextField
        label="Descripcion"
        kind="lines"
        value={form.descripcion}
        onChange={(descripcion) => change({ descripcion })}
      />
      <OwnerField
        users={write.users}
        ownerId={form.owner_id}
        onChange={(owner_id) => change({ owner_id })}
      />
      <IconAndColorField
        icon={form.icon}
        color={form.color}
        colors={OPPORTUNITY_COLORS}
        onChange={change}
      />
    </FormDialog>
  );
}
