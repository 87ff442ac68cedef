/*
 * Draws the form for an intervention from the draft it is given and hands each edit back as a
 * partial draft through change; it keeps no state. The configuration of the chosen type decides
 * whether the collaborator and client fields appear, which labels and hints the texts carry and
 * which fields get an asterisk. The asterisk is only part of the label: nothing is validated here.
 */
import type { Cliente } from '@/core/records/cliente';
import type { AdminUser } from '@/core/users/adminUsers';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { SuggestionField } from '@/supervision/crm/controls/SuggestionField';
import { TextField } from '@/supervision/crm/controls/TextField';
import { ChoiceField, ONE_TO_FIVE } from '../controls/ChoiceField';
import { DayField } from '../controls/DayField';
import { DAY_STATES } from '../dayStates';
import { commercialTeamOf, personName, shopOwnerLine } from '../fieldForce';
import {
  INTERVENTION_TYPE_CONFIG,
  INTERVENTION_TYPES,
  type InterventionFieldTexts,
} from '../interventionTypes';
import { PRIORITY_LEVELS } from '../priorityLevels';
import { clientChoiceText, type InterventionDraft, suggestClients } from './interventionDraft';

export interface InterventionFieldsProps {
  draft: InterventionDraft;
  clientes: Cliente[];
  vendedores: AdminUser[];
  change(part: Partial<InterventionDraft>): void;
}

/**
 * SelectField takes its options by id, so value is renamed once here instead of at each render.
 */
const TYPE_OPTIONS = INTERVENTION_TYPES.map(({ value, label }) => ({ id: value, label }));
const marked = (label: string, required: boolean) => (required ? `${label} *` : label);

export function InterventionFields({
  draft,
  clientes,
  vendedores,
  change,
}: InterventionFieldsProps) {
  // needs gathers what is left of the configuration; the required flags for action, commitment and
  // follow-up are read from it below. The lookup runs at each render, so a new type relabels the
  // form at once.
  const { collaborator, client, labels, hints, ...needs } = INTERVENTION_TYPE_CONFIG[draft.type];
  // The name picks the label and hint, reads the draft and, as a computed key, says what to
  // change: typing in textField('foco') sends { foco: text }. A key of InterventionFieldTexts must
  // therefore also be a text of the draft.
  const textField = (name: keyof InterventionFieldTexts, required = false) => (
    <TextField
      kind="lines"
      isHalf={name !== 'observaciones'}
      label={marked(labels[name], required)}
      placeholder={hints[name]}
      value={draft[name]}
      onChange={(text) => change({ [name]: text })}
    />
  );

  // foco, hallazgo and observaciones are marked for every type, bloqueos and resultadoObservado
  // for none. resultadoEsperado and the follow-up date share one flag, so they are marked
  // together. Collaborator and client are half width only when both are shown. The client is held
  // as text: choosing a suggestion writes clientChoiceText(shop), not an id, into clientText, the
  // same property that typing changes.
  return (
    <>
      <SelectField
        label="Tipo de intervención"
        options={TYPE_OPTIONS}
        value={draft.type}
        onChange={(type) => change({ type })}
      />
      <ChoiceField
        label="Prioridad"
        options={PRIORITY_LEVELS}
        value={draft.priority}
        onChange={(priority) => change({ priority })}
      />
      <ChoiceField
        label="Estado de la jornada"
        options={DAY_STATES}
        value={draft.dayState}
        onChange={(dayState) => change({ dayState })}
      />
      {collaborator && (
        <SelectField
          isHalf={Boolean(client)}
          label={marked(collaborator.label, collaborator.required)}
          options={[
            {
              id: '',
              label: collaborator.required
                ? 'Selecciona un colaborador'
                : 'Sin seguimiento puntual',
            },
            ...commercialTeamOf(vendedores).map((user) => ({
              id: user.id,
              label: personName(user),
            })),
          ]}
          value={draft.collaboratorId}
          onChange={(collaboratorId) => change({ collaboratorId })}
        />
      )}
      {client && (
        <SuggestionField
          isHalf={Boolean(collaborator)}
          label={marked(client.label, client.required)}
          placeholder="Código o nombre del cliente"
          nothingFound="No se encontraron clientes."
          text={draft.clientText}
          findOptions={() => suggestClients(clientes, draft.clientText)}
          describe={(shop) => ({
            key: shop.id,
            name: clientChoiceText(shop),
            detail: [shopOwnerLine(shop), shop.ciudad].filter(Boolean).join(' · '),
          })}
          onType={(clientText) => change({ clientText })}
          onChoose={(shop) => change({ clientText: clientChoiceText(shop) })}
        />
      )}
      {textField('foco', true)}
      {textField('hallazgo', true)}
      {textField('observaciones', true)}
      {textField('bloqueos')}
      {textField('accion', needs.actionRequired)}
      {textField('compromiso', needs.commitmentRequired)}
      {textField('resultadoEsperado', needs.followUpRequired)}
      <DayField
        label={marked('Fecha de seguimiento', needs.followUpRequired)}
        value={draft.followUp}
        onChange={(followUp) => change({ followUp })}
      />
      {textField('resultadoObservado')}
      <ChoiceField
        label="Nivel de ejecución del día"
        options={ONE_TO_FIVE}
        value={draft.level}
        onChange={(level) => change({ level })}
      />
    </>
  );
}
