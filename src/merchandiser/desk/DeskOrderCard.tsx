/*
 * Fits the desk's order to the shared invoice card by passing the desk's fields under the names
 * that the card expects. The enlarged offer image is kept here, outside the desk's own state.
 */
import type { DeskViewProps } from '@/merchandiser/desk/useMerchandiserOrderDesk';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import { useOfferView } from '@/seller/controller/useOfferView';
import { OfferImage } from '@/seller/screens/OfferImage';

export function DeskOrderCard({ desk, inputs, client }: DeskViewProps) {
  const { offerImage, handleViewOfferImage, handleCloseOfferImage } = useOfferView();
  // The desk is spread first, so a prop named after it wins where both carry the same name.
  return (
    <>
      <OrderInvoiceCard
        {...desk}
        detalleFinal={desk.ordenActual}
        selected={client}
        catalogo={inputs.catalogo}
        ofertas={desk.ofertasActivas}
        canEditDiscount={inputs.canEditDiscount}
        canEditPrice={inputs.canEditPrice}
        handleGuardarPedido={desk.handleFacturarPedido}
        handleViewOfferImage={handleViewOfferImage}
        handleOpenClientView={() => inputs.onOpenClientView(client)}
        handleOpenClientEdit={() => inputs.onOpenClientEdit(client)}
      />
      {offerImage && <OfferImage source={offerImage} onClose={handleCloseOfferImage} />}
    </>
  );
}
