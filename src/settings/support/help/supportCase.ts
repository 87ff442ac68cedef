/*
 * Holds the blank support form and turns form and diagnostics into the Spanish texts that are
 * stored with a ticket. A template may change the form before it is sent; after that, the
 * describing functions only read it. They join fixed lines and touch no outside state.
 */
import type { SupportCaseTemplate } from '@/settings/support/help/supportHelpContent';
import type { SupportDiagnostics } from '@/settings/support/supportRecords';

/**
 * The form's type is derived from this object, and `registerSupportCase` spreads the form into the
 * ticket. A field added here is therefore stored too, but needs a kind in `readStoredTicket` to be
 * read back as text.
 */
export const EMPTY_SUPPORT_TICKET_FORM = {
  requestType: 'Incidente',
  priority: 'Media',
  module: 'Clientes',
  subject: '',
  description: '',
  steps: '',
  expectedResult: '',
  actualResult: '',
  impactScope: 'Solo mi usuario',
  relatedReference: '',
  evidenceUrl: '',
  contactEmail: '',
};

/** The fields that the reporter fills in, as typed. */
export type SupportTicketForm = typeof EMPTY_SUPPORT_TICKET_FORM;

/**
 * "Incidente" and "Pedidos" give an empty subject the text "Incidente en Pedidos". A subject that
 * is already filled stays, also one that came from an earlier template.
 */
export const applyTemplate = (
  form: SupportTicketForm,
  { requestType, module }: SupportCaseTemplate,
): SupportTicketForm => ({
  ...form,
  requestType,
  module,
  subject: form.subject || `${requestType} en ${module}`,
});

/** The first entry of a ticket's history. */
export const describeNewCase = (
  form: Pick<SupportTicketForm, 'subject' | 'module' | 'impactScope' | 'relatedReference'>,
): string =>
  [
    'Ticket creado desde Ayuda y Soporte.',
    '',
    `Asunto: ${form.subject}`,
    `Modulo: ${form.module}`,
    `Impacto: ${form.impactScope || 'No definido'}`,
    `Referencia: ${form.relatedReference || 'Sin referencia'}`,
  ].join('\n');

/**
 * Serves both the stored ticket and the clipboard, so a pasted diagnosis reads the same as the one
 * in the case.
 */
export const describeDiagnostics = (facts: SupportDiagnostics): string =>
  [
    'Resumen técnico de soporte',
    `Fecha: ${facts.generatedAt}`,
    `Usuario: ${facts.userName}`,
    `Rol: ${facts.role}`,
    `Conexion: ${facts.online}`,
    `Origen: ${facts.origin}`,
    `Vista actual: ${facts.href}`,
    `Viewport: ${facts.viewport}`,
    `Pantalla: ${facts.screenSize}`,
    `Idioma: ${facts.language}`,
    `User agent: ${facts.userAgent}`,
  ].join('\n');
