import { useEffect, useState } from 'react';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { useConfigDocument } from '@/core/live/useConfigDocument';
import { AlertModal } from '@/core/messages/AlertModal';
import { applyMessageOverrides } from '@/core/messages/messageCatalog';
import type { ItemPedido, Pedido } from '@/orders/record/orderRecord';
import { CambiosDevoluciones } from '@/orders/returns/CambiosDevoluciones';
import { editarPedido } from '@/orders/services/orderServices';
import type { Producto } from '@/products/record/producto';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

const settings = new URLSearchParams(location.search);
const NO_MESSAGES: Record<string, string> = {};
const orderId = settings.get('order') ?? '';

/** The panel beside the stored order ?order=ID, as its editors show it; ?admin=1 for the office's layout. */
export default function OrderReturns() {
  const orders = useCollectionListener('pedidos', (order) => order as unknown as Pedido);
  const products = useCollectionListener('productos', (product) => product as unknown as Producto);
  const messages = useConfigDocument('configuracion/maestroMensajes', 'items', NO_MESSAGES);
  useEffect(() => applyMessageOverrides(messages.data), [messages.data]);
  const [changed, setChanged] = useState<ItemPedido[]>();
  const [note, setNote] = useState('');
  const stored = orders.data.find(({ id }) => id === orderId);
  if (!stored) return null;
  const lines = changed ?? stored.items;
  const total = lines.reduce((sum, line) => sum + line.subtotal, 0);
  return (
    <div className="container layout-stack-md">
      <GlobalStyles />
      <AlertModal />
      <CambiosDevoluciones
        catalogo={products.data}
        currentListaPrecios={settings.get('list') ?? 'General'}
        totalFactura={total}
        setOrdenActual={(update) => setChanged((present) => update(present ?? stored.items))}
        isAdmin={settings.has('admin')}
        placeProcessButtonInHeader={settings.has('admin')}
      />
      <button
        className="btn"
        type="button"
        onClick={() =>
          editarPedido(orderId, { items: lines, total }).then(
            () => setNote('Guardado'),
            (error: Error) => setNote(error.message),
          )
        }
      >
        Guardar pedido
      </button>
      <output>
        {lines.length} líneas, total {total}. {note}
      </output>
    </div>
  );
}
