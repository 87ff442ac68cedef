import { isPhoto } from '@/core/files/photoUpload';
import type {
  PreguntaChecklist,
  PriorityLevel,
  RegistroAuditoria,
} from '@/core/records/auditRecord';
import {
  coachingChecklist,
  pdvAuditChecklist,
} from '@/supervision/supervisor/audit/fieldChecklists';
import { computeAuditScore, isChecklistComplete } from '../auditScore';

export type AuditType = RegistroAuditoria['tipo'];

/** The audited client, by its code, or the coached seller. */
export interface AuditTarget {
  id: string;
  name: string;
  clientDocumentId?: string;
}

type AuditTextField = keyof Pick<
  RegistroAuditoria,
  | 'hallazgoClave'
  | 'accionCorrectiva'
  | 'responsableAccion'
  | 'fechaCompromiso'
  | 'fortalezaObservada'
  | 'brechaPrincipal'
  | 'planMejora'
  | 'compromisoClave'
  | 'fechaSeguimiento'
  | 'resultadoEsperado'
>;

export interface AuditDraft extends Partial<Record<AuditTextField, string>> {
  checklist: PreguntaChecklist[];
  criticidad: PriorityLevel;
  comentarios: string;
  photo: File | null;
}

type AuditField =
  | { kind: 'lines' | 'text' | 'day'; name: AuditTextField; label: string; hint?: string }
  | { kind: 'level'; name: 'criticidad'; label: string };

interface AuditKind {
  checklist: readonly PreguntaChecklist[];
  /** All are required. */
  fields: readonly AuditField[];
  missingField: string;
  /** Stands in for empty observations. */
  mainField: AuditTextField;
  title: string;
  changeTarget: string;
  observations: { label: string; placeholder: string };
  finish: string;
}

export const AUDIT_KINDS: Readonly<Record<AuditType, AuditKind>> = {
  PDV: {
    checklist: pdvAuditChecklist,
    fields: [
      {
        kind: 'lines',
        name: 'hallazgoClave',
        label: 'Hallazgo clave *',
        hint: 'Qué hallazgo principal encontraste en el PDV.',
      },
      { kind: 'level', name: 'criticidad', label: 'Criticidad *' },
      {
        kind: 'lines',
        name: 'accionCorrectiva',
        label: 'Acción correctiva *',
        hint: 'Qué corrección concreta debe ejecutarse en el PDV.',
      },
      {
        kind: 'text',
        name: 'responsableAccion',
        label: 'Responsable del cierre *',
        hint: 'Supervisor, vendedor, mercaderista o cliente responsable',
      },
      { kind: 'day', name: 'fechaCompromiso', label: 'Fecha compromiso *' },
    ],
    missingField:
      'Completa hallazgo, acción correctiva, responsable y fecha compromiso de la auditoría.',
    mainField: 'hallazgoClave',
    title: 'Auditoría PDV',
    changeTarget: 'Cambiar cliente',
    observations: {
      label: 'Observaciones ejecutivas',
      placeholder: 'Resumen ejecutivo de la auditoría, acuerdos, riesgos y próximos pasos.',
    },
    finish: 'Finalizar Auditoría',
  },
  COACHING: {
    checklist: coachingChecklist,
    fields: [
      {
        kind: 'lines',
        name: 'fortalezaObservada',
        label: 'Fortaleza observada *',
        hint: 'Qué hizo bien el vendedor durante la visita.',
      },
      {
        kind: 'lines',
        name: 'brechaPrincipal',
        label: 'Brecha principal *',
        hint: 'Cuál fue la principal oportunidad de mejora detectada.',
      },
      {
        kind: 'lines',
        name: 'planMejora',
        label: 'Plan de mejora *',
        hint: 'Qué debe cambiar o practicar el vendedor desde hoy.',
      },
      {
        kind: 'lines',
        name: 'compromisoClave',
        label: 'Compromiso del vendedor *',
        hint: 'Qué se comprometió a ejecutar antes del siguiente coaching.',
      },
      { kind: 'day', name: 'fechaSeguimiento', label: 'Fecha de seguimiento *' },
      {
        kind: 'lines',
        name: 'resultadoEsperado',
        label: 'Resultado esperado *',
        hint: 'Qué mejora concreta esperas ver en la siguiente observación.',
      },
    ],
    missingField:
      'Completa fortaleza, brecha, plan de mejora, compromiso, fecha de seguimiento y resultado esperado del coaching.',
    mainField: 'brechaPrincipal',
    title: 'Coaching',
    changeTarget: 'Cambiar vendedor',
    observations: {
      label: 'Observaciones del coaching',
      placeholder:
        'Observaciones cualitativas sobre la sesión de coaching, actitud y respuesta del vendedor.',
    },
    finish: 'Finalizar Coaching',
  },
};

export const blankAudit = (type: AuditType): AuditDraft => ({
  checklist: AUDIT_KINDS[type].checklist.map((item) => ({ ...item })),
  criticidad: 'MEDIA',
  comentarios: '',
  photo: null,
});

export const MEGABYTE = 1024 * 1024;

/** Why the file can't be the evidence; "" when it can. */
export function photoRefusal(file: Blob): string {
  if (!isPhoto(file)) return 'Selecciona una imagen valida para la evidencia.';
  return file.size > 10 * MEGABYTE ? 'La foto supera el limite de 10 MB.' : '';
}

/** What has to be filled in before saving; "" when nothing. */
export function auditRefusal(type: AuditType, draft: AuditDraft): string {
  if (!isChecklistComplete(draft.checklist))
    return 'Completa todas las preguntas del checklist antes de guardar.';
  const { fields, missingField } = AUDIT_KINDS[type];
  return fields.every(({ name }) => draft[name]?.trim()) ? '' : missingField;
}

export function toAuditRecord(
  draft: AuditDraft,
  { id, name }: AuditTarget,
  stamp: Pick<RegistroAuditoria, 'tipo' | 'supervisorId' | 'fecha' | 'fotoUrl'>,
): RegistroAuditoria {
  const { fields, mainField } = AUDIT_KINDS[stamp.tipo];
  return {
    ...stamp,
    ...(stamp.tipo === 'PDV'
      ? { clienteId: id, clienteNombre: name }
      : { vendedorId: id, vendedorNombre: name }),
    ...Object.fromEntries(fields.map((field) => [field.name, draft[field.name]?.trim()])),
    checklist: draft.checklist,
    puntajeTotal: computeAuditScore(draft.checklist),
    comentarios: draft.comentarios.trim() || (draft[mainField] ?? '').trim(),
  };
}
