import { useState } from 'react';
import type { Cliente } from '@/clients/record/cliente';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { AlertModal } from '@/core/messages/AlertModal';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { Oferta } from '@/offers/record/oferta';
import { OrderInvoiceCard } from '@/orders/card/OrderInvoiceCard';
import type { EditableLineField } from '@/orders/card/orderLineRules';
import { SELLER_SCROLL_CLASS } from '@/orders/card/searchHostMarkers';
import type { ItemPedido } from '@/orders/record/orderRecord';
import { type CreatedOrder, editarPedido, enviarPedido } from '@/orders/services/orderServices';
import type { Producto } from '@/products/record/producto';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

const given = new URLSearchParams(location.search);

function priceLine(line: ItemPedido): ItemPedido {
  const { precio, unidades = 0, descuento = 0 } = line;
  return { ...line, subtotal: precio * unidades * (1 - descuento / 100) };
}

/** The order card between the seller's two bars, for the client ?client=CODE; ?lines=N fills it. */
export default function SaleForm() {
  const isPhone = useIsMobile();
  const { data: catalogo } = useCollectionListener('productos', (record) => record as Producto);
  const { data: clientes } = useCollectionListener('clientes', (record) => record as Cliente);
  const { data: ofertas } = useCollectionListener('ofertas', (record) => record as Oferta);
  const [lines, setLines] = useState<ItemPedido[]>(() =>
    Array.from({ length: Number(given.get('lines')) }, (_, index) =>
      priceLine({
        sku: `L-${index}`,
        nombre: `Producto ${index}`,
        precio: 2500,
        unidades: 12,
        subtotal: 0,
        tag: 'Base',
      }),
    ),
  );
  const [comment, setComment] = useState('');
  const [saved, setSaved] = useState<CreatedOrder | null>(null);
  const [isLocked, setIsLocked] = useState(false);
  const [reveal, setReveal] = useState(1);
  const selected = clientes.find(({ codigo }) => codigo === given.get('client'));
  const total = lines.reduce((sum, { subtotal }) => sum + subtotal, 0);

  const save = async () => {
    const { codigo = '', nombre } = selected ?? {};
    const order = { clienteId: codigo, clienteNombre: nombre, items: lines, total, notas: comment };
    if (saved) await editarPedido(saved.pedidoId, order);
    else setSaved(await enviarPedido(order, { requestId: crypto.randomUUID() }));
    setIsLocked(true);
  };

  const bar = {
    position: 'fixed',
    insetInline: 0,
    height: 54,
    display: 'grid',
    placeItems: 'center',
    background: '#fff',
  } as const;
  return (
    <>
      <GlobalStyles />
      <AlertModal />
      {reveal > 0 && <nav style={{ ...bar, top: 0, opacity: reveal }}>Avance KPI No venta</nav>}
      <main
        className={SELLER_SCROLL_CLASS}
        style={{
          position: 'fixed',
          inset: `${Math.round(reveal * (isPhone ? 58 : 64))}px 0 54px`,
          overflowY: 'auto',
        }}
      >
        <div style={{ maxWidth: 1100, margin: '0 auto' }}>
          <OrderInvoiceCard
            ordenActual={lines}
            detalleFinal={lines}
            totalFinal={total}
            setOrdenActual={setLines}
            isOrdenLocked={isLocked}
            isEditingFactura={!!saved}
            selected={selected}
            catalogo={catalogo}
            isLoadingCatalogo={!catalogo.length}
            ofertas={ofertas}
            currentListaPrecios="Tienda a tienda"
            currentListaPreciosId="tat"
            empaques={['UNIDAD', 'CAJA', 'BULTO']}
            facturaNum={saved?.numeroFactura}
            fechaFactura="2026-06-10"
            horaFactura="10:00"
            visitaComentario={comment}
            setVisitaComentario={setComment}
            handleUpdateLine={(index: number, field: EditableLineField, value: number | string) =>
              setLines((present) =>
                present.map((line, place) =>
                  place === index ? priceLine({ ...line, [field]: value }) : line,
                ),
              )
            }
            handleRemoveLine={(index) =>
              setLines((present) => present.filter((_, place) => place !== index))
            }
            handleAddManualLine={(line) => setLines((present) => [...present, line])}
            handleAgregarOfertaGlobal={() => {}}
            handleViewOfferImage={() => {}}
            handleGuardarPedido={save}
            handleEditarFactura={() => setIsLocked(false)}
            handleCancelarEdicion={() => setIsLocked(true)}
            handlePrintFactura={() => print()}
            onNoSaleClick={() => {}}
            canEditDiscount
            onMobileProductSearchFocusChange={(focused, progress) =>
              setReveal(focused ? progress : 1)
            }
          />
        </div>
      </main>
      <nav style={{ ...bar, bottom: 0 }}>Ruta Facturar Pedidos</nav>
    </>
  );
}
