import { useOrderDocuments } from '@/orders/documents/useOrderDocuments';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';
import { ProveedorSesion } from '@/shell/app/ProveedorSesion';
import { useApplication } from '@/shell/app/useApplication';

function Receipt() {
  const {
    pedidos: { pedidos },
    clientes,
    catalogo,
    formasDePago,
    loadedAppSettings,
  } = useApplication().datos;
  const documents = useOrderDocuments({
    pedidos,
    clientes,
    clientIndex: buildOrderClientIndex(clientes),
    catalogo,
    appSettings: loadedAppSettings,
    formasDePago,
    selection: [],
    canPrint: true,
    autoDownloadFormat: '80mm',
  });
  const [order] = pedidos;
  if (!order || !loadedAppSettings || !clientes.length) return null;
  return (
    <button type="button" onClick={() => documents.handleOrderDocumentAction(order, 'download')}>
      Descargar tirilla
    </button>
  );
}

/** The stored order's receipt as a picture, which no screen offers. */
export default function ReceiptPicture() {
  return (
    <ProveedorSesion>
      <Receipt />
    </ProveedorSesion>
  );
}
