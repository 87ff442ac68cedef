import { FileSpreadsheet, LoaderCircle } from 'lucide-react';
import { type CSSProperties, type DragEvent, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import { OrderImportPreview } from '@/orders/import/OrderImportPreview';
import type { ProcessFullBatch } from '@/orders/import/orderImportBatch';
import { downloadOrderImportTemplate } from '@/orders/import/orderImportTemplate';
import { useOrderImport } from '@/orders/import/useOrderImport';
import type { Producto } from '@/products/record/producto';
import { ViewIcon } from '@/shell/controls/ViewIcon';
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
      <header className="admin-unified-header">
        <div className="admin-unified-header-left">
          <span
            className="admin-header-icon"
            style={{ '--header-color': 'var(--primary)' } as CSSProperties}
          >
            <ViewIcon name="PEDIDOS_LIST" />
          </span>
          <h1 className="admin-header-title">Carga Inteligente de Pedidos</h1>
          <p className="admin-header-subtitle">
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
      </header>

      {props.existingProducts.length === 0 && (
        <p className="notice error">
          ⚠️ <b>Atención:</b> No se han recibido productos del sistema. Verifica AdminViews.
        </p>
      )}

      {progress === null ? (
        <>
          <FileField isReading={isReading} onFile={readFile} />
          {lines.length > 0 && <OrderImportPreview lines={lines} onConfirm={send} />}
        </>
      ) : (
        <Progress percent={Math.round(progress)} />
      )}
    </div>
  );
}

function FileField({ isReading, onFile }: { isReading: boolean; onFile(file: File): void }) {
  const [isOver, setIsOver] = useState(false);
  const take = (files: FileList | null) => {
    const file = files?.item(0);
    if (file) onFile(file);
  };
  const drop = (event: DragEvent) => {
    event.preventDefault();
    setIsOver(false);
    take(event.dataTransfer.files);
  };
  return (
    <section className="card">
      <div className="card-content">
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
        <label
          className={`${styles.dropZone} ${isOver ? styles.over : ''}`}
          onDragOver={(event) => {
            event.preventDefault();
            setIsOver(true);
          }}
          onDragLeave={() => setIsOver(false)}
          onDrop={drop}
        >
          <input
            className="visually-hidden"
            type="file"
            accept=".xlsx, .xls, .csv"
            onChange={(event) => {
              take(event.target.files);
              // The same file, corrected, can be picked again.
              event.target.value = '';
            }}
          />
          {isReading ? (
            <span className="loading">
              <LoaderCircle className="spin" aria-hidden="true" />
              Cargando...
            </span>
          ) : (
            <>
              <FileSpreadsheet aria-hidden="true" />
              <span>Arrastra tu archivo aquí o haz clic para buscar</span>
            </>
          )}
        </label>
      </div>
    </section>
  );
}

function Progress({ percent }: { percent: number }) {
  return (
    <section className="card" aria-live="polite">
      <div className={`card-content ${styles.progress}`}>
        <h2 className="card-title">Procesando Pedidos...</h2>
        <p className="muted">Por favor espere, esto puede tardar unos momentos.</p>
        <progress className={styles.bar} max={100} value={percent} />
        <b>{percent}% Completado</b>
      </div>
    </section>
  );
}
