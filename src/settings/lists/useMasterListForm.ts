/*
 * Holds the form state of a master list and turns it into complete new lists for the host. Editing
 * copies an item into the draft; submitting checks the name, lets the PREPARE entry for the list's
 * kind build the item, puts it into the list and saves. Submitting and removing both start from
 * the list still being saved, if there is one, so that quick successive changes build on each
 * other. The form is cleared before the save ends and gets its values back if the save fails.
 */
import { useRef, useState } from 'react';
import { resolveNoVentaButtonColor, resolveNoVentaIcon } from '@/controls/noVentaReasons';
import { formatCount } from '@/core/formatting/numberFormats';
import {
  confirmAction,
  showErrorAlert,
  showSuccessAlert,
  showWarningAlert,
} from '@/core/messages/alertService';
import type { MaestroItem } from '@/core/records/maestroItem';
import {
  hasId,
  type MasterListKind,
  masterItemName,
  masterListIdPrefix,
  masterListKind,
  nextMasterItemId,
  putMasterItem,
} from '@/settings/lists/masterListRules';
import {
  applyVisitRule,
  EMPTY_VISIT_RULE,
  readVisitRule,
  type VisitRuleDraft,
} from '@/settings/lists/visitReasonRule';
import { applyZoneEstimate, readManualTolls } from '@/settings/lists/zoneList';

/** What stands in the form; every list uses its share of it. */
export interface MasterItemDraft {
  /** Id of the item being edited; null for a new one. */
  editedId: string | null;
  name: string;
  /**
   * Text as typed; empty means that the estimator counts the tolls.
   */
  manualTolls: string;
  rule: VisitRuleDraft;
  icon: string;
  buttonColor: string;
}

/**
 * Also the state after cancelling or submitting an edit. Being one shared object, it must never be
 * modified in place.
 */
const EMPTY_DRAFT: MasterItemDraft = {
  editedId: null,
  name: '',
  manualTolls: '',
  rule: EMPTY_VISIT_RULE,
  icon: 'file-text',
  buttonColor: '#6A5ACD',
};

/**
 * Building the item is kept apart from its message, because the message may appear only after a
 * successful save.
 */
interface Prepared {
  item: MaestroItem;
  /** Tells what the change brought, once it is stored. */
  report?(): void;
}

const showAmount = (pesos: number) => `$${formatCount(pesos)}`;

/**
 * The same estimate supplies the stored costs and the message, so the amount reported is the
 * amount saved.
 */
function prepareZone(item: MaestroItem, draft: MasterItemDraft, isNew: boolean): Prepared {
  const { nombre } = item;
  const change = { nombre, manualTolls: readManualTolls(draft.manualTolls) };
  const { item: zone, estimate } = applyZoneEstimate(item, change, isNew);
  const report = () => {
    const cost = estimate && showAmount(estimate.costoTotalViajeCOP);
    // `cost` is null without an estimate. An amount of zero still counts as a cost, since it is
    // formatted text and not the number 0. An unknown route is a warning for an existing zone, but
    // a new one is simply reported as created.
    if (!isNew && cost) showSuccessAlert(`Zona actualizada. Costo: ${cost}`);
    else if (!isNew) showWarningAlert('ROUTE_DATA_NOT_FOUND', [nombre]);
    else if (cost) showSuccessAlert(`Zona creada. Costo estimado: ${cost}`);
    else showSuccessAlert(`Zona "${nombre}" creada.`);
  };
  return { item: zone, report };
}

/**
 * The Record type demands an entry for each kind, so a new kind won't compile until it is handled
 * here.
 */
const PREPARE: Record<
  MasterListKind,
  (item: MaestroItem, draft: MasterItemDraft, isNew: boolean) => Prepared
> = {
  plain: (item) => ({ item }),
  zone: prepareZone,
  visitReason: (item, { rule }, isNew) => ({ item: applyVisitRule(item, rule, isNew) }),
  noSaleReason: (item, { icon, buttonColor }) => ({
    item: { ...item, noVentaIcon: icon, noVentaButtonColor: buttonColor.toUpperCase() },
  }),
};

export interface MasterListForm {
  /** The items that can be edited. */
  shown: readonly MaestroItem[];
  draft: MasterItemDraft;
  change(part: Partial<MasterItemDraft>): void;
  edit(item: MaestroItem, place: number): void;
  cancel(): void;
  submit(): void;
  remove(item: MaestroItem): void;
}

export function useMasterListForm(
  title: string,
  items: readonly MaestroItem[],
  onSaveItems: ((items: MaestroItem[]) => void | Promise<void>) | undefined,
): MasterListForm {
  // The raw state; the rest of the hook reads `draft` instead, which takes deleted items into
  // account.
  const [stored, setStored] = useState(EMPTY_DRAFT);
  /** Handed to the host and not yet on screen: the next change must not undo it. */
  const underway = useRef<MaestroItem[] | null>(null);

  const shown = items.filter(hasId);
  // An item that somebody else has deleted can't be edited any more.
  const isGone = stored.editedId !== null && shown.every(({ id }) => id !== stored.editedId);
  // Dropping just the id keeps the typed text, and a submit then creates a new item instead of
  // changing one that no longer exists.
  const draft = isGone ? { ...stored, editedId: null } : stored;

  // Resolves to false on failure and does not reject, so callers can use it without a catch of
  // their own.
  const save = async (list: MaestroItem[]): Promise<boolean> => {
    // Must be set before the await, so that a change made during the save finds this list.
    underway.current = list;
    let isSaved = true;
    try {
      await onSaveItems?.(list);
    } catch {
      // The host has shown why.
      isSaved = false;
    }
    // If another save began meanwhile, the ref holds the newer list and must stay. Clearing it
    // regardless would let the next change start from outdated items.
    if (underway.current === list) underway.current = null;
    return isSaved;
  };

  const submit = async () => {
    if (!onSaveItems) {
      showErrorAlert('CONFIG_SAVE_ERROR', ['guardado']);
      return;
    }
    // With emp-1 on screen and emp-2 still being saved, a third item sees both and gets emp-3.
    // Starting from `items` would give out emp-2 twice and lose the earlier one.
    const list = underway.current ?? items;
    const known = list.filter(hasId);
    // Trimmed and put in capitals before the checks, so " neiva " collides with a stored "NEIVA".
    const nombre = draft.name.trim().toUpperCase();
    if (!nombre) {
      showWarningAlert('CONFIG_NAME_EMPTY');
      return;
    }
    // The item being edited is exempt, otherwise saving it under its unchanged name would be
    // refused.
    if (known.some((item) => item.nombre === nombre && item.id !== draft.editedId)) {
      showWarningAlert('CONFIG_NAME_EXISTS', [nombre]);
      return;
    }
    const edited = known.find(({ id }) => id === draft.editedId);
    // An existing item keeps its id; a new one takes the smallest free number of the list's
    // prefix.
    const id = edited?.id ?? nextMasterItemId(masterListIdPrefix(title), known);
    const { item, report } = PREPARE[masterListKind(title)](
      { ...edited, id, nombre },
      draft,
      !edited,
    );
    // After creating, just the name is emptied, so a series of similar items can be entered with
    // the same settings. After an edit the whole form is reset.
    const next = edited ? EMPTY_DRAFT : { ...draft, name: '' };
    setStored(next);
    if (await save(putMasterItem(list, item, !edited))) report?.();
    else setStored((current) => (current === next ? draft : current));
  };

  const removeConfirmed = ({ id }: MaestroItem) => {
    const list = (underway.current ?? items).filter(hasId);
    // Empties the form if it holds the removed item; a draft of another item is left alone.
    setStored((current) => (current.editedId === id ? EMPTY_DRAFT : current));
    void save(list.filter((item) => item.id !== id).map((item) => ({ ...item })));
  };

  return {
    shown,
    draft,
    // Spreads `draft` and not `stored`, so the id of a deleted item is not carried on with the
    // next keystroke.
    change: (part) => setStored({ ...draft, ...part }),
    // Fills the fields of all kinds, whatever the list; PREPARE later uses those that matter.
    // Missing tolls become '', while a stored 0 becomes "0".
    edit: (item, place) =>
      setStored({
        editedId: item.id,
        name: masterItemName(item),
        manualTolls: String(item.peajesIda ?? ''),
        rule: readVisitRule(item),
        icon: resolveNoVentaIcon(item),
        buttonColor: resolveNoVentaButtonColor(item, place),
      }),
    cancel: () => setStored(EMPTY_DRAFT),
    submit: () => void submit(),
    // Without a save handler the error comes at once, with no question asked first. The removal
    // itself waits in the callback of the confirmation.
    remove: (item) => {
      if (onSaveItems) {
        confirmAction('CONFIG_DELETE_CONFIRM', () => removeConfirmed(item), [masterItemName(item)]);
      } else {
        showErrorAlert('CONFIG_SAVE_ERROR', ['eliminación']);
      }
    },
  };
}
