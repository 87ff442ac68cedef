import { SheetField } from '@/controls/SheetField';
import { SheetImportCard } from '@/controls/SheetImportCard';
import type { Producto } from '@/core/records/producto';
import { OrderImportPreview } from '@/orders/import/OrderImportPreview';
import type { ProcessFullBatch } from '@/orders/import/orderImportBatch';
import { downloadOrderImportTemplate } from '@/orders/import/orderImportTemplate';
import { useOrderImport } from '@/orders/import/useOrderImport';
import styles from './OrderImportView.module.css';

export interface OrderImportViewProps {
  onBack(): void;
  existingProducts: Producto[];
  /** Receives the valid lines; a rejection's text is shown. */
  onProcessFullBatch: ProcessFullBatch;
}

export function OrderImportView(props: OrderImportViewProps) {
  const { lines, isReading, progress, readFile, send } = useOrderImport(props);
  return (
    <div className="global-view-container layout-page">
      <SheetImportCard
        title="Carga Inteligente de Pedidos"
        subtitle={
          <>
            Campos requeridos: Pedido, Fecha, Hora, Estado, Vendedor, Cliente, SKU, Cantidad.
            <br />
            El sistema agrupará automáticamente las líneas del mismo pedido.
          </>
        }
        onClose={props.onBack}
      >
        {props.existingProducts.length === 0 && (
          <p className="notice error">
            ⚠️ <b>Atención:</b> No se han recibido productos del sistema. Verifica AdminViews.
          </p>
        )}
        {progress === null ? (
          <SheetField
            label="Arrastra tu archivo aquí o haz clic para buscar"
            isReading={isReading}
            onFile={readFile}
            downloadTemplate={downloadOrderImportTemplate}
            templateNote="Estados válidos: FACTURADO, ANULADO, EN RUTA, ENTREGADO, PENDIENTE"
          />
        ) : (
          <Progress percent={Math.round(progress)} />
        )}
      </SheetImportCard>

      {progress === null && lines.length > 0 && (
        <>
          <OrderImportPreview lines={lines} />
          <div className={`action-bar ${styles.actions}`}>
            <button
              className="btn primary"
              type="button"
              disabled={!lines.some((line) => line._isValid)}
              onClick={send}
            >
              Confirmar Importación
            </button>
          </div>
        </>
      )}
    </div>
  );
}

function Progress({ percent }: { percent: number }) {
  return (
    <div className={styles.progress} aria-live="polite">
      <h3>Procesando Pedidos...</h3>
      <p className="muted">Por favor espere, esto puede tardar unos momentos.</p>
      <progress className={styles.bar} max={100} value={percent} />
      <b>{percent}% Completado</b>
    </div>
  );
}
