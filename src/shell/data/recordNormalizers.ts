/*
 * Turns stored client, product and settings records into complete values for the app. The two
 * record normalizers read the document first and then fill gaps from its other fields or from
 * fixed texts. Settings are laid over the built-in ones instead, one level at a time, since a
 * single spread would replace nested objects whole.
 */
import type { DocumentData } from 'firebase/firestore';
import type { Cliente } from '@/core/records/cliente';
import type { Producto } from '@/core/records/producto';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { readStoredClient } from '@/core/records/storedClient';
import { readStoredSettings } from '@/core/records/storedConfiguration';
import { readStoredProduct } from '@/core/records/storedProduct';
import { DEFAULT_APP_SETTINGS } from '@/shell/data/defaults';

export function normalizeClientRecord(stored: { id: string } & DocumentData): Cliente {
  const document = readStoredClient(stored);
  // An empty text counts as missing because of `||`: with codigo '' and id 'c9' the code becomes
  // 'c9'. The clock is used when both are empty.
  return {
    ...document,
    codigo: String(document.codigo || document.id || `temp-${Date.now()}`),
    nombre: String(document.nombre || document.nombre_negocio || 'Sin Nombre'),
  };
}

export function normalizeProductRecord(stored: { id: string } & DocumentData): Producto {
  const document = readStoredProduct(stored);
  return {
    ...document,
    sku: String(document.sku || document.id),
    nombre: String(document.nombre || 'Producto sin nombre'),
    precios: document.precios ?? {},
  };
}

/** The members that the stored record has, over the built-in ones. */
function over<T extends object>(defaults: T, stored: unknown): T {
  if (typeof stored !== 'object' || stored === null) return defaults;
  // An undefined member would cover its default in the spread, so it is dropped; null stays and
  // does replace it.
  const present = Object.entries(stored).filter(([, value]) => value !== undefined);
  return { ...defaults, ...Object.fromEntries(present) };
}

/** The stored settings over the built-in ones, field by field down to the two print formats. */
export function mergeAppSettings(stored: unknown): AjustesApp {
  const settings = over(DEFAULT_APP_SETTINGS, readStoredSettings(stored));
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
