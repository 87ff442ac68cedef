/*
 * Runs the screen on which one administrative order is created, viewed or edited, while the order
 * itself stays with the App. Each render derives the stored order, the client, the price list and
 * the lock from the props; changes go back through `changeOpenedOrder` and the App's other
 * setters, so the hook itself keeps little more than the state of the client form and of a running
 * save. Three effects fit the opened order to data that comes late or changes meanwhile: stored
 * lines, clients and users. A save fills in an empty date and time, then goes to one of two App
 * handlers, depending on whether the order is new or already stored.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { openClientMap } from '@/clients/list/openClientMap';
import { useClientListRights } from '@/clients/list/useClientListRights';
import { useAction } from '@/controls/useAction';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { showErrorAlert, showWarningAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { getSellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { AdminOrderEditorProps } from '@/orders/admin-editor/AdminOrderEditor';
import { moveToPriceList, withStockFlags } from '@/orders/admin-editor/adminOrderLines';
import { toStoredLines } from '@/orders/admin-editor/adminOrderRecords';
import { readElectronicDocument } from '@/orders/admin-editor/electronicDocument';
import {
  differFromStored,
  hasSameLines,
  loadLines,
  type OrderSheet,
  openStoredOrder,
} from '@/orders/admin-editor/openedOrder';
import { clientPriceList } from '@/orders/admin-editor/orderClients';
import {
  activeSellers,
  clientSellerId,
  findActiveSeller,
  orderSellerId,
} from '@/orders/admin-editor/orderSellers';
import { printOrder } from '@/orders/admin-editor/printOrder';
import { useAdminOrderLines } from '@/orders/admin-editor/useAdminOrderLines';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';
import { DRAFT_BLOCKS_EDIT, hasElectronicDocument } from '@/orders/list/orderText';

/** Milliseconds after a save in which the button takes no other press. */
const PAUSE_AFTER_SAVE = 1000;

const FALLBACK_LIST = 'Ibague';

/** What the editor's screen shows and does beyond the order itself. */
export function useAdminOrderEditor(props: AdminOrderEditorProps) {
  const { clientes, listasDePrecios, adminUsers, orderSheet, changeOpenedOrder } = props;
  const { ordenActual: lines, visitaComentario } = props;
  const { has, hasFullAccess } = usePermissions();
  const clientRights = useClientListRights();

  const creating = props.screen === 'ADMIN_PEDIDO_CREATE';
  // Undefined also when the list doesn't hold the order; cancelling and printing then do nothing.
  const editedOrder = creating
    ? undefined
    : props.allPedidos.find(({ id }) => id === props.editingPedidoId);
  const invoice = readElectronicDocument(editedOrder);
  // A draft is an electronic document for which `readElectronicDocument` gives nothing. Like an
  // invoice, it locks the editor whatever the App's own lock says.
  const hasDraft = !invoice && !!editedOrder && hasElectronicDocument(editedOrder);
  const isLocked = props.isAdminOrdenLocked || !!invoice || hasDraft;

  const clientCode = props.editingPedidoClienteId ?? '';
  const client = buildOrderClientIndex(clientes).find({ clienteId: clientCode })?.client;
  // A list chosen by hand goes before the client's own, and `FALLBACK_LIST` serves when there is
  // neither that nor any price list. A name that no list bears still gets an id, its lower-case
  // form: "Ibague" gives "ibague".
  const listFor = (chosen: Cliente | undefined, chosenList?: string) => {
    const nombre = chosenList || clientPriceList(chosen, listasDePrecios) || FALLBACK_LIST;
    const id = listasDePrecios.find((list) => list.nombre === nombre)?.id ?? nombre.toLowerCase();
    return { id, nombre };
  };
  const priceList = listFor(client, orderSheet.listName);

  // Starts from the sheet of this render, so parts that change together belong in one call: a
  // second call in the same event would undo the first.
  const changeSheet = (parts: Partial<OrderSheet>) =>
    changeOpenedOrder({ orderSheet: { ...orderSheet, ...parts } });

  const canEditPrice = hasFullAccess || has('pedidos:editar_precios');
  const canEditDiscount = hasFullAccess || has('pedidos:editar_descuentos');
  const catalogo = withStockFlags(props.catalogo);
  const today = useWorkingDate();
  // With a cleared date the sheet keeps its "", and only what is saved takes today's; the screen
  // gets both, as `date` and `savedDate`.
  const date = orderSheet.date || today;
  const lineOperations = useAdminOrderLines({
    lines,
    setLines: props.setOrdenActual,
    catalogo,
    listasDePrecios,
    currentListName: priceList.nombre,
    setListName: (listName) => changeSheet({ listName }),
    canEditPrice,
    canEditDiscount,
    isLocked,
    storedOrder: editedOrder,
  });

  // Somebody else may change the stored lines; whatever else changes on the order costs nobody their edits.
  const storedItems = editedOrder?.items;
  // An effect event, so that it sees the newest lines without running at each edit. Say 2 units
  // were loaded and the user typed 5: if 5 comes back from the store, that is their own save and
  // there is no warning; if 3 comes, they are warned.
  const followStoredLines = useEffectEvent(() => {
    // A new array with the same content is no change.
    if (hasSameLines(storedItems, orderSheet.loadedItems)) return;
    // The user's own save comes back this way too, with the lines as they were typed.
    if (differFromStored(lines, orderSheet.loadedItems) && differFromStored(lines, storedItems)) {
      showWarningAlert(
        'Otro usuario modificó los productos de este pedido. Revisa tus cambios antes de guardar.',
      );
    }
    // The stored lines replace those in the editor with or without the warning. `loadedItems` must
    // move along with them, since the next comparison and the saved patch start from it;
    // `asOpened` stays, so changes to the other fields are still found.
    changeOpenedOrder({
      ordenActual: loadLines(storedItems),
      orderSheet: { ...orderSheet, loadedItems: storedItems },
    });
  });
  useEffect(() => {
    if (storedItems) followStoredLines();
  }, [storedItems]);

  // The browser's own way back leads here without an order, and clients may come later than the screen.
  const isWithoutOrder = creating && !clientCode && clientes.length > 0;
  // Opening an order fills in the first client's code, which ends the condition below. If no order
  // can be opened, the condition stays as it was and the effect doesn't run again, so an error
  // doesn't repeat itself.
  const openNewOrder = useEffectEvent(() => props.handleAdminAddPedido());
  useEffect(() => {
    if (isWithoutOrder) openNewOrder();
  }, [isWithoutOrder]);

  // The users may come later than the order, too.
  const sellers = activeSellers(adminUsers);
  const hasSellers = sellers.length > 0;
  // Leaves a seller who can be chosen as they are. An order whose seller sells no more gives "",
  // which changes nothing either, so the order isn't reassigned by merely being opened.
  const assignSeller = useEffectEvent(() => {
    if (sellers.some(({ id }) => id === props.editingPedidoCreadoPor)) return;
    const sellerId = editedOrder
      ? orderSellerId(editedOrder, adminUsers)
      : clientSellerId(client, adminUsers);
    if (sellerId) props.setEditingPedidoCreadoPor(sellerId);
  });
  // Before the sellers can be chosen from: any later, it could replace the user's choice.
  useLayoutEffect(() => {
    if (hasSellers) assignSeller();
  }, [hasSellers]);

  const [clientForm, setClientForm] = useState<'closed' | 'new' | 'view' | 'edit'>('closed');
  /** Also for a client who was changed in the form: a list that the user chose stays as long as the client does. */
  const chooseClient = (chosen: Cliente) => {
    const isOther = chosen.codigo !== clientCode;
    const listName = isOther ? undefined : orderSheet.listName;
    // Another client brings their own seller along, if that one is active; otherwise the present
    // seller stays.
    const seller = isOther && findActiveSeller(adminUsers, chosen.vendedor);
    changeOpenedOrder({
      editingPedidoClienteId: chosen.codigo,
      orderSheet: { ...orderSheet, listName },
      ...(seller && { editingPedidoCreadoPor: seller.id }),
    });
    // Reckoned from the record passed in, because `clientes` may not hold a client who has just
    // been saved. `priceList` below is still the list from before the choice, so the lines move
    // from the old one to the new.
    const newList = listFor(chosen, listName);
    props.setOrdenActual((present) => moveToPriceList(present, catalogo, priceList, newList));
  };

  const { isBusy: saving, run } = useAction();
  const time = orderSheet.time || '00:00';

  // An order whose id starts with "temp-" is saved as a new one, although it was opened for
  // editing. Its state "Pendiente", or none at all, becomes "Facturado"; any other state is kept.
  // It also keeps its own invoice number, whereas an order being created takes the previewed one.
  const writeOrder = () => {
    const values = { fecha: date, hora: time };
    const storedState = editedOrder?.estado;
    const isNew = creating || !!editedOrder?.id.startsWith('temp-');
    if (!isNew) return props.handleAdminSavePedido(values);
    return props.handleAdminSaveNewPedido({
      ...values,
      estado: !storedState || storedState === 'Pendiente' ? 'Facturado' : storedState,
      facturaNum: (creating ? props.nextFacturaNum : editedOrder?.facturaNum) ?? undefined,
      comentario: visitaComentario,
      notas: visitaComentario,
    });
  };

  const save = async () => {
    if (invoice) {
      showWarningAlert(
        'La factura electrónica no se puede editar. Las correcciones se realizan mediante nota crédito.',
      );
      return;
    }
    await run(async () => {
      // The failure ends here as an alert, so the pause follows a failed write as well as a good
      // one.
      await writeOrder().catch((error: unknown) => showErrorAlert(getErrorText(error)));
      await new Promise((resolve) => setTimeout(resolve, PAUSE_AFTER_SAVE));
    });
  };

  return {
    creating,
    /** The order as stored, while editing. */
    editedOrder,
    invoice,
    /** Locked by the App, or by an electronic invoice or its draft. */
    isLocked,
    // Only a draft needs the check: with an invoice, `isLocked` stays true whatever the App's lock
    // becomes.
    setIsLocked(locked: boolean) {
      if (hasDraft && !locked) showWarningAlert(DRAFT_BLOCKS_EDIT);
      else props.setIsAdminOrdenLocked(locked);
    },
    canEdit: has('pedidos:editar'),
    canEditPrice,
    canEditDiscount,
    salesPolicy: getSellerSalesPolicy(props.currentUser, {
      hasFullAccess,
      canManageReturns: has('pedidos:gestionar_devoluciones'),
    }),
    /** The catalogue with `validar_stock` as true or false. */
    catalogo,
    lineOperations,

    client,
    chooseClient,
    sellers,
    priceList,
    date: orderSheet.date,
    time: orderSheet.time,
    /** An empty date takes the time with it. */
    setDate: (next: string) => changeSheet({ date: next, time: next && time }),
    // Ignored without a date, which keeps the rule that an empty date has an empty time.
    setTime(next: string) {
      if (orderSheet.date) changeSheet({ time: next });
    },
    /** Date and time as a save would store them. */
    savedDate: date,
    savedTime: time,

    clientForm,
    setClientForm,
    /** False leaves the form open. */
    async saveClient(saved: Cliente): Promise<boolean> {
      // The client is chosen only after a successful save, so the order never points to one who
      // wasn't stored.
      const isSaved = await props.handleSaveCliente(saved, false, true);
      if (isSaved) {
        setClientForm('closed');
        chooseClient(saved);
      }
      return isSaved;
    },
    openClientMap() {
      if (!client) return;
      // A locked order shows its client read-only, even to somebody who may edit clients.
      const mode = !isLocked && clientRights.edit ? 'edit' : 'view';
      openClientMap(client, mode, {
        rights: clientRights,
        onOpenMap: props.onOpenMap,
        onViewLocation: () => {},
      });
    },

    saving,
    save,
    /** Back to the order as stored, read-only. */
    cancelEdit() {
      if (creating) {
        props.onBack();
      } else if (editedOrder) {
        // Takes the order as it is stored now, not as it was at the opening, and so renews what
        // later changes are compared with.
        changeOpenedOrder(openStoredOrder(editedOrder, adminUsers));
        props.setIsAdminOrdenLocked(true);
      }
    },
    print() {
      // Prints nothing while creating, as there is no stored order yet. Lines, total, date and
      // time come from the editor, so unsaved changes are printed too; the remaining fields, the
      // note among them, are the stored ones. An order without an invoice number shows its id.
      if (!editedOrder || !client) return;
      printOrder({
        order: {
          ...editedOrder,
          clienteId: client.codigo,
          clienteNombre: client.nombre_negocio || client.nombre,
          items: toStoredLines(lines),
          total: lineOperations.total,
          facturaNum: editedOrder.facturaNum || editedOrder.id,
          fecha: orderSheet.date || editedOrder.fecha,
          hora: orderSheet.time || editedOrder.hora,
          ciudad: client.ciudad || editedOrder.ciudad || '',
        },
        client,
        pdfUrl: invoice?.pdfUrl,
        appSettings: props.appSettings,
        formasDePago: props.formasDePago,
      });
    },
  };
}

/**
 * Follows from what the hook returns, so a new member there needs no second declaration.
 */
export type AdminOrderEditorState = ReturnType<typeof useAdminOrderEditor>;
