import type { Empresa } from '@/accounting/services/accountingRecords';
import { type AccountingSetup, buildAccountingSetup } from '@/accounting/services/accountingSetup';

/** What the settings hold until somebody types the company's own data. */
const SAMPLE_NIT = '9000000000';
const SAMPLE_NAME = 'quorvel app';

/** "co-" and the 6 to 11 digits of the NIT; throws a text for the user for any other value. */
export function companyIdFromNit(nit: unknown): string {
  const digits = String(nit ?? '').replace(/\D/g, '');
  if (digits.length < 6 || digits.length > 11) {
    throw new Error(
      'El NIT debe contener entre 6 y 11 dígitos, incluyendo el dígito de verificación cuando esté informado.',
    );
  }
  if (digits === SAMPLE_NIT) {
    throw new Error('Reemplaza el NIT de ejemplo por el NIT real de la empresa.');
  }
  return `co-${digits}`;
}

/** The same, and "" where that throws. */
export function companyIdOrNone(nit: unknown): string {
  try {
    return companyIdFromNit(nit);
  } catch {
    return '';
  }
}

export interface ActivationForm {
  nombreEmpresa: string;
  nit: string;
  /** Accounting framework; only GRUPO_3 is accepted. */
  marco: string;
  /** YYYY-MM-DD. */
  fechaInicio: string;
  propietarioId: string;
  revisionContadorConfirmada: boolean;
}

export interface AccountingActivation {
  empresa: Empresa;
  configuracion: AccountingSetup;
}

/** Throws a text for the user for the first problem found. */
export function buildAccountingActivation(form: ActivationForm): AccountingActivation {
  const name = form.nombreEmpresa.trim();
  const ownerUserId = form.propietarioId.trim();
  if (name.length < 3 || name.toLowerCase() === SAMPLE_NAME) {
    throw new Error('Registra el nombre legal real de la empresa antes de activar Contabilidad.');
  }
  if (!ownerUserId) throw new Error('No se identificó al propietario de la empresa contable.');
  if (form.marco !== 'GRUPO_3') {
    throw new Error('La plantilla del Grupo 2 todavía no está disponible.');
  }
  if (form.revisionContadorConfirmada !== true) {
    throw new Error(
      'El contador debe confirmar el grupo y la fecha inicial antes de activar Contabilidad.',
    );
  }
  const nit = form.nit.trim();
  const id = companyIdFromNit(nit);
  return {
    empresa: {
      id,
      name,
      nit,
      currency: 'COP',
      framework: 'GRUPO_3',
      ownerUserId,
      active: true,
    },
    configuracion: buildAccountingSetup(id, form.fechaInicio),
  };
}
