/*
 * Reads the stored channel rules once through `useRead`, keeps edits to them in that hook's data
 * and writes them back whole on request. Loading, editing and saving share `data`: until it
 * arrives, the caller is shown the defaults and `save` does nothing. `save` runs through
 * `useAction`, whose busy flag becomes `isSaving`, and reports its outcome both to the screen's
 * message and to the dialog's state.
 */
import { doc, getDoc } from 'firebase/firestore';
import { useState } from 'react';
import { useAction } from '@/controls/useAction';
import { useRead } from '@/controls/useRead';
import { db } from '@/core/cloud/cloudClient';
import { transact } from '@/core/documents/transactions';
import {
  DEFAULT_CHANNEL_RULES,
  type ReglasCanales,
  readStoredChannelRules,
} from '@/routes/creator/channel-rules/channelRules';
import type { CreatorMessage } from '@/routes/creator/data/creatorRecords';

export interface ChannelRulesState {
  /** Built-in until the stored ones arrive; edits hold at once, saved or not. */
  rules: ReglasCanales;
  /** Only rules that were read may be edited: the built-in ones would be saved over the stored ones. */
  status: 'loading' | 'failed' | 'read';
  retry(): void;
  change(part: Partial<ReglasCanales>): void;
  save(): void;
  isSaving: boolean;
  /** Of the last save while the dialog was open. */
  saveFailure: CreatorMessage | null;
  dialogOpen: boolean;
  openDialog(): void;
  closeDialog(): void;
}

const PATH = 'configuracion/reglas_canales';
const NOT_SAVED: CreatorMessage = { tipo: 'error', texto: 'Error al guardar configuración' };

const loadRules = async () => readStoredChannelRules((await getDoc(doc(db, PATH))).data());

const storeRules = (rules: ReglasCanales) =>
  transact(async (transaction) => {
    // With no merge option the set replaces the whole document, so a field that `rules` lacks is
    // gone after a save.
    transaction.set(doc(db, PATH), rules);
  });

export function useChannelRules(input: {
  canEdit: boolean;
  setMessage(message: CreatorMessage): void;
}): ChannelRulesState {
  const { canEdit, setMessage } = input;
  const [dialogOpen, setDialogOpen] = useState(false);
  const [saveFailure, setSaveFailure] = useState<CreatorMessage | null>(null);
  const saving = useAction();
  const { data, failure, retry, change } = useRead(PATH, loadRules, {
    onFailure: (error) => console.error('Error loading rules', error),
  });

  const save = () => {
    // The defaults shown while loading or after a failure never reach the store, because the guard
    // tests `data` and not the `rules` handed out.
    if (!canEdit || !data) return;
    void saving.run(
      async () => {
        // The write is awaited first, so a rejection skips both the success message and the
        // closing, and the dialog stays open with the edits.
        await storeRules(data);
        setMessage({ tipo: 'success', texto: 'Configuración de canales guardada correctamente' });
        setDialogOpen(false);
      },
      (error) => {
        console.error('Error al guardar reglas:', error);
        setMessage(NOT_SAVED);
        setSaveFailure(NOT_SAVED);
      },
    );
  };

  const unread = failure ? 'failed' : 'loading';
  return {
    rules: data ?? DEFAULT_CHANNEL_RULES,
    status: data ? 'read' : unread,
    retry,
    // Merges one level deep: a part that carries a nested object replaces that object entirely.
    change: (part) => change((rules) => ({ ...rules, ...part })),
    save,
    isSaving: saving.isBusy,
    saveFailure,
    dialogOpen,
    openDialog() {
      // The failure is cleared on opening and not on closing, so a reopened dialog starts without
      // the old error.
      setSaveFailure(null);
      setDialogOpen(true);
    },
    closeDialog: () => setDialogOpen(false),
  };
}
