/*
 * Lays out the explanation of one product's cost: figures, notes, logged changes and, while
 * editing, the form that brings the current cost to the expected one. The figures come partly from
 * the audit row and partly from its trace, and are just formatted here. Review text and saving
 * state are asked from the equalizer by SKU, so the panel has no state of its own.
 */
import { formatCOP } from '@/core/formatting/money';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import { formatAuditDay, formatAuditTime } from '@/products/cost-audit/auditDates';
import type { CostTrace } from '@/products/cost-audit/costTrace';
import type { CostAuditRow } from '@/products/cost-audit/expectedCosts';
import type { CostEqualizer } from '@/products/cost-audit/useCostEqualizer';
import type { CambioInventario } from '@/products/costing/cambioInventario';
import styles from './CostAuditView.module.css';

interface CostTracePanelProps {
  row: CostAuditRow;
  trace: CostTrace;
  equalizer: CostEqualizer | null;
}

export function CostTracePanel({ row, trace, equalizer }: CostTracePanelProps) {
  // These captions, like the texts of the notes below, double as React keys, so none may occur
  // twice in its list.
  const figures: [caption: string, value: string | number][] = [
    ['Costo actual', formatCOP(row.costoActual)],
    ['Costo esperado', formatCOP(row.costoEsperado)],
    ['Ultima factura', trace.latestFactura],
    ['Costo ultima compra', formatCOP(trace.latestCost)],
    ['Facturas base', row.facturas],
    ['Unidades compradas', formatDeviceCount(row.unidadesCompradas)],
    ['Negativos pendientes', `${formatDeviceCount(trace.pendingQty)} uds`],
    ['Ajustes de costeo', trace.adjustmentCount],
  ];
  return (
    <section className={styles.trace}>
      <h2 className="card-title">
        {trace.title} en {row.sku}
      </h2>
      <p>{trace.summary}</p>
      <dl className="figures">
        {figures.map(([caption, value]) => (
          <div key={caption}>
            <dt>{caption}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <ul className={styles.notes}>
        {trace.notes.map((note) => (
          <li key={note}>{note}</li>
        ))}
      </ul>
      {trace.auditLogs.length > 0 && (
        <ul className={styles.changes}>
          {trace.auditLogs.map((change) => (
            <LoggedChange key={change.id} change={change} />
          ))}
        </ul>
      )}
      {/* Without purchases the expected cost is 0, and no product costs nothing. */}
      {equalizer && row.facturas > 0 && <Equalizing row={row} equalizer={equalizer} />}
    </section>
  );
}

/** The reason that somebody gave, else the whole text. */
function readReview(detail: string): string {
  // Finds the mark in upper or lower case and takes the rest of that line, as the dot stops at a
  // line break. "Costo 900. Reseña: error de conteo" gives "error de conteo". Without the mark, or
  // with only spaces behind it, the whole detail is shown.
  const [, review] = /reseña:(.*)/is.exec(detail) ?? [];
  return review?.trim() || detail;
}

function LoggedChange({ change }: { change: CambioInventario }) {
  // The same preference as in buildCostTrace, so the times shown agree with the order of the list.
  const time = change.createdAt || change.fecha;
  return (
    <li>
      <b>{change.usuario || 'Sistema'}</b>
      <small>
        {formatAuditDay(time)} · {formatAuditTime(time)}
      </small>
      <p>{readReview(change.detalle ?? '')}</p>
    </li>
  );
}

function Equalizing({ row, equalizer }: { row: CostAuditRow; equalizer: CostEqualizer }) {
  // During the save both text and button are locked, so the review can't change under way and a
  // second press can't start another save.
  const isSaving = equalizer.isSaving(row.sku);
  return (
    <div className={styles.equalizing}>
      <label className="field">
        <span className="visually-hidden">Reseña del ajuste</span>
        <textarea
          placeholder="Escribe la reseña del ajuste para dejar trazabilidad..."
          value={equalizer.reviewOf(row.sku)}
          disabled={isSaving}
          onChange={(event) => equalizer.changeReview(row.sku, event.target.value)}
        />
        <small>Igualará el costo actual al costo esperado de compras para este SKU.</small>
      </label>
      <button
        className="btn primary"
        type="button"
        disabled={isSaving}
        onClick={() => equalizer.equalize(row)}
      >
        {isSaving ? 'Guardando...' : 'Igualar costo'}
      </button>
    </div>
  );
}
