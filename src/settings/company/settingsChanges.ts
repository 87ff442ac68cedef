/*
 * Lays a flat set of edits over a settings record and returns a new record, leaving the given one
 * untouched.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import type { AjustesApp } from '@/core/records/settingsRecord';

/** New values by the dotted path of their field: "printSettings.receipt.showLogo". */
export type SettingsChanges = Readonly<Record<string, string | boolean>>;

/**
 * Copies each level on the way down: "printSettings.title" copies the settings, then
 * printSettings. A change whose block fails isRecord is dropped.
 */
function withField<T extends object>(record: T, [field, ...rest]: string[], value: unknown): T {
  if (!field) return record;
  if (!rest.length) return { ...record, [field]: value };
  const block: unknown = Reflect.get(record, field);
  return isRecord(block) ? { ...record, [field]: withField(block, rest, value) } : record;
}

export function applySettingsChanges(settings: AjustesApp, changes: SettingsChanges): AjustesApp {
  return Object.entries(changes).reduce(
    (changed, [path, value]) => withField(changed, path.split('.'), value),
    settings,
  );
}
