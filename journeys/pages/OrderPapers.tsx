import type { Cliente } from '@/clients/record/cliente';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { useConfigDocument } from '@/core/live/useConfigDocument';
import { AlertModal } from '@/core/messages/AlertModal';
import { PrintFormatDialog } from '@/orders/documents/PrintFormatDialog';
import { useOrderDocuments } from '@/orders/documents/useOrderDocuments';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';
import type { Pedido } from '@/orders/record/orderRecord';
import type { Producto } from '@/products/record/producto';
import type { AjustesApp } from '@/settings/company/settingsRecord';
import type { MaestroItem } from '@/settings/lists/maestroItem';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

const asReceiptImage = new URLSearchParams(location.search).has('image');
const NO_SETTINGS = {};
const NO_TERMS: MaestroItem[] = [];

/** Every stored order with its document buttons; all of them are the batch. ?image=1 downloads receipts as pictures. */
export default function OrderPapers() {
  const orders = useCollectionListener('pedidos', (order) => order as unknown as Pedido);
  const clients = useCollectionListener('clientes', (client) => client as unknown as Cliente);
  const products = useCollectionListener('productos', (product) => product as unknown as Producto);
  const settings = useConfigDocument<object>('configuracion/ajustesApp', 'settings', NO_SETTINGS);
  const terms = useConfigDocument('configuracion/maestroFormasPago', 'items', NO_TERMS);
  const documents = useOrderDocuments({
    pedidos: orders.data,
    clientes: clients.data,
    clientIndex: buildOrderClientIndex(clients.data),
    catalogo: products.data,
    appSettings: settings.data as AjustesApp,
    formasDePago: terms.data,
    selection: orders.data.map(({ id }) => id),
    canPrint: true,
    autoDownloadFormat: asReceiptImage ? '80mm' : undefined,
  });
  const isReady = ![orders, clients, products, settings, terms].some(({ loading }) => loading);
  return (
    <div className="container layout-stack-md">
      <GlobalStyles />
      <AlertModal />
      <PrintFormatDialog chooser={documents.formatChooser} />
      {isReady &&
        orders.data.map((order) => (
          <p key={order.id}>
            {order.facturaNum}{' '}
            <button
              className="btn"
              type="button"
              onClick={() => documents.handleOrderDocumentAction(order, 'print')}
            >
              Imprimir {order.facturaNum}
            </button>
            <button
              className="btn"
              type="button"
              onClick={() => documents.handleOrderDocumentAction(order, 'download')}
            >
              Descargar {order.facturaNum}
            </button>
          </p>
        ))}
      <button className="btn" type="button" onClick={() => documents.printSelectedBatch('80mm')}>
        Imprimir Tirillas
      </button>
      <button className="btn" type="button" onClick={() => documents.printSelectedBatch('carta')}>
        Imprimir Cartas
      </button>
    </div>
  );
}
