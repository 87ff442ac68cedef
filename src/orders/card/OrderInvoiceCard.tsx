/*
 * Puts the card of an order together and decides from the mode, the lock, the client and the state
 * of saving which parts are drawn. Lines, totals and handlers belong to the parent; the hooks here
 * add the screen width, the narrow search mode and whether a save is running. Products found by
 * the search go up through `addLines`, changes to a line through `OrderCardLines`, and a save
 * through `save`; the parent's new props then draw the card again.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useAction } from '@/controls/useAction';
import { useLatestRef } from '@/controls/useLatestRef';
import { useIsMobile } from '@/core/viewport/viewportStore';
import { ClientSummary } from '@/orders/card/ClientSummary';
import { ElectronicInvoiceBlock } from '@/orders/card/ElectronicInvoiceBlock';
import { AdminActions, FieldActions } from '@/orders/card/OrderActions';
import { OrderCardHeader } from '@/orders/card/OrderCardHeader';
import { OrderCardLines } from '@/orders/card/OrderCardLines';
import { OrderComment } from '@/orders/card/OrderComment';
import styles from '@/orders/card/OrderInvoiceCard.module.css';
import { OrderOffers } from '@/orders/card/OrderOffers';
import { OrderTotalsRows } from '@/orders/card/OrderTotalsRows';
import type { OrderInvoiceCardProps } from '@/orders/card/orderCardProps';
import { ProductSearchBox } from '@/orders/card/ProductSearchBox';
import { indexProductsBySku, type SearchedLine } from '@/orders/card/productSearch';
import { useNarrowSearchMode } from '@/orders/card/useNarrowSearchMode';

/** The order as a card: lines, product search, offers, totals and actions. */
export function OrderInvoiceCard(props: OrderInvoiceCardProps) {
  // Flags left out mean a new, unlocked order in the field with no save under way.
  const {
    detalleFinal,
    totalFinal,
    selected,
    catalogo,
    isOrdenLocked = false,
    isEditingFactura = false,
    isAdminEditMode = false,
    hideAdminFooterActions = false,
    pedidoSaveStatus = 'idle',
    documentoElectronico: invoice,
    visitaComentario = '',
  } = props;
  // Until then no product has a price, and a line added now would cost nothing for good.
  const isAwaited = useIsAwaited('products', 'priceLists');
  // Two widths are told apart: the first changes the layout of the lines and the client, the
  // second, at 600, also moves the typing of units into a dialog.
  const isNarrow = useIsMobile();
  const isVeryNarrow = useIsMobile(600);
  // Works both ways: the search box reports its focus through `onSearchFocusChange`, and the
  // result comes back as `focused` and `progress`, which restyle the card and the client summary.
  const search = useNarrowSearchMode({
    isNarrow,
    isOrdenLocked,
    clientCode: selected?.codigo,
    onFocusChange: props.onMobileProductSearchFocusChange,
  });
  // `isBusy` covers only the saves started through `run`; the parent's own status is added to it
  // further down.
  const { isBusy: isSaving, run } = useAction();
  // Hosts tell the person themselves; what they didn't expect is for whoever looks for the fault.
  const save = () => void run(props.handleGuardarPedido, (error) => console.error(error));

  const hostRef = useLatestRef(props);
  // With `handleAddManualLine` the parent gets one call for each line, in the order found.
  // Otherwise all are appended at once, through an updater that builds on the lines present at
  // that moment, not on those of this render. With neither handler nothing is added.
  const addLines = (found: SearchedLine[]) => {
    const { handleAddManualLine, setOrdenActual } = hostRef.current;
    // The discount comes after the spread, so a new line starts at 0 whatever the search put
    // there.
    const lines = found.map((line) => ({ ...line, descuento: 0 }));
    if (handleAddManualLine) for (const line of lines) handleAddManualLine(line);
    else setOrdenActual?.((present) => [...present, ...lines]);
  };

  // Has to stay below the hooks: returning before one of them would change their number when a
  // client is chosen. In the field a missing client doesn't stop the card, it only takes away the
  // client summary and the search.
  if (isAdminEditMode && !selected) {
    return (
      <article className={`card ${styles.card}`}>
        <OrderCardHeader />
        <p className={styles.noClient}>
          Selecciona un cliente para iniciar la creación del pedido.
        </p>
      </article>
    );
  }

  // An electronic document without a number doesn't count yet: the heading and the totals then get
  // no invoice, and the title stays 'FACTURA'.
  const isInvoiced = !!invoice?.numero;
  // The parent may be busy without a save from here, as when it verifies one, so either of the two
  // is enough.
  const isBusy = isSaving || pedidoSaveStatus !== 'idle';
  // Means something only while `isBusy` is true: an idle status also gives 'GUARDANDO...', which
  // is right for a save that has just begun here.
  const busyLabel = pedidoSaveStatus === 'verifying' ? 'VERIFICANDO...' : 'GUARDANDO...';
  // Leaving the empty parts out first avoids a stray space: a date without a time stands alone,
  // and neither gives '', which the heading replaces with dashes.
  const date = [props.fechaFactura, props.horaFactura].filter(Boolean).join(' ');
  // False for an office host that brings its own buttons. It governs both the pair in the heading
  // and the row at the foot.
  const hasAdminActions = isAdminEditMode && !hideAdminFooterActions;

  // The search needs a client and an unlocked order. Offers go away on a locked office order,
  // while elsewhere they stay and are locked, also as long as prices are awaited. The permissions
  // for price and discount are compared with true, so leaving them out means no. Saving is barred
  // at a total of exactly zero; returns may take it below and it can still be saved. A number of
  // 'PENDIENTE' counts as none for printing. The no-sale handler is withheld once the visit is
  // done, which removes its button.
  return (
    <article
      className={`card ${styles.card} ${search.focused ? styles.searching : ''}`}
      {...search.pullHandlers}
    >
      <OrderCardHeader
        invoice={isInvoiced ? invoice : undefined}
        facturaNum={props.facturaNum || 'Nº Pendiente'}
        date={date || '--/--/---- --:--'}
      />
      {hasAdminActions && isOrdenLocked && isNarrow && (
        <div className={styles.headerActions}>
          {props.handleCancelarEdicion && (
            <button className="btn" type="button" onClick={() => props.handleCancelarEdicion?.()}>
              VOLVER
            </button>
          )}
          <button
            className="btn primary"
            type="button"
            onClick={() => props.setIsOrdenLocked?.(false)}
          >
            EDITAR
          </button>
        </div>
      )}
      {selected && (
        <ClientSummary
          client={selected}
          priceList={props.currentListaPrecios}
          routePosition={props.clientOrderIndex ?? 0}
          hasActions={props.showClientQuickActions ?? !hideAdminFooterActions}
          isNarrow={isNarrow}
          isSearching={search.focused}
          searchProgress={search.progress}
          handleOpenClientEdit={props.handleOpenClientEdit}
          handleOpenClientView={props.handleOpenClientView}
          onViewClientKpi={props.onViewClientKpi}
          handleOpenClientMap={props.handleOpenClientMap}
        />
      )}
      {selected && !isOrdenLocked && (
        <ProductSearchBox
          onAdd={addLines}
          loading={isAwaited}
          catalogo={catalogo}
          listaPrecios={props.currentListaPrecios}
          listaPreciosId={props.currentListaPreciosId}
          onMobileSearchFocusChange={search.onSearchFocusChange}
        />
      )}
      <OrderCardLines
        lines={detalleFinal}
        productsBySku={indexProductsBySku(catalogo)}
        ofertas={props.ofertas}
        empaques={props.empaques}
        isOrdenLocked={isOrdenLocked}
        isAdminEditMode={isAdminEditMode}
        canEditPrice={props.canEditPrice === true}
        canEditDiscount={props.canEditDiscount === true}
        isNarrow={isNarrow}
        isVeryNarrow={isVeryNarrow}
        hasClient={!!selected}
        handleUpdateLine={props.handleUpdateLine}
        handleRemoveLine={props.handleRemoveLine}
      />
      <OrderTotalsRows
        lines={detalleFinal}
        totalFinal={totalFinal}
        invoice={isInvoiced ? invoice : undefined}
        isAboveActions={!isAdminEditMode || (hasAdminActions && !isOrdenLocked)}
      />
      {isInvoiced && invoice.cufe && (
        <ElectronicInvoiceBlock invoice={invoice} date={date} isNarrow={isNarrow} />
      )}
      {!(isAdminEditMode && isOrdenLocked) && (
        <OrderOffers
          offers={props.ofertas}
          isOrdenLocked={isOrdenLocked || isAwaited}
          evaluate={props.evaluarDisponibilidadOferta}
          onApply={props.handleAgregarOfertaGlobal}
          onViewImage={props.handleViewOfferImage}
        />
      )}
      <OrderComment
        text={visitaComentario}
        isLocked={isOrdenLocked}
        hasEditor={!isOrdenLocked || isEditingFactura || isAdminEditMode}
        onChange={props.setVisitaComentario}
      />
      {!isAdminEditMode && (
        <FieldActions
          isEditingFactura={isEditingFactura}
          isOrdenLocked={isOrdenLocked}
          isBusy={isBusy}
          saveLabel={isBusy ? busyLabel : 'FACTURAR'}
          canSave={totalFinal !== 0}
          hasRefusedToday={!!props.hasNoVentaToday && props.ordenActual.length > 0}
          canPrint={!!props.facturaNum && props.facturaNum !== 'PENDIENTE'}
          onSave={save}
          onUpdate={props.handleGuardarPedido}
          onEdit={props.handleEditarFactura}
          onCancel={props.handleCancelarEdicion}
          onPrint={props.handlePrintFactura}
          onNoSale={props.visitaCompletadaHoy ? undefined : props.onNoSaleClick}
        />
      )}
      {!isAdminEditMode && props.footerAfterActions}
      {hasAdminActions && !isOrdenLocked && (
        <AdminActions
          saveLabel={isBusy ? busyLabel : (props.adminUpdateText ?? 'FACTURAR')}
          canSave={totalFinal !== 0 && !!selected && !isBusy}
          onSave={save}
          onCancel={props.handleCancelarEdicion}
        />
      )}
    </article>
  );
}
