/*
 * Derives from a list of permission keys which accounting sections are open and which actions are
 * allowed. The keys are first brought to their current form, then each flag asks for a narrow key
 * or, where there is one, a wider key that includes it. The two rights to view electronic
 * documents are worked out before the sections because together they decide ELECTRONICA, and the
 * module opens from the finished sections.
 */
import { normalizePermissionIds, type PermissionId } from '@/core/permissions/permissionCatalog';

export type AccountingSection =
  | 'RESUMEN'
  | 'ESTADOS'
  | 'MOVIMIENTOS'
  | 'AUXILIARES'
  | 'CATALOGO'
  | 'CONTROL'
  | 'CONFIGURACION'
  | 'ELECTRONICA';

export interface AccountingCapabilities {
  /** True when at least one section is open; the other rights don't open the module by themselves. */
  canAccessModule: boolean;
  sections: Record<AccountingSection, boolean>;
  canCreateManualJournals: boolean;
  canReprocessOperations: boolean;
  canReconcileHistory: boolean;
  canPostJournals: boolean;
  canReverseJournals: boolean;
  canConfigureCompany: boolean;
  canConfigureAutomation: boolean;
  canManageCatalog: boolean;
  canManagePeriods: boolean;
  canViewElectronicInvoices: boolean;
  canViewElectronicSupports: boolean;
  canCreateElectronicInvoiceDrafts: boolean;
  canSyncElectronicInvoices: boolean;
  canConfigureElectronicResolutions: boolean;
}

export function getAccountingCapabilities(ids: readonly PermissionId[]): AccountingCapabilities {
  // Legacy keys are replaced here, so the rules below name current keys alone:
  // 'facturas_venta_electronicas:configurar' counts as
  // 'documentos_electronicos:configurar_resoluciones'.
  const held = new Set<PermissionId>(normalizePermissionIds(ids));
  // One accepted key is enough. `admin:full_access` passes before the list is looked at, so the
  // rules don't have to name it.
  const hasAny = (...accepted: PermissionId[]) =>
    held.has('admin:full_access') || accepted.some((id) => held.has(id));

  const canViewElectronicInvoices = hasAny(
    'documentos_electronicos:ver_facturas_venta',
    'facturas_venta_electronicas:ver',
  );
  const canViewElectronicSupports = hasAny(
    'documentos_electronicos:ver_soportes',
    'facturas_venta_electronicas:ver',
  );
  // The record type demands an entry for each `AccountingSection`, so a new section doesn't
  // compile until it has a rule. 'contabilidad:ver' opens seven of the eight; ELECTRONICA has keys
  // of its own.
  const sections: Record<AccountingSection, boolean> = {
    RESUMEN: hasAny('contabilidad:ver_resumen', 'contabilidad:ver'),
    ESTADOS: hasAny('contabilidad:ver_estados_financieros', 'contabilidad:ver'),
    MOVIMIENTOS: hasAny('contabilidad:ver_movimientos', 'contabilidad:ver'),
    AUXILIARES: hasAny('contabilidad:ver_auxiliares', 'contabilidad:ver'),
    CATALOGO: hasAny('contabilidad:ver_catalogo_cuentas', 'contabilidad:ver'),
    CONTROL: hasAny('contabilidad:ver_control', 'contabilidad:ver'),
    CONFIGURACION: hasAny('contabilidad:ver_configuracion', 'contabilidad:ver'),
    ELECTRONICA: canViewElectronicInvoices || canViewElectronicSupports,
  };

  // Rights to act are independent of the sections: 'contabilidad:configurar' gives four of them
  // but leaves CONFIGURACION closed, which needs a key to view.
  return {
    canAccessModule: Object.values(sections).some(Boolean),
    sections,
    canCreateManualJournals: hasAny(
      'contabilidad:crear_comprobantes_manuales',
      'contabilidad:crear_borradores',
    ),
    canReprocessOperations: hasAny(
      'contabilidad:reprocesar_operaciones',
      'contabilidad:crear_borradores',
    ),
    canReconcileHistory: hasAny(
      'contabilidad:conciliar_historico',
      'contabilidad:crear_borradores',
    ),
    canPostJournals: hasAny('contabilidad:contabilizar'),
    canReverseJournals: hasAny('contabilidad:reversar'),
    canConfigureCompany: hasAny('contabilidad:configurar_empresa', 'contabilidad:configurar'),
    canConfigureAutomation: hasAny(
      'contabilidad:configurar_automatizacion',
      'contabilidad:configurar',
    ),
    canManageCatalog: hasAny('contabilidad:administrar_catalogo', 'contabilidad:configurar'),
    canManagePeriods: hasAny('contabilidad:administrar_periodos', 'contabilidad:configurar'),
    canViewElectronicInvoices,
    canViewElectronicSupports,
    canCreateElectronicInvoiceDrafts: hasAny('facturas_venta_electronicas:crear_borrador'),
    canSyncElectronicInvoices: hasAny('facturas_venta_electronicas:sincronizar'),
    canConfigureElectronicResolutions: hasAny('documentos_electronicos:configurar_resoluciones'),
  };
}
