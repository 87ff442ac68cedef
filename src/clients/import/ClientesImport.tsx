import type { ReactNode } from 'react';
import type { ClientImportRow } from '@/clients/import/clientImportRows';
import { downloadClientTemplate } from '@/clients/import/clientImportTemplate';
import { useClientImport } from '@/clients/import/useClientImport';
import { SheetField } from '@/controls/SheetField';
import { SheetImportCard } from '@/controls/SheetImportCard';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import styles from './ClientesImport.module.css';

export interface ClientesImportProps {
  formasDePago: MaestroItem[];
  listasDePrecios: ListaPrecios[];
  /** Leaves the screen; also called after a successful import. */
  onBack(): void;
}

export function ClientesImport(props: ClientesImportProps): ReactNode {
  const { onBack } = props;
  const { rows, progress, readFile, save } = useClientImport(props);
  const isSaving = progress !== null;
  return (
    <div className="global-view-container layout-page">
      <SheetImportCard
        title="Carga Masiva de Clientes"
        subtitle="Importa listas de clientes de forma masiva sin errores)."
        onClose={onBack}
      >
        <SheetField
          label="Arrastra tu archivo aquí o haz clic para buscar"
          isDisabled={isSaving}
          onFile={readFile}
          downloadTemplate={downloadClientTemplate}
        />
      </SheetImportCard>

      {rows.length > 0 ? (
        <>
          <Preview rows={rows} />
          <div className="action-bar">
            {isSaving ? (
              <span className="muted" role="status">{`${progress} de ${rows.length}`}</span>
            ) : null}
            <button className="btn primary" type="button" disabled={isSaving} onClick={save}>
              {isSaving ? 'Guardando en Lotes...' : `Importar ${rows.length} Clientes`}
            </button>
          </div>
        </>
      ) : null}
    </div>
  );
}

const PREVIEW_ROWS = 5;
const PREVIEW_COLUMNS = [
  'codigo',
  'nombre',
  'nit',
  'nombre_negocio',
  'celular',
  'segmento',
  'encargado',
  'frecuencia_dias',
  'ticket_promedio',
  'gps_url',
] as const;

function previewText(row: ClientImportRow, column: (typeof PREVIEW_COLUMNS)[number]): string {
  if (!row[column]) return '-';
  return column === 'gps_url' ? '✅ Link' : row[column];
}

function Preview({ rows }: { rows: ClientImportRow[] }) {
  return (
    <section className="card" aria-labelledby="client-preview-title">
      <div className="card-header">
        <h2 className="card-title" id="client-preview-title">
          Vista Previa ({rows.length})
        </h2>
      </div>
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
                    <td key={column}>{previewText(row, column)}</td>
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
