import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Usuario } from '@/core/users/userRecords';

export interface SellerSalesPolicy {
  hasAdministrativeAccess: boolean;
  canSearchAllClientes: boolean;
  canEditDiscount: boolean;
  canEditPrice: boolean;
  canManageReturns: boolean;
  unlimitedReturnsAndExchanges: boolean;
  /** Edits allowed an invoice; 999 or more means no limit. */
  maxFacturaEditions: number;
  /** "HH:MM", or "" for no limit. */
  horaLimiteEdicion: string;
  /** Above 0, at most 100. */
  maxReturnExchangePercent: number;
  /** 1 to 999. */
  maxReturnExchangeUnits: number;
}

/** Derived by the caller from the permission context; a missing flag counts as false. */
export interface SellerSalesFlags {
  hasFullAccess?: boolean;
  /** `clientes:ver_todos` */
  canSearchAllClientes?: boolean;
  /** `pedidos:editar_descuentos` */
  canEditDiscount?: boolean;
  /** `pedidos:editar_precios` */
  canEditPrice?: boolean;
  /** `pedidos:gestionar_devoluciones` */
  canManageReturns?: boolean;
}

const UNLIMITED_EDITIONS = 999;
const DEFAULT_RETURN_PERCENT = 20;
const DEFAULT_RETURN_UNITS = 3;

const positiveOr = (number: number, fallback: number) => (number > 0 ? number : fallback);

const normalizeEditionLimit = (maximum: unknown) =>
  positiveOr(toFiniteNumber(maximum), UNLIMITED_EDITIONS);

export function getSellerSalesPolicy(
  profile: Partial<Usuario> | null | undefined,
  flags: SellerSalesFlags,
): SellerSalesPolicy {
  const isAdministrative = flags.hasFullAccess === true;
  const canManageReturns = isAdministrative || Boolean(flags.canManageReturns);
  const percent = toFiniteNumber(profile?.cambios_devoluciones_porcentaje_maximo);
  const units = Math.floor(toFiniteNumber(profile?.cambios_devoluciones_unidades_maximas));
  return {
    hasAdministrativeAccess: isAdministrative,
    canSearchAllClientes: isAdministrative || Boolean(flags.canSearchAllClientes),
    canEditDiscount: isAdministrative || Boolean(flags.canEditDiscount),
    canEditPrice: isAdministrative || Boolean(flags.canEditPrice),
    canManageReturns,
    unlimitedReturnsAndExchanges:
      isAdministrative ||
      (canManageReturns && Boolean(profile?.cambios_devoluciones_sin_restriccion)),
    maxFacturaEditions: isAdministrative
      ? UNLIMITED_EDITIONS
      : normalizeEditionLimit(profile?.max_ediciones_factura),
    horaLimiteEdicion: isAdministrative ? '' : String(profile?.hora_limite_edicion ?? '').trim(),
    maxReturnExchangePercent: Math.min(positiveOr(percent, DEFAULT_RETURN_PERCENT), 100),
    maxReturnExchangeUnits: Math.min(positiveOr(units, DEFAULT_RETURN_UNITS), 999),
  };
}

export function hasReachedEditionLimit(
  editionsMade: number | undefined,
  maximum: number | undefined,
): boolean {
  const limit = normalizeEditionLimit(maximum);
  return limit < UNLIMITED_EDITIONS && toFiniteNumber(editionsMade) >= limit;
}

/** True when the deadline is not of the form "HH:MM"; `now` is the current time when not given. */
export function isWithinEditDeadline(deadline: string | undefined, now: Date): boolean {
  const limit = String(deadline ?? '').trim();
  if (!/^\d{2}:\d{2}$/.test(limit)) return true;
  const twoDigits = (part: number) => String(part).padStart(2, '0');
  return `${twoDigits(now.getHours())}:${twoDigits(now.getMinutes())}` <= limit;
}
