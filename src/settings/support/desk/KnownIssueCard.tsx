/*
 * Lets the desk publish a ticket's problem as a known incident, update that incident or withdraw
 * it. The form starts from the linked incident and fills gaps from the ticket, so a first
 * publication already has a draft. Publishing checks the form and then hands the write to
 * runTicketAction from the scope; withdrawing goes the same way without the form. While a ticket
 * action is running, ticketBusy disables both buttons.
 */
import { useLiveForm } from '@/controls/useLiveForm';
import { showErrorAlert } from '@/core/messages/alertService';
import {
  type KnownIssueForm,
  publishKnownIssue,
  withdrawKnownIssue,
} from '@/settings/support/desk/deskService';
import type { DeskTicketCardProps, DeskTicketScope } from '@/settings/support/desk/deskTicket';
import { SelectField } from '@/settings/support/SelectField';
import { SupportCard } from '@/settings/support/SupportCard';
import { formatLastChange } from '@/settings/support/supportRules';
import { KNOWN_ISSUE_STATUSES } from '@/settings/support/supportVocabulary';
import { TextAreaField } from '@/settings/support/TextAreaField';
import { TickField } from '@/settings/support/TickField';
import { TextField } from '@/settings/TextField';
import styles from '../Support.module.css';

/**
 * Each text takes the first value that isn't empty. With no incident, an empty actualResult and
 * the description "No abre", the summary becomes "No abre". The flag needs ?? instead of ||: an
 * incident stored with active false must stay false, and only a missing value becomes true.
 */
const storedForm = ({ ticket, linkedIncident: incident }: DeskTicketScope): KnownIssueForm => ({
  status: incident?.status || 'INVESTIGANDO',
  title: incident?.title || ticket.subject,
  summary: incident?.summary || ticket.actualResult || ticket.description,
  workaround: incident?.workaround || ticket.resolutionNote || '',
  active: incident?.active ?? true,
});

/** Publishes the ticket's problem as a known incident. */
export function KnownIssueCard({ scope }: DeskTicketCardProps) {
  const { linkedIncident, ticketBusy, runTicketAction } = scope;
  // The stored form is built anew at each render, so the hook is given the latest ticket and
  // incident along with what was typed.
  const { form, edit, isOvertaken } = useLiveForm(storedForm(scope));
  // For the text fields only; active is a boolean and has its own handler at the tick.
  const field = (name: Exclude<keyof KnownIssueForm, 'active'>) => ({
    value: form[name],
    onChange: (value: string) => edit({ [name]: value }),
  });

  const publish = () => {
    // Title and summary are tested after trimming, so spaces alone don't count. The workaround may
    // stay empty.
    if (!form.title.trim() || !form.summary.trim()) {
      return showErrorAlert('Completa al menos título y resumen para publicar la incidencia.');
    }
    // Comes after the check for missing text and before the write: when the form is overtaken,
    // nothing is stored.
    if (isOvertaken()) return;
    runTicketAction({
      values: form,
      // The attempt comes from runTicketAction, while the form is the one of the render in which
      // the button was pressed.
      store: (attempt) => publishKnownIssue(attempt, form),
      success: [
        'Incidencia actualizada',
        'La incidencia conocida ya quedó lista para Ayuda y Soporte.',
      ],
      failureText: 'No se pudo guardar la incidencia conocida.',
    });
  };
  // Needs no check of the form, because nothing typed is sent: the incident's id and the acting
  // user are enough. The id is a parameter since the button exists only while an incident is
  // linked.
  const withdraw = (incidentId: string) =>
    runTicketAction({
      store: ({ actor }) => withdrawKnownIssue(incidentId, actor),
      success: [
        'Incidencia retirada',
        'Ya no aparecerá en Ayuda y Soporte como incidencia activa.',
      ],
      failureText: 'No se pudo retirar la incidencia.',
    });

  // The linked incident decides the wording of the first button, and whether the box and the
  // withdraw button appear. The box shows the stored title, not the one being typed.
  return (
    <SupportCard
      title="Incidencia conocida"
      text="Publica este caso en Ayuda cuando quieras avisar al equipo que ya existe un problema identificado."
    >
      <div className="form-grid">
        <SelectField
          label="Estado de incidencia"
          options={KNOWN_ISSUE_STATUSES}
          {...field('status')}
        />
        <TickField
          caption="Visible en ayuda"
          label="Mostrar esta incidencia en Ayuda y Soporte"
          checked={form.active}
          onChange={(active) => edit({ active })}
        />
        <div className="whole">
          <TextField
            label="Título"
            placeholder="Ej: Pareto de ruta no toma todos los pedidos históricos"
            {...field('title')}
          />
        </div>
        <TextAreaField
          label="Resumen"
          placeholder="Qué pasa, a quién afecta y qué tan estable es la incidencia."
          {...field('summary')}
        />
        <TextAreaField
          label="Mitigación o workaround"
          placeholder="Qué puede hacer el usuario mientras soporte corrige o monitorea el caso."
          {...field('workaround')}
        />
      </div>
      {linkedIncident ? (
        <div className={styles.box}>
          <small className={styles.note}>Incidencia vinculada</small>
          <p>{`${linkedIncident.title || 'Incidencia conocida'} · ${formatLastChange(linkedIncident)}`}</p>
        </div>
      ) : null}
      <div className={styles.actions}>
        <button className="btn secondary" type="button" disabled={ticketBusy} onClick={publish}>
          {linkedIncident ? 'Actualizar incidencia' : 'Publicar incidencia'}
        </button>
        {linkedIncident ? (
          <button
            className="btn"
            type="button"
            disabled={ticketBusy}
            onClick={() => withdraw(linkedIncident.id)}
          >
            Retirar de ayuda
          </button>
        ) : null}
      </div>
    </SupportCard>
  );
}
