/*
 * Lists the edits of one order, each as a section with its origin, time, editor and totals,
 * followed by a table of the changed lines. It only displays what it is given: the editor's label
 * is already resolved in the entries, and the catalog maps fill in product names and presentations
 * that a stored line lacks. An edit without line changes shows a sentence in place of the table.
 */
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import {
  type AuditCatalogMaps,
  findAuditProduct,
  presentationOf,
} from '@/intelligence/audit-log/auditCatalog';
import type {
  CambioItemFactura,
  FacturaEditada,
} from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import { ValueChange } from '@/intelligence/audit-log/table/auditCells';
import { Badge } from '@/intelligence/audit-log/table/Badge';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';
import styles from './EditHistory.module.css';

interface EditHistoryProps {
  /** Oldest first. */
  edits: FacturaEditada['editHistory'];
  maps: AuditCatalogMaps;
}

/** Each edit of an order, with its totals and what it did to every SKU. */
export function EditHistory({ edits, maps }: EditHistoryProps) {
  // The numbers rest on the order of `edits`: with the oldest first, "Edición 1" is the first
  // edit, and the highest number is the latest.
  return edits.map((edit, place) => (
    <section key={edit.id} className={styles.edit}>
      <header>
        <Badge tone="indigo">Edición {place + 1}</Badge>
        {edit.origen && <span className="muted">{edit.origen.replaceAll('_', ' ')}</span>}
        <span>
          {formatAuditDay(edit.createdAt)} {formatAuditTime(edit.createdAt)}
        </span>
        <span>
          por <b>{edit.usuarioEditorLabel}</b>
        </span>
        <ValueChange before={formatCOP(edit.totalAntes)} after={formatCOP(edit.totalDespues)} />
      </header>
      {edit.itemChanges?.length ? (
        <div className="inv-table-wrap no-edge-back">
          <table className={styles.changes}>
            <thead>
              <tr>
                <th>SKU</th>
                <th>Producto</th>
                <th>Presentación</th>
                <th>Acción</th>
                <th className="num">Cant. Antes</th>
                <th className="num">Cant. Después</th>
                <th className="num">Delta</th>
              </tr>
            </thead>
            <tbody>
              {edit.itemChanges.map((change, line) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: stored lines never move, and a SKU may repeat
                <ChangeRow key={line} change={change} maps={maps} />
              ))}
            </tbody>
          </table>
        </div>
      ) : (
        <p className="muted">Sin cambios detectados por SKU en esta edición.</p>
      )}
    </section>
  ));
}

/**
 * Stored values come first and the catalog fills the gaps, so a line whose product isn't found
 * still gets a row, with "-" where nothing is known.
 */
function ChangeRow({ change, maps }: { change: CambioItemFactura; maps: AuditCatalogMaps }) {
  const { sku, nombre, accion } = change;
  const product = findAuditProduct(sku, maps);
  // A stored name that merely repeats the normalized SKU tells the reader nothing, so it is
  // blanked here to let the catalog name go first. It still stands third in the list below: if the
  // name is "AB1" for key "AB1", the cell shows the catalog name, or "AB1" when there is no
  // product.
  const ownName = toTrimmedText(nombre) === normalizeSkuKey(sku) ? '' : nombre;
  // Taken from the stored entry, not worked out from the two quantities beside it. A rise gets an
  // explicit plus sign: 3 shows as +3, while -2 and 0 stay as they are.
  const delta = toFiniteNumber(change.deltaQty);
  return (
    <tr>
      <td>{sku || '-'}</td>
      <td>{firstFilledText(ownName, product?.nombre, nombre, '-')}</td>
      <td>{firstFilledText(change.presentacion, change.pres, presentationOf(product), '-')}</td>
      <td>
        <Badge tone={accion === 'AGREGADO' ? 'green' : accion === 'ELIMINADO' ? 'red' : 'amber'}>
          {accion || '-'}
        </Badge>
      </td>
      <td className="num">{change.qtyAntes ?? 0}</td>
      <td className="num">{change.qtyDespues ?? 0}</td>
      <td className="num">
        <b>{delta > 0 ? `+${delta}` : delta}</b>
      </td>
    </tr>
  );
}
