/*
 * Holds the rules of an intervention draft, apart from any screen. Typed text suggests clients and
 * may link one; findTargets then turns the draft's raw entries into the collaborator and client
 * that its type asks for. interventionRefusal checks the draft together with those targets, and
 * toInterventionFields turns both into the stored fields. The targets must come from the same
 * draft, since both later steps look up the type's configuration again.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { PriorityLevel } from '@/core/records/auditRecord';
import type { Cliente } from '@/core/records/cliente';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';
import type { DayState } from '../dayStates';
import { firstMatches, personName, shopName } from '../fieldForce';
import {
  INTERVENTION_TYPE_CONFIG,
  type InterventionFieldTexts,
  type InterventionType,
  interventionTypeLabel,
} from '../interventionTypes';

export interface InterventionDraft extends InterventionFieldTexts {
  type: InterventionType;
  priority: PriorityLevel;
  dayState: DayState;
  /**
   * Stays in the draft when the type changes to one without a collaborator; findTargets then
   * ignores it. The same goes for clientText.
   */
  collaboratorId: string;
  clientText: string;
  /** YYYY-MM-DD or "". */
  followUp: string;
  /** Of the day's execution, 1 to 5. */
  level: number;
}

export const BLANK_INTERVENTION: InterventionDraft = {
  type: 'ACOMPANAMIENTO_RUTA',
  priority: 'MEDIA',
  dayState: 'CONTROLADO',
  collaboratorId: '',
  clientText: '',
  followUp: '',
  level: 4,
  foco: '',
  hallazgo: '',
  observaciones: '',
  bloqueos: '',
  accion: '',
  compromiso: '',
  resultadoEsperado: '',
  resultadoObservado: '',
};

const NAME_ORDER = new Intl.Collator('es');
/**
 * Sorts and cuts the list once per client list, not at every keystroke. Only the first 400 by shop
 * name can be suggested by matching; findLinkedClient still searches them all.
 */
const candidatesOf = rememberForList((clients: readonly Cliente[]) =>
  clients.toSorted((a, b) => NAME_ORDER.compare(shopName(a), shopName(b))).slice(0, 400),
);

export const clientChoiceText = (client: Cliente) => `${client.codigo} - ${shopName(client)}`;

function findLinkedClient(clients: readonly Cliente[], text: string): Cliente | undefined {
  const wanted = normalizeIdentifier(text);
  // Without this, blank text would link the first client that has a name which normalizes to
  // nothing.
  if (!wanted) return undefined;
  return clients.find((client) =>
    [client.codigo, client.nombre, client.nombre_negocio, clientChoiceText(client)].some(
      (name) => normalizeIdentifier(name) === wanted,
    ),
  );
}

export function suggestClients(clients: readonly Cliente[], text: string): Cliente[] {
  const found = firstMatches(
    candidatesOf(clients),
    text,
    ({ codigo, nombre, nombre_negocio, ciudad }) => [codigo, nombre, nombre_negocio, ciudad],
    8,
  );
  // A text that links a client must not read as if there were no such client.
  const linked = found.length === 0 && findLinkedClient(clients, text);
  // The exact search covers the whole list, so the full code of a client sorted in place 401 or
  // later still brings up that client.
  return linked ? [linked] : found;
}

/** Whom the intervention is about. What its type doesn't ask for counts as not entered. */
export interface InterventionTargets {
  collaborator?: AdminUser;
  collaboratorName: string;
  client?: Cliente;
  clientName: string;
}

export function findTargets(
  draft: InterventionDraft,
  users: readonly AdminUser[],
  clients: readonly Cliente[],
): InterventionTargets {
  const config = INTERVENTION_TYPE_CONFIG[draft.type];
  const collaborator = config.collaborator && users.find(({ id }) => id === draft.collaboratorId);
  const clientText = config.client ? draft.clientText.trim() : '';
  const client = findLinkedClient(clients, clientText);
  // Text that links no client is kept as the name: "Tienda Luz" without a match gives no client
  // but the clientName "Tienda Luz", and that satisfies a required client.
  return {
    collaborator,
    collaboratorName: collaborator ? personName(collaborator) : '',
    client,
    clientName: client ? shopName(client) : clientText,
  };
}

/** The first thing that is missing; "" when nothing is. */
export function interventionRefusal(
  draft: InterventionDraft,
  targets: InterventionTargets,
): string {
  const { collaborator, client, labels, ...needs } = INTERVENTION_TYPE_CONFIG[draft.type];
  const lacks = (field: keyof InterventionFieldTexts) => !draft[field].trim();
  const complete = (field: keyof InterventionFieldTexts) =>
    `Completa ${labels[field].toLowerCase()}.`;

  if (lacks('foco') || lacks('hallazgo') || lacks('observaciones'))
    return 'Completa el foco, el hallazgo clave y las observaciones.';
  // A collaborator must be found among the users; an id that is no longer in the list counts as
  // missing.
  if (collaborator?.required && !targets.collaborator)
    return `Selecciona ${collaborator.label.toLowerCase()}.`;
  if (client?.required && !targets.clientName) return `Selecciona ${client.label.toLowerCase()}.`;
  if (needs.actionRequired && lacks('accion')) return complete('accion');
  if (needs.commitmentRequired && lacks('compromiso')) return complete('compromiso');
  if (needs.followUpRequired && !draft.followUp)
    return 'Define la fecha de seguimiento de esta gestión.';
  // A follow-up date calls for an expected result in every type, also where the date itself is
  // optional.
  return draft.followUp && lacks('resultadoEsperado') ? complete('resultadoEsperado') : '';
}

type Block = [label: string | undefined, text: string];

/**
 * Blank blocks drop out with their label, so ['Prioridad', 'ALTA'] and ['Bloqueos o riesgos', ' ']
 * give just "Prioridad:\nALTA". A label is undefined only for a target the type doesn't ask for;
 * findTargets leaves that name empty, so "undefined:" is never written.
 */
const compose = (...blocks: Block[]) =>
  blocks
    .filter(([, text]) => text.trim())
    .map(([label, text]) => `${label}:\n${text.trim()}`)
    .join('\n\n');

const filled = (text: unknown) => toTrimmedText(text) || undefined;

/** What is stored of the draft; the focus, observations and blockers live only inside its two long texts. */
export function toInterventionFields(
  draft: InterventionDraft,
  { collaborator, collaboratorName, client, clientName }: InterventionTargets,
): Partial<ResumenDiario> {
  const config = INTERVENTION_TYPE_CONFIG[draft.type];
  const blocks = (...fields: (keyof InterventionFieldTexts)[]) =>
    fields.map((field): Block => [config.labels[field], draft[field]]);
  // The client's name goes before the collaborator's as zona. Several texts are stored twice, once
  // in a long text under the type's own label and once in a field of their own, from which the
  // history shows them under fixed titles.
  return {
    rol: 'supervisor',
    zona: filled(clientName || collaboratorName),
    estadoAnimo: draft.dayState,
    comentarios: compose(
      ['Tipo de intervención', interventionTypeLabel(draft.type)],
      ...blocks(
        'foco',
        'hallazgo',
        'observaciones',
        'compromiso',
        'resultadoEsperado',
        'resultadoObservado',
      ),
    ),
    obstaculos: compose(
      ['Prioridad', draft.priority],
      ...blocks('bloqueos', 'accion'),
      [config.collaborator?.label, collaboratorName],
      [config.client?.label, clientName],
      ['Fecha de seguimiento', draft.followUp],
    ),
    nivelSatisfaccion: draft.level,
    supervisionTipoIntervencion: draft.type,
    supervisionPrioridad: draft.priority,
    supervisionColaboradorId: collaborator?.id,
    supervisionColaboradorNombre: filled(collaboratorName),
    supervisionClienteId: client?.codigo,
    supervisionClienteNombre: filled(clientName),
    supervisionClienteCiudad: filled(client?.ciudad),
    supervisionClienteCanal: filled(client?.canal),
    supervisionHallazgoClave: filled(draft.hallazgo),
    supervisionAccionCorrectiva: filled(draft.accion),
    supervisionCompromisoClave: filled(draft.compromiso),
    supervisionFechaSeguimiento: filled(draft.followUp),
    supervisionResultadoEsperado: filled(draft.resultadoEsperado),
    supervisionResultadoObservado: filled(draft.resultadoObservado),
  };
}
