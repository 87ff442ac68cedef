/*
 * Holds the edits of a settings form and derives the draft from them on each render, so settings
 * that arrive later show through wherever the user changed nothing.
 */
import { useState } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { useAction } from '@/controls/useAction';
import { showSuccessAlert } from '@/core/messages/alertService';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { alertAfter } from '@/settings/alertAfter';
import { applySettingsChanges, type SettingsChanges } from '@/settings/company/settingsChanges';

export interface SettingsEditorProps {
  settings: AjustesApp;
  setSettings: SaveShared<AjustesApp>;
  onBack: () => void;
}

export type ChangeSetting = (path: string, value: string | boolean) => void;

/** Keeps the user's changes alone: the screen may open on the built-in record, before the stored one is read. */
export function useSettingsDraft(props: SettingsEditorProps, savedNotice: string) {
  const { settings, setSettings, onBack } = props;
  const [changes, setChanges] = useState<SettingsChanges>({});
  const action = useAction();
  const draft = applySettingsChanges(settings, changes);
  // Builds on the last state, so two changes made before a render both survive; a later value for
  // the same path replaces the earlier one.
  const change: ChangeSetting = (path, value) => setChanges((last) => ({ ...last, [path]: value }));
  const save = () =>
    action.run(async () => {
      // The whole draft is sent. If this rejects, neither the notice nor onBack runs.
      await setSettings(draft);
      showSuccessAlert(savedNotice);
      onBack();
    }, alertAfter('Error al guardar'));
  return { draft, change, save, action };
}
