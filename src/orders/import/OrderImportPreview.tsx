import { describeFaultyRows } from '@/core/files/faultyRows';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import type { OrderImportLine } from '@/orders/import/orderImportRecords';
import styles from './OrderImportView.module.css';

/** Lines drawn, whatever the size of the file. */
const MOST_ROWS = 50;

const toMoney = (pesos: number) => `$${formatDeviceCount(pesos)}`;

const HEADS = [
  ...['VALIDACIÓN', 'ESTADO PEDIDO', 'PEDIDO', 'FECHA', 'HORA', 'VENDEDOR', 'CLIENTE', 'SKU'],
  ...['PRODUCTO', 'CATEGORIA', 'PRESENTACION'],
];

export function OrderImportPreview({ lines }: { lines: readonly OrderImportLine[] }) {
  const faults = lines.flatMap(({ fila, _error }) => (_error ? { row: fila, fault: _error } : []));
  return (
    <section className="card" aria-labelledby="order-import-preview">
      <div className="card-header">
        <h2 className="card-title" id="order-import-preview">
          Vista Previa ({lines.length} líneas)
        </h2>
      </div>
      {faults.length > 0 && (
        <p className={`notice ${styles.faults}`}>{describeFaultyRows(faults)}</p>
      )}
      <div className="card-content card-content-table">
        <div className="inv-table-wrap">
          <table className={`inv-table ${styles.preview}`}>
            <thead>
              <tr>
                {HEADS.map((head) => (
                  <th key={head}>{head}</th>
                ))}
                <th className="num">CANTIDAD</th>
                <th className="num">PRECIO</th>
                <th className="num">TOTAL</th>
              </tr>
            </thead>
            <tbody>
              {lines.slice(0, MOST_ROWS).map((line, index) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: lines of a file have no other name than their place.
                <tr key={index} className={line._isValid ? undefined : styles.invalid}>
                  <td>
                    <span className={`pill ${line._isValid ? 'ok' : 'no'}`}>
                      {line._isValid ? 'OK' : line._error}
                    </span>
                  </td>
                  <td>{line.estado}</td>
                  <td>
                    <b>{line.numero_pedido}</b>
                  </td>
                  <td>{line.fecha}</td>
                  <td>{line.hora}</td>
                  <td>{line.vendedor || '-'}</td>
                  <td>{line.cliente_codigo}</td>
                  <td>{line.sku_producto}</td>
                  <td className={styles.product}>{line.nombre_producto}</td>
                  <td>{line.categoria}</td>
                  <td>{line.presentacion}</td>
                  <td className="num">{line.cantidad}</td>
                  <td className="num">{toMoney(line.precio_unitario)}</td>
                  <td className="num">{toMoney(line.cantidad * line.precio_unitario)}</td>
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      </div>
    </section>
  );
}
