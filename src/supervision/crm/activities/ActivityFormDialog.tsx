import { useState } from 'react';
import { DatePickerButton } from '@/controls/DatePickerButton';
import { TimeSelectDropdown } from '@/controls/TimeSelectDropdown';
import type { CrmActividad } from '@/core/records/crmRecords';
import { ACTIVITY_COLORS } from '@/supervision/crm/activities/activityForm';
import { ACTIVITY_TYPES, findActivityType } from '@/supervision/crm/activities/activityTypes';
import { resolveUserId } from '@/supervision/crm/activities/resolveUserId';
import { useActivityEditor } from '@/supervision/crm/activities/useActivityEditor';
import { CrmIcon } from '@/supervision/crm/CrmIcon';
import { FormDialog } from '@/supervision/crm/controls/FormDialog';
import { IconAndColorField } from '@/supervision/crm/controls/IconAndColorField';
import { OwnerField } from '@/supervision/crm/controls/OwnerField';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { SuggestionField } from '@/supervision/crm/controls/SuggestionField';
import { TextField } from '@/supervision/crm/controls/TextField';
import { useCrmScreen } from '@/supervision/crm/crmScreenContext';
import { findClient } from '@/supervision/crm/crmWriteContext';
import { searchClients } from '@/supervision/crm/searchClients';
import { VISIT_STATES } from '@/supervision/crm/visitStates';
import styles from './activities.module.css';

export interface ActivityFormDialogProps {
  /** Null for a new activity. */
  stored: CrmActividad | null;
  onClose(): void;
}

const PLAIN_STATES = [
  { id: 'Pendiente', label: 'Pendiente' },
  { id: 'Finalizada', label: 'Completada' },
] as const;

export function ActivityFormDialog({ stored, onClose }: ActivityFormDialogProps) {
  const { write } = useCrmScreen();
  const { form, change, moment, chooseMoment, chooseState, isSaving, save } = useActivityEditor(
    stored,
    onClose,
  );
  const [search, setSearch] = useState('');
  if (!write.has(stored ? 'crm:actividades_editar' : 'crm:actividades_crear')) return null;
  const { clientes, users } = write;
  const clientName =
    form.cliente_id && (findClient(clientes, form.cliente_id)?.nombre || form.cliente_id);

  return (
    <FormDialog
      title={stored ? 'Editar Actividad' : 'Nueva Actividad'}
      maxWidth="500px"
      submitLabel={stored ? 'Guardar Cambios' : 'Crear Actividad'}
      isBusy={isSaving}
      onSubmit={save}
      onClose={onClose}
    >
      <SuggestionField
        label="Cliente"
        placeholder="Buscar"
        text={clientName || search}
        findOptions={() => (search ? searchClients(clientes, search) : null)}
        describe={({ id, codigo, nombre, nombre_negocio }) => ({
          key: id ?? codigo,
          name: nombre_negocio ? `${nombre} (${nombre_negocio})` : nombre,
        })}
        onType={(text) => {
          setSearch(text);
          change({ cliente_id: '' });
        }}
        onChoose={({ codigo }) => {
          setSearch('');
          change({ cliente_id: codigo });
        }}
      />
      <div className={`whole ${styles.typeField}`}>
        <SelectField
          label="Tipo"
          options={ACTIVITY_TYPES}
          value={form.tipo}
          onChange={(tipo) => change({ tipo })}
        />
        <CrmIcon name={findActivityType(form.tipo)?.formIcon} />
      </div>
      <TextField label="Título" value={form.titulo} onChange={(titulo) => change({ titulo })} />
      <TextField
        label="Descripción"
        kind="lines"
        value={form.descripcion}
        onChange={(descripcion) => change({ descripcion })}
      />
      <fieldset className="field whole">
        <legend>Fecha y Hora</legend>
        <div className={styles.moment}>
          <DatePickerButton
            fullWidth
            active={moment.day !== ''}
            value={moment.day}
            onChange={(day) => chooseMoment({ ...moment, day })}
          />
          <TimeSelectDropdown
            active={moment.time !== ''}
            value={moment.time}
            onChange={(time) => chooseMoment({ ...moment, time })}
          />
        </div>
      </fieldset>
      {form.tipo === 'VISITA' ? (
        <SelectField
          label="Estado de la visita"
          options={VISIT_STATES}
          value={form.estado_visita}
          onChange={chooseState}
        />
      ) : (
        <SelectField
          label="Estado"
          options={PLAIN_STATES}
          value={form.completada ? 'Finalizada' : 'Pendiente'}
          onChange={chooseState}
        />
      )}
      <OwnerField
        users={users}
        ownerId={resolveUserId(users, form.owner_id, form.owner_nombre)}
        onChange={(owner_id) =>
          change({ owner_id, owner_nombre: users.find(({ id }) => id === owner_id)?.nombre ?? '' })
        }
      />
      <IconAndColorField
        icon={form.icon}
        color={form.color}
        colors={ACTIVITY_COLORS}
        onChange={change}
      />
    </FormDialog>
  );
}
