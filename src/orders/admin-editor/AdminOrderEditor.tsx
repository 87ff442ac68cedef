/*
 * Puts the order editor together: useAdminOrderEditor turns the props into one editor object,
 * which is then shared by the header, the controls, the invoice card, the returns and the client
 * dialog. The order lines belong to the caller, coming in as ordenActual and going back through
 * setOrdenActual, while the editor object brings the lock, the client, the price list and the
 * save. Once there is an invoice, its tracking replaces the controls, the returns disappear and
 * the card can no longer change the lock. Early returns handle an order or a client that is not
 * there before the main markup relies on them.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { OpenMap, SaveCliente } from '@/controls/app/handlerTypes';
import { LoadingRows } from '@/controls/LoadingRows';
import { SectionPlaceholderCard } from '@/controls/SectionPlaceholderCard';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { AjustesApp } from '@/core/records/settingsRecord';
import type { AdminUser } from '@/core/users/adminUsers';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { Oferta } from '@/offers/record/oferta';
import { ClientFormDialog } from '@/orders/admin-editor/ClientFormDialog';
import { InvoiceTracking } from '@/orders/admin-editor/InvoiceTracking';
import { OrderControls } from '@/orders/admin-editor/OrderControls';
import { OrderEditorHeader } from '@/orders/admin-editor/OrderEditorHeader';
import { useAdminOrderEditor } from '@/orders/admin-editor/useAdminOrderEditor';
import type {
  AdminOrderHandlers,
  AdminOrderState,
} from '@/orders/admin-editor/useAdminOrderHandlers';
import { useProductSearchFold } from '@/orders/admin-editor/useProductSearchFold';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import { ADMIN_SEARCH_HOST_CLASS } from '@/orders/card/searchHostMarkers';
import { CambiosDevoluciones } from '@/orders/returns/CambiosDevoluciones';
import styles from './AdminOrderEditor.module.css';

/**
 * Handed whole to useAdminOrderEditor, so a prop that the markup below never reads can still
 * matter to the hook.
 */
export interface AdminOrderEditorProps
  extends AdminOrderState,
    Pick<
      AdminOrderHandlers,
      'handleAdminAddPedido' | 'handleAdminSaveNewPedido' | 'handleAdminSavePedido'
    > {
  screen: 'ADMIN_PEDIDO_CREATE' | 'ADMIN_PEDIDO_EDIT';
  allPedidos: Pedido[];
  clientes: Cliente[];
  catalogo: Producto[];
  ofertas: Oferta[];
  listasDePrecios: ListaPrecios[];
  /** Packaging names. */
  empaques: string[];
  formasDePago: MaestroItem[];
  segmentos: MaestroItem[];
  canales: MaestroItem[];
  /** Distribution zones offered in the client forms. */
  zonas: { id: string; nombre: string }[];
  adminUsers: AdminUser[];
  currentUser: AdminUser | null;
  /** Undefined until the settings are loaded. */
  appSettings?: AjustesApp;
  handleSaveCliente: SaveCliente;
  onOpenMap?: OpenMap;
  /** Opens the client's indicators; coming back leads to this editor. */
  onOpenClientKpi(clientCode: string): void;
  onBack(): void;
}

/** Administrators may change lines that an offer locks for sellers. */
const unlockLine = ({ bloqueado, ...line }: ItemPedido): ItemPedido => line;

/**
 * Fills handlers of the invoice card that must have no effect here: the no-sale click, and the
 * change of the lock once the order has an invoice.
 */
const doNothing = () => {};

/** Screen that creates, edits and shows one order. */
export function AdminOrderEditor(props: AdminOrderEditorProps) {
  const editor = useAdminOrderEditor(props);
  const isNarrow = useIsMobile();
  const awaitsOrders = useIsAwaited('orders');
  const awaitsClients = useIsAwaited('clients');
  const { reveal, onMobileProductSearchFocusChange } = useProductSearchFold();
  const { creating, editedOrder, client, invoice, isLocked, lineOperations, salesPolicy } = editor;

  // Absent and not yet loaded look the same in the data, so the awaited lists decide. While orders
  // or clients are still on their way, rows of placeholders show instead of an error that would
  // vanish a moment later. A new order has no edited order to wait for, but it still needs a
  // client.
  if ((!creating && !editedOrder && awaitsOrders) || (!client && awaitsClients)) {
    return <LoadingRows />;
  }
  // From here on the orders are no longer awaited, so an order that is still absent was really not
  // found.
  if (!creating && !editedOrder) {
    return (
      <EmptyEditor title="ERROR DE CARGA" onBack={props.onBack}>
        No se encontró el pedido a editar.
      </EmptyEditor>
    );
  }
  // Past this check the client is known to be set, which the spread into the card's selected prop
  // below relies on.
  if (!client) {
    return (
      <EmptyEditor title="CREANDO PEDIDO" onBack={props.onBack}>
        No hay clientes cargados o debe seleccionar un cliente válido.
      </EmptyEditor>
    );
  }

  // Builds new line objects without bloqueado for display; the caller's ordenActual keeps the
  // flag. The card gets the result both as ordenActual and as detalleFinal, so the two can't
  // differ.
  const lines = props.ordenActual.map(unlockLine);
  // A new order shows the next number to be given out, an existing one the number it already has.
  const facturaNum = creating ? props.nextFacturaNum : editedOrder?.facturaNum;
  const updateText = isNarrow ? 'ACTUALIZAR' : 'ACTUALIZAR PEDIDO';
  // A running save locks the order as well. Without the test for saving, the returns section would
  // be taken off the screen during each save and mounted afresh afterwards, losing whatever state
  // it holds.
  const hasReturns = salesPolicy.canManageReturns && !invoice && (!isLocked || editor.saving);
  // Applied only while reveal is below 1. At 0.4, for instance, the wrapper gets the folding
  // class, --reveal: 0.4 and inert, which keeps focus and clicks out of the partly hidden
  // controls; at 1 it is back to the plain class with neither.
  const fold = { '--reveal': reveal };

  // The card's key contains the order's id, so going to another order mounts a new card instead of
  // carrying over the state of the last one. The client is passed with lista_precios replaced by
  // the editor's price list, so that the card goes by the list of this order even when the
  // client's own record names a different one.
  return (
    <section className={`${ADMIN_SEARCH_HOST_CLASS} ${styles.editor}`}>
      <div
        className={reveal < 1 ? styles.folding : styles.around}
        style={reveal < 1 ? fold : undefined}
        inert={reveal < 1}
      >
        <OrderEditorHeader editor={editor} isNarrow={isNarrow} setIsLocked={editor.setIsLocked} />
        {invoice ? (
          <InvoiceTracking invoice={invoice} />
        ) : (
          <OrderControls
            editor={editor}
            clientes={props.clientes}
            sellerId={props.editingPedidoCreadoPor}
            setSellerId={props.setEditingPedidoCreadoPor}
            listasDePrecios={props.listasDePrecios}
            isNarrow={isNarrow}
          />
        )}
      </div>

      <OrderInvoiceCard
        key={creating ? 'pedido-admin-new' : `pedido-admin-${props.editingPedidoId}`}
        isAdminEditMode
        hideAdminFooterActions
        showClientQuickActions
        adminUpdateText={creating ? 'FACTURAR' : updateText}
        facturaNum={facturaNum}
        documentoElectronico={invoice}
        ordenActual={lines}
        detalleFinal={lines}
        setOrdenActual={props.setOrdenActual}
        totalFinal={lineOperations.total}
        isOrdenLocked={isLocked}
        setIsOrdenLocked={invoice ? doNothing : editor.setIsLocked}
        fechaFactura={editor.savedDate}
        horaFactura={editor.savedTime}
        selected={{ ...client, lista_precios: editor.priceList.nombre }}
        currentListaPrecios={editor.priceList.nombre}
        currentListaPreciosId={editor.priceList.id}
        catalogo={editor.catalogo}
        ofertas={props.ofertas}
        empaques={props.empaques}
        canEditPrice={editor.canEditPrice}
        canEditDiscount={editor.canEditDiscount}
        handleGuardarPedido={editor.save}
        handleCancelarEdicion={editor.cancelEdit}
        handleUpdateLine={lineOperations.handleUpdateLine}
        handleRemoveLine={lineOperations.handleRemoveLine}
        handleAddManualLine={lineOperations.handleAddManualLine}
        evaluarDisponibilidadOferta={lineOperations.evaluarDisponibilidadOferta}
        handleAgregarOfertaGlobal={lineOperations.handleAgregarOfertaGlobal}
        handleViewOfferImage={() => showWarningAlert('OFERTAS_VIEW_IMAGE_UNAVAILABLE')}
        handleOpenClientView={() => editor.setClientForm('view')}
        handleOpenClientEdit={() => editor.setClientForm('edit')}
        handleOpenClientMap={editor.openClientMap}
        onViewClientKpi={props.onOpenClientKpi}
        visitaComentario={props.visitaComentario}
        setVisitaComentario={props.setVisitaComentario}
        visitaCompletadaHoy
        onNoSaleClick={doNothing}
        onMobileProductSearchFocusChange={onMobileProductSearchFocusChange}
      />

      {hasReturns && (
        <CambiosDevoluciones
          catalogo={editor.catalogo}
          currentListaPrecios={editor.priceList.nombre}
          currentListaPreciosId={editor.priceList.id}
          setOrdenActual={props.setOrdenActual}
          totalFactura={lineOperations.total}
          isOrdenLocked={isLocked}
          isAdmin
          placeProcessButtonInHeader
          sinRestriccionesCambioDevolucion={salesPolicy.unlimitedReturnsAndExchanges}
          porcentajeMaximoCambioDevolucion={salesPolicy.maxReturnExchangePercent}
          unidadesMaximasCambioDevolucion={salesPolicy.maxReturnExchangeUnits}
        />
      )}
      <ClientFormDialog editor={editor} lists={props} />
    </section>
  );
}

/**
 * Stands in for the whole editor when there is no order or no client to work on, leaving the way
 * back as the only action.
 */
function EmptyEditor({
  title,
  children,
  onBack,
}: {
  title: string;
  /**
   * Plain text only, since it is placed inside a paragraph.
   */
  children: string;
  onBack(): void;
}) {
  return (
    <SectionPlaceholderCard viewName={title}>
      <p className="muted">{children}</p>
      <button className={`btn ${styles.back}`} type="button" onClick={onBack}>
        Volver
      </button>
    </SectionPlaceholderCard>
  );
}
