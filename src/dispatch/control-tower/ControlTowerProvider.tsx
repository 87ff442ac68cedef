/*
 * Gathers the state and the actions of the control tower into one context value for the views
 * below it. The current view comes first, since the draft of a dispatch and the manifest views
 * both depend on it. The draft then supplies the date filter and the order index that the manifest
 * views need, so the hooks must keep this order. Actions that open or close a manifest set the
 * manifest and the view together, and deletions go through the shared `runWrite`.
 */
import { type ReactNode, useState } from 'react';
import { useAction } from '@/controls/useAction';
import { rememberForList } from '@/core/lists/rememberForList';
import { useStableList } from '@/core/lists/useStableList';
import { confirmAction, showSuccessAlert } from '@/core/messages/alertService';
import { usePermissions } from '@/core/permissions/usePermissions';
import { getManifestReference, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { isDelivererRole } from '@/core/users/roleCategories';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { finderOf } from '@/dispatch/control-tower/clientFinder';
import {
  ControlTowerContext,
  type ControlTowerInput,
  type ControlTowerValue,
  type ControlTowerView,
} from '@/dispatch/control-tower/controlTowerContext';
import {
  previewDispatchPay,
  summarizeSelection,
} from '@/dispatch/control-tower/dispatchableOrders';
import { useManifestMovement } from '@/dispatch/control-tower/useManifestMovement';
import { useManifestTravelExpenses } from '@/dispatch/control-tower/useManifestTravelExpenses';
import { usePaySettings } from '@/dispatch/control-tower/usePaySettings';
import { useTowerView } from '@/dispatch/control-tower/useTowerView';
import { useTravelInputs } from '@/dispatch/control-tower/useTravelInputs';
import { getPendingIncidents } from '@/dispatch/delivery-rules/incidentType';
import { carriedOrderIds } from '@/dispatch/manifest-edit/editCandidates';
import { eliminarManifiesto } from '@/dispatch/manifests/manifestServices';
import { useManifestHistory } from '@/dispatch/manifests/useManifestHistory';

/**
 * Gives lookup by order id. If two orders had the same id, the later one in the list would win.
 */
const indexOrders = rememberForList<Pedido, ReadonlyMap<string, Pedido>>(
  (orders) => new Map(orders.map((order) => [order.id, order])),
);

/**
 * Returns a new array, as React state needs: "a" toggled in ["a", "b"] gives ["b"], "c" gives
 * ["a", "b", "c"].
 */
const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

/** Selection, filters and pay of the dispatch being prepared. */
function useDispatchDraft(input: ControlTowerInput, view: ControlTowerView) {
  const { allPedidos, clientes, users } = input;
  const [selectedOrderIds, setSelectedOrderIds] = useState<string[]>([]);
  const [delivererId, setDelivererId] = useState('');
  const [dispatchSearch, setDispatchSearch] = useState('');
  const [dateFilter, setDateFilter] = useState('');
  const [applyBonus, setApplyBonus] = useState(false);
  const pay = usePaySettings();

  const findClient = finderOf(clientes);
  const selected = new Set(selectedOrderIds);
  // The result follows the order of `allPedidos`, not the order of selection. An id whose order
  // has left that list stays in `selectedOrderIds` but no longer counts in the summary or the pay
  // preview.
  const selectedOrders = useStableList(
    selected.size ? allPedidos.filter(({ id }) => selected.has(id)) : [],
  );
  return {
    ...pay,
    ordersById: indexOrders(allPedidos),
    findClient,
    deliverers: users.filter(({ roleId }) => isDelivererRole(roleId)),
    selectedOrderIds,
    selectedOrders,
    toggleOrder: (id: string) => setSelectedOrderIds((ids) => toggled(ids, id)),
    clearSelection: () => setSelectedOrderIds([]),
    delivererId,
    setDelivererId,
    dispatchSearch,
    setDispatchSearch,
    dateFilter,
    setDateFilter,
    applyBonus,
    setApplyBonus,
    selectionSummary: summarizeSelection(selectedOrders),
    payPreview: previewDispatchPay({ ...pay, selectedOrders, view, applyBonus }),
    pendingIncidents: getPendingIncidents(allPedidos, dateFilter),
  };
}

/** What the history shows and which of its manifests is open. */
function useManifestViews(
  view: ControlTowerView,
  dateFilter: string,
  ordersById: ReadonlyMap<string, Pedido>,
) {
  const isHistory = view === 'HISTORIAL';
  const [historySearch, setHistorySearch] = useState('');
  const [historyPage, setHistoryPage] = useState(1);
  const [pendingHistoryPage, setPendingHistoryPage] = useState<number | null>(null);
  const [marked, setMarked] = useState<readonly string[]>([]);
  const [listedIds, setVisibleManifestIds] = useState<string[]>([]);
  const [incidentManifests, setIncidentManifests] = useState<ManifiestoEntrega[]>([]);
  const [editedManifest, setEditedManifest] = useState<ManifiestoEntrega | null>(null);
  const [editedOrderIds, setEditedOrderIds] = useState<string[]>([]);
  const [editSearch, setEditSearch] = useState('');
  const { openManifest, setOpenManifest, partialDetails } = useManifestMovement(view, ordersById);

  // The complete collection is requested only in the history view, and only when a date or a
  // search must be matched. A search of blanks trims to nothing and does not ask for it.
  const history = useManifestHistory({
    habilitado: isHistory,
    requiereColeccionCompleta: isHistory && Boolean(dateFilter || historySearch.trim()),
  });
  // Travel expenses are followed for the manifests on screen: the listed ones in the history, the
  // open one in the movement view and none in other views.
  const followedIds = view === 'MOVIMIENTO_MANIFIESTO' && openManifest ? [openManifest.id] : [];
  const visibleIds = useStableList(isHistory ? listedIds : followedIds);
  return {
    ...partialDetails,
    history,
    historySearch,
    setHistorySearch,
    historyPage,
    setHistoryPage,
    pendingHistoryPage,
    setPendingHistoryPage,
    markedManifestIds: new Set(marked),
    toggleManifestMark: (id: string) => setMarked((ids) => toggled(ids, id)),
    setVisibleManifestIds,
    travelExpenses: useManifestTravelExpenses(visibleIds),
    incidentManifests,
    setIncidentManifests,
    // Incidents have their own list of manifests, so the view decides where to look. When the
    // manifest is not found, the last six characters of the id serve as its name: "abcdef123456"
    // gives "123456". An empty id gives "-".
    nameManifest(manifestId: string | null | undefined) {
      const id = toTrimmedText(manifestId);
      const manifests = view === 'NOVEDADES' ? incidentManifests : history.manifiestos;
      const manifest = manifests.find((one) => one.id === id);
      return manifest ? getManifestReference(manifest) : id.slice(-6) || '-';
    },
    editedManifest,
    setEditedManifest,
    editedOrderIds,
    setEditedOrderIds,
    editSearch,
    setEditSearch,
    openManifest,
    setOpenManifest,
  };
}

export interface ControlTowerProviderProps extends ControlTowerInput {
  children: ReactNode;
}

/** Holds what the views of the control tower share. */
export function ControlTowerProvider({ children, ...input }: ControlTowerProviderProps) {
  const { has } = usePermissions();
  const isNarrow = useIsMobile(769);
  const { isBusy, run: runWrite } = useAction();
  const [commentOrder, setCommentOrder] = useState<Pedido | null>(null);
  const { view, openView } = useTowerView();
  const draft = useDispatchDraft(input, view);
  // These two setters are taken out so that they do not spread into the context value; the views
  // change both manifests through the open and close actions below.
  const { setEditedManifest, setOpenManifest, ...manifests } = useManifestViews(
    view,
    draft.dateFilter,
    draft.ordersById,
  );

  // Later spreads win over earlier ones with the same key, and the members written out below win
  // over them all.
  const tower: ControlTowerValue = {
    ...input,
    ...draft,
    ...manifests,
    ...useTravelInputs(view),
    view,
    openView,
    // Unlike `openView`, this also drops the selected orders and the bonus. The deliverer, the
    // search and the date filter stay as they were.
    switchTab(target) {
      openView(target);
      draft.clearSelection();
      draft.setApplyBonus(false);
    },
    isNarrow,
    isBusy,
    runWrite,
    commentOrder,
    openComment: setCommentOrder,
    closeComment: () => setCommentOrder(null),
    // Without the permission nothing happens, not even the question. The write starts only after
    // confirmation, and a failed deletion skips the success notice.
    deleteManifest(manifestId) {
      if (!has('entregas:eliminar_manifiesto')) return;
      confirmAction('¿Eliminar manifiesto?', async () => {
        await runWrite(async () => {
          await eliminarManifiesto(manifestId);
          showSuccessAlert('Eliminado');
        });
      });
    },
    // Prepares the whole edit before the view opens: the manifest, the ids of the orders it
    // carries and an empty search, so nothing is left over from a manifest edited earlier.
    openManifestEdit(manifest) {
      if (!has('entregas:asignar')) return;
      setEditedManifest(manifest);
      manifests.setEditedOrderIds(carriedOrderIds(manifest, draft.ordersById));
      manifests.setEditSearch('');
      openView('EDITAR_MANIFIESTO');
    },
    // The edited order ids are left alone here, since the next opening overwrites them.
    closeManifestEdit() {
      setEditedManifest(null);
      openView('HISTORIAL');
    },
    openMovement(manifest) {
      setOpenManifest(manifest);
      openView('MOVIMIENTO_MANIFIESTO');
    },
    // Clearing the open manifest also ends the following of its travel expenses.
    closeMovement() {
      setOpenManifest(null);
      openView('HISTORIAL');
    },
  };
  return <ControlTowerContext value={tower}>{children}</ControlTowerContext>;
}
