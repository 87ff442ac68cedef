import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { OrderImportPreview } from '@/orders/import/OrderImportPreview';
import type { ProcessFullBatch } from '@/orders/import/orderImportBatch';
import { downloadOrderImportTemplate } from '@/orders/import/orderImportTemplate';
import { useOrderImport } from '@/orders/import/useOrderImport';
import type { Producto } from '@/products/record/producto';
import { SheetDropZone } from '@/shell/controls/SheetDropZone';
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
      <section className="card" aria-labelledby="order-import-title">
        <div className={`card-header ${styles.head}`}>
          <div>
            <h2 className="card-title" id="order-import-title">
              Carga Inteligente de Pedidos
            </h2>
            <p className={styles.subtitle}>
              Campos requeridos: Pedido, Fecha, Hora, Estado, Vendedor, Cliente, SKU, Cantidad.
              <br />
              El sistema agrupará automáticamente las líneas del mismo pedido.
            </p>
          </div>
          <button
            className={`icon-btn ${styles.close}`}
            type="button"
            aria-label="Cerrar"
            title="Cerrar"
            onClick={props.onBack}
          >
            ×
          </button>
        </div>
        <div className="card-content">
          {props.existingProducts.length === 0 && (
            <p className={`notice error ${styles.notice}`}>
              ⚠️ <b>Atención:</b> No se han recibido productos del sistema. Verifica AdminViews.
            </p>
          )}
          {progress === null ? (
            <FileField isReading={isReading} onFile={readFile} />
          ) : (
            <Progress percent={Math.round(progress)} />
          )}
        </div>
      </section>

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

function FileField({ isReading, onFile }: { isReading: boolean; onFile(file: File): void }) {
  return (
    <>
      <div className={styles.template}>
        <button
          className="btn small"
          type="button"
          onClick={() =>
            downloadOrderImportTemplate().catch((error: unknown) =>
              showErrorAlert(getErrorText(error)),
            )
          }
        >
          📥 Descargar Plantilla
        </button>
        <span className="muted">
          Estados válidos: FACTURADO, ANULADO, EN RUTA, ENTREGADO, PENDIENTE
        </span>
      </div>
      <SheetDropZone
        label="Arrastra tu archivo aquí o haz clic para buscar"
        isReading={isReading}
        onFile={onFile}
      />
    </>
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
