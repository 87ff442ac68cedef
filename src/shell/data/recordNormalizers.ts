import type { DocumentData } from 'firebase/firestore';
import type { Cliente } from '@/clients/record/cliente';
import type { Producto } from '@/products/record/producto';
import type { AjustesApp } from '@/settings/company/settingsRecord';
import { DEFAULT_APP_SETTINGS } from '@/shell/data/defaults';

export function normalizeClientRecord(document: { id: string } & DocumentData): Cliente {
  return {
    ...document,
    id: document.id,
    codigo: String(document.codigo || document.id || `temp-${Date.now()}`),
    nombre: String(document.nombre || document.nombre_negocio || 'Sin Nombre'),
  };
}

export function normalizeProductRecord(document: { id: string } & DocumentData): Producto {
  return {
    ...document,
    id: document.id,
    sku: String(document.sku || document.id),
    nombre: String(document.nombre || 'Producto sin nombre'),
    precios: document.precios ?? {},
  };
}

/** The members that the stored record has, over the built-in ones. */
function over<T extends object>(defaults: T, stored: unknown): T {
  if (typeof stored !== 'object' || stored === null) return defaults;
  const present = Object.entries(stored).filter(([, value]) => value !== undefined);
  return { ...defaults, ...Object.fromEntries(present) };
}

/** The stored settings over the built-in ones, field by field down to the two print formats. */
export function mergeAppSettings(stored: unknown): AjustesApp {
  const settings = over(DEFAULT_APP_SETTINGS, stored);
  const defaults = DEFAULT_APP_SETTINGS.printSettings;
  const print = over(defaults, settings.printSettings);
  return {
    ...settings,
    printSettings: {
      ...print,
      receipt: over(defaults.receipt, print.receipt),
      letter: over(defaults.letter, print.letter),
    },
  };
}
