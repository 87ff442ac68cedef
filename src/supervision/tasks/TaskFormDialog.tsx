/*
 * Creates a task or edits an existing one in a dialog. The fields work on a local form value made
 * from the task or from a blank, and nothing reaches the stored task before saving. On saving, the
 * form is checked first, then written, and only then is success announced and the dialog closed.
 * Fields that depend on another are cleared together with it.
 */
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useAttemptId } from '@/controls/useAttemptId';
import { showErrorAlert, showSuccessAlert } from '@/core/messages/alertService';
import { FormDialog } from '@/supervision/crm/controls/FormDialog';
import { SelectField } from '@/supervision/crm/controls/SelectField';
import { TextField } from '@/supervision/crm/controls/TextField';
import { saveTask, type TaskSaveInput } from '@/supervision/tasks/saveTask';
import { TaskRelationField } from '@/supervision/tasks/TaskRelationField';
import { TickGrid } from '@/supervision/tasks/TickGrid';
import {
  type CrmTaskForm,
  findTaskFormFault,
  newTaskForm,
  toTaskForm,
} from '@/supervision/tasks/taskForm';
import type { CrmTarea } from '@/supervision/tasks/taskRecords';
import {
  TASK_AREAS,
  TASK_PRIORITIES,
  TASK_RECURRENCES,
  TASK_RELATIONS,
  TASK_STATES,
} from '@/supervision/tasks/taskVocabulary';

export interface TaskFormDialogProps {
  /** As it was when the dialog opened; null for a new task. */
  task: CrmTarea | null;
  /**
   * Offered as dependencies after the finished ones and the edited task are taken out.
   */
  tasks: CrmTarea[];
  input: TaskSaveInput;
  onClose(): void;
}

export function TaskFormDialog({ task, tasks, input, onClose }: TaskFormDialogProps) {
  // The function runs only when the dialog mounts, so a later change of the task prop does not
  // overwrite what the user has typed. Showing another task needs a new mount.
  const [form, setForm] = useState(() => (task ? toTaskForm(task) : newTaskForm()));
  const saving = useAction();
  const attempt = useAttemptId();
  // Merges several fields in one step, for fields that must change together.
  const change = (values: Partial<CrmTaskForm>) => setForm((last) => ({ ...last, ...values }));
  // Ties one field to a control. For example, bind('titulo') gives form.titulo and a handler that
  // replaces titulo and keeps the rest; the type parameter makes the control's value match that
  // field. The handler starts from the last state, so two changes in a row do not undo each other.
  const bind = <Name extends keyof CrmTaskForm>(name: Name) => ({
    value: form[name],
    onChange: (value: CrmTaskForm[Name]) => setForm((last) => ({ ...last, [name]: value })),
  });
  // Users without an id are left out, since people are chosen and stored by id.
  const people = input.users
    .filter(({ id }) => id)
    .map(({ id, nombre }) => ({ id, label: nombre }));
  // A task cannot be offered as its own dependency. For a new task the id compared is undefined,
  // so that test removes nothing.
  const unfinished = tasks
    .filter(({ id, estado }) => id !== task?.id && estado !== 'COMPLETADA')
    .map(({ id, titulo }) => ({ id, label: titulo }));

  // A fault ends the save before anything is written, and the dialog stays open. If saveTask
  // rejects, the lines below it are skipped, so the typed form remains and no success is shown.
  const save = async () => {
    const fault = findTaskFormFault(form);
    if (fault) return showErrorAlert(fault);
    // An edited task keeps its id and is sent along as it was at opening, while a new one takes
    // its id from the attempt.
    await saveTask(form, { id: task ? task.id : attempt.take(), stored: task }, input);
    showSuccessAlert(task ? 'Tarea actualizada.' : 'Tarea creada y asignada.');
    onClose();
  };

  // Switching approval either way empties the approvers, so names chosen earlier cannot stay
  // behind a hidden grid. A new relation type likewise clears the related id and name, and as the
  // key of the relation field it also remounts that field without its former state.
  return (
    <FormDialog
      title={task ? 'Editar tarea' : 'Nueva tarea'}
      subtitle="Trabajo comercial, administrativo, logístico o de cualquier área"
      maxWidth="760px"
      submitLabel={task ? 'Guardar cambios' : 'Crear y asignar tarea'}
      isBusy={saving.isBusy}
      onSubmit={() =>
        saving.run(save, 'No fue posible guardar la tarea. Revisa los permisos del usuario.')
      }
      onClose={onClose}
    >
      <TextField
        label="Título *"
        placeholder="Ej. Verificar inventario de la bodega principal"
        {...bind('titulo')}
      />
      <TextField
        label="Descripción"
        kind="lines"
        placeholder="Resultado esperado, instrucciones y contexto"
        {...bind('descripcion')}
      />
      <SelectField label="Área" options={TASK_AREAS} isHalf {...bind('area')} />
      <SelectField label="Prioridad" options={TASK_PRIORITIES} isHalf {...bind('prioridad')} />
      <TickGrid label="Responsables *" options={people} {...bind('responsableIds')} />
      <TextField label="Inicio" kind="datetime-local" isHalf {...bind('fechaInicio')} />
      <TextField label="Vencimiento *" kind="datetime-local" isHalf {...bind('fechaVencimiento')} />
      <TextField
        label="Checklist (un punto por línea)"
        kind="lines"
        placeholder={'Revisar cantidades\nValidar documentos\nInformar resultado'}
        {...bind('checklistText')}
      />
      <SelectField label="Recurrencia" options={TASK_RECURRENCES} isHalf {...bind('recurrencia')} />
      <SelectField label="Estado inicial" options={TASK_STATES} isHalf {...bind('estado')} />
      <label className="tick whole">
        <input
          type="checkbox"
          checked={form.requiereAprobacion}
          onChange={({ target }) =>
            change({ requiereAprobacion: target.checked, aprobadorIds: [] })
          }
        />
        Requiere aprobación antes de quedar completada
      </label>
      {form.requiereAprobacion && (
        <TickGrid label="Aprobadores *" options={people} {...bind('aprobadorIds')} />
      )}
      {unfinished.length > 0 && (
        <TickGrid
          label="Dependencias (no permite completar hasta resolverlas)"
          options={unfinished}
          {...bind('dependenciaIds')}
        />
      )}
      <SelectField
        label="Relacionar con"
        options={TASK_RELATIONS}
        isHalf
        value={form.relacionTipo}
        onChange={(relacionTipo) => change({ relacionTipo, relacionId: '', relacionNombre: '' })}
      />
      <TaskRelationField
        key={form.relacionTipo}
        relation={form}
        sources={input}
        onChange={change}
      />
      <TextField
        label="Evidencia o enlace inicial"
        placeholder="Opcional: URL, documento o referencia"
        {...bind('evidencia')}
      />
    </FormDialog>
  );
}
