/*
 * Collects a new support case and registers it along with files and diagnostics. The field values
 * belong to the parent, which can also prefill them, so each keystroke goes up through
 * `onFormChange` and returns as a prop. Files and the busy flag come from `useSending`.
 * Registering checks the required fields, looks up the agents and stores the case; the form is
 * emptied only after that.
 */
import type { Ref } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { ChosenFilesField } from '@/settings/support/ChosenFilesField';
import { registerSupportCase } from '@/settings/support/help/reporterService';
import {
  EMPTY_SUPPORT_TICKET_FORM,
  type SupportTicketForm,
} from '@/settings/support/help/supportCase';
import type { SupportReporter } from '@/settings/support/help/supportReporter';
import type { FindAgentIds } from '@/settings/support/help/useAgentIds';
import { copySupportDiagnostics } from '@/settings/support/help/useSupportDiagnostics';
import { SelectField } from '@/settings/support/SelectField';
import { SupportCard } from '@/settings/support/SupportCard';
import type { SupportDiagnostics } from '@/settings/support/supportRecords';
import { ticketShortCode } from '@/settings/support/supportRules';
import {
  SUPPORT_IMPACT_SCOPES,
  SUPPORT_MAX_FILES,
  SUPPORT_MODULES,
  SUPPORT_PRIORITIES,
  SUPPORT_REQUEST_TYPES,
} from '@/settings/support/supportVocabulary';
import { TextAreaField } from '@/settings/support/TextAreaField';
import { useSending } from '@/settings/support/useSending';
import { TextField } from '@/settings/TextField';
import styles from '../Support.module.css';

/**
 * `form` and `onFormChange` work as a pair: the parent must pass back what it receives, or the
 * fields won't change.
 */
interface SupportCaseFormProps {
  /**
   * Passed on to the card, so that the parent can scroll to it.
   */
  ref: Ref<HTMLElement>;
  reporter: SupportReporter;
  findAgentIds: FindAgentIds;
  diagnostics: SupportDiagnostics;
  form: SupportTicketForm;
  /**
   * Receives the whole form, not just the field that changed.
   */
  onFormChange(form: SupportTicketForm): void;
}

/** No `form` element: Enter in a field must not send half a case, which can't be taken back. */
export function SupportCaseForm({
  ref,
  reporter,
  findAgentIds,
  diagnostics,
  form,
  onFormChange,
}: SupportCaseFormProps) {
  // The chosen files are kept apart from `form`, so replacing the form leaves them as they are.
  const { files, setFiles, isBusy, send } = useSending();
  // Not entirely empty: the contact email goes back to the reporter's own. It serves both the
  // clear button and the moment after a case is stored.
  const clear = () => onFormChange({ ...EMPTY_SUPPORT_TICKET_FORM, contactEmail: reporter.email });
  // Gives a field its value and its handler by name, to be spread into the control. The name is
  // checked against the form's type, so a misspelt one doesn't compile.
  const field = (name: keyof SupportTicketForm) => ({
    value: form[name],
    // Copies the form of this render and replaces one field, so the others keep what was typed.
    onChange: (value: string) => onFormChange({ ...form, [name]: value }),
  });

  const register = () => {
    // Spaces alone count as empty: a subject of '   ' stops the case here, before anything is
    // sent. The other fields are optional as far as this check goes.
    if ([form.subject, form.module, form.description].some((text) => !text.trim())) {
      return showErrorAlert('Completa asunto, módulo y descripción para crear el caso.');
    }
    // The id that `send` passes to `store` becomes the ticket's id, and the messages derive their
    // short code from the same id, so the code that the user reads belongs to the stored ticket.
    send({
      values: form,
      // The agents are awaited before the case is registered, so if the lookup fails, no ticket is
      // created.
      store: async (ticketId) =>
        registerSupportCase({
          ticketId,
          form,
          files,
          reporter,
          diagnostics,
          agentIds: await findAgentIds(),
        }),
      onStored: clear,
      success: (ticketId) => [
        'Caso registrado',
        `Ticket ${ticketShortCode(ticketId)} creado correctamente.`,
      ],
      // The ticket exists in this case, so the text says so and gives its code, lest the user
      // register the case again because of the files.
      warning: (ticketId) =>
        `Ticket ${ticketShortCode(ticketId)} creado, pero algunos adjuntos fallaron`,
      failureText: 'No se pudo registrar el caso de soporte.',
    });
  };

  // Disabling the fieldset locks the controls inside it while sending. The buttons stand outside
  // it, so registering and clearing are disabled one by one; copying the diagnostics changes
  // nothing in the case and stays available.
  return (
    <SupportCard
      ref={ref}
      title="Registrar caso de soporte"
      text="Mientras más concreto sea el reporte, más fácil es revisar lógica, datos y contexto real del problema."
    >
      <fieldset className={`form-grid ${styles.fields}`} disabled={isBusy}>
        <SelectField
          label="Tipo de solicitud"
          options={SUPPORT_REQUEST_TYPES}
          {...field('requestType')}
        />
        <SelectField label="Prioridad" options={SUPPORT_PRIORITIES} {...field('priority')} />
        <SelectField label="Modulo" options={SUPPORT_MODULES} {...field('module')} />
        <SelectField label="Impacto" options={SUPPORT_IMPACT_SCOPES} {...field('impactScope')} />
        <TextField
          label="Asunto"
          placeholder="Ej: Pareto de ruta no incluye todos los productos"
          {...field('subject')}
        />
        <TextAreaField
          isWide
          label="Descripcion del caso"
          placeholder="Describe que deberia pasar y que estas viendo realmente."
          {...field('description')}
        />
        <TextAreaField
          isWide
          label="Pasos para reproducir"
          placeholder="1. Entrar a... 2. Seleccionar... 3. Guardar..."
          {...field('steps')}
        />
        <TextField
          label="Referencia relacionada"
          placeholder="Ej: cliente C-1024, pedido 57, ruta del 3 de junio"
          {...field('relatedReference')}
        />
        <TextField
          label="Correo de seguimiento"
          inputMode="email"
          placeholder="nombre@empresa.com"
          {...field('contactEmail')}
        />
        <TextAreaField
          label="Resultado esperado"
          placeholder="Que esperabas ver o que comportamiento correcto necesitas."
          {...field('expectedResult')}
        />
        <TextAreaField
          label="Resultado actual"
          placeholder="Que esta pasando hoy en la app."
          {...field('actualResult')}
        />
        <div className="whole">
          <TextField
            label="Enlace de evidencia"
            inputMode="url"
            placeholder="URL de video, captura, documento o evidencia compartida"
            {...field('evidenceUrl')}
          />
        </div>
        <ChosenFilesField
          label="Adjuntos reales"
          help={`Puedes subir hasta ${SUPPORT_MAX_FILES} archivos por ticket. Límite por archivo: 15 MB.`}
          files={files}
          onChange={setFiles}
        />
        <p className={`whole ${styles.note}`}>
          El caso se guarda con diagnóstico técnico, SLA inicial, referencia operativa, impacto,
          correo de contacto, adjuntos reales y un primer evento en la trazabilidad del ticket.
        </p>
      </fieldset>
      <div className={styles.actions}>
        <button className="btn primary" type="button" disabled={isBusy} onClick={register}>
          {isBusy ? 'Registrando...' : 'Registrar caso'}
        </button>
        <button className="btn" type="button" onClick={() => copySupportDiagnostics(diagnostics)}>
          Copiar diagnóstico
        </button>
        <button className="btn" type="button" disabled={isBusy} onClick={clear}>
          Limpiar formulario
        </button>
      </div>
    </SupportCard>
  );
}
