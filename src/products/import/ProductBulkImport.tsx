import { SheetField } from '@/controls/SheetField';
import { SheetImportCard } from '@/controls/SheetImportCard';
import { describeFaultyRows } from '@/core/files/faultyRows';
import type { ProductImport } from '@/products/import/productImportRows';
import { downloadProductImportTemplate } from '@/products/import/productImportTemplate';
import type { ImportTarget } from '@/products/import/uploadProducts';
import { useProductImport } from '@/products/import/useProductImport';
import styles from './ProductBulkImport.module.css';

export interface ProductBulkImportProps extends ImportTarget {
  /** Leaves the import; also called after a finished upload. */
  onBack(): void;
}

export function ProductBulkImport({ onBack, ...target }: ProductBulkImportProps) {
  const { sheet, progress, readFile, upload } = useProductImport(target, onBack);
  const isUploading = progress !== null;
  return (
    <div className="global-view-container layout-page">
      <SheetImportCard
        title="Carga Masiva ULTRA RÁPIDA"
        subtitle="Batch directo a Firestore. 500 productos por segundo."
        onClose={onBack}
      >
        <SheetField
          label="Arrastra tu archivo Excel aquí o haz clic para buscar"
          isDisabled={isUploading}
          onFile={readFile}
          downloadTemplate={downloadProductImportTemplate}
        />
      </SheetImportCard>

      {sheet && (
        <>
          <Preview sheet={sheet} />
          <div className="action-bar">
            <button className="btn primary" type="button" disabled={isUploading} onClick={upload}>
              {isUploading
                ? `⚡ Subiendo... ${progress}/${sheet.rows.length}`
                : `🚀 Subir ${sheet.rows.length} productos AHORA`}
            </button>
          </div>
        </>
      )}
    </div>
  );
}

const PREVIEW_ROWS = 5;
const PREVIEW_COLUMNS = ['sku', 'nombre', 'categoria', 'stock_disponible', 'costo'] as const;

function Preview({ sheet: { rows, priceHeaders, faults } }: { sheet: ProductImport }) {
  return (
    <section className="card" aria-labelledby="product-preview-title">
      <div className="card-header">
        <h2 className="card-title" id="product-preview-title">
          Vista Previa ({rows.length} items)
        </h2>
        {priceHeaders.length > 0 && (
          <span className="muted">Listas: {priceHeaders.join(', ')}</span>
        )}
      </div>
      {faults.length > 0 && (
        <p className={`notice ${styles.faults}`}>{describeFaultyRows(faults)}</p>
      )}
      <div className="card-content card-content-table">
        <div className="table-container">
          <table className={`clients-table ${styles.preview}`}>
            <thead>
              <tr>
                {PREVIEW_COLUMNS.map((column) => (
                  <th key={column} scope="col">
                    {column}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {rows.slice(0, PREVIEW_ROWS).map((row, place) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: a file may hold one code twice, and its rows never move
                <tr key={place}>
                  {PREVIEW_COLUMNS.map((column) => (
                    <td key={column}>{row[column]}</td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      </div>
    </section>
  );
}
