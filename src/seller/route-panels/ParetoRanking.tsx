/*
 * Renders a ranking of products or clients with their share of sales and the running total. The
 * subject selects texts and summary fields from one table, so both rankings share the same markup.
 * Long lists can be drawn in growing slices, driven by a timer that stops once the rows are
 * through.
 */
import { memo, useEffect, useState } from 'react';
import { formatCOP } from '@/core/formatting/money';
import { formatCount } from '@/core/formatting/numberFormats';
import styles from '@/seller/route-panels/RouteParetoAnalysis.module.css';
import type {
  ParetoClientRow,
  ParetoProductRow,
  ResumenParetoRuta,
} from '@/seller/route-panels/routePareto';

export interface ParetoRankingProps {
  subject: 'products' | 'clients';
  summary: ResumenParetoRuta;
  /** The first rows at once, the others over the following frames. */
  inSlices: boolean;
}

type RankedRow = ParetoProductRow | ParetoClientRow;

const FIRST_ROWS = 40;
const ROWS_A_SLICE = 80;
const SLICE_PAUSE_MS = 32;

/**
 * The entries under rows and total are field names of the summary. The const assertion keeps them
 * as literal types, so that indexing the summary with them type-checks.
 */
const SUBJECTS = {
  products: {
    title: 'Todos los productos con venta',
    base: 'Base',
    none: 'No hay ventas válidas de productos en esta ruta.',
    rows: 'paretoProducts',
    total: 'totalVentasProductos',
  },
  clients: {
    title: 'Todos los clientes de la ruta',
    base: 'Total Ruta',
    none: 'No hay ventas válidas de clientes en esta ruta.',
    rows: 'paretoClients',
    total: 'totalVentasRuta',
  },
} as const;

export function ParetoRanking({ subject, summary, inSlices }: ParetoRankingProps) {
  const view = SUBJECTS[subject];
  const rows: readonly RankedRow[] = summary[view.rows];
  // Grows while the component is mounted and is not set back when the subject or summary changes.
  const [shown, setShown] = useState(FIRST_ROWS);
  // With 200 rows the list shows 40, then 120, then 200, where 200 < 200 is false and the timer
  // stops. Without slices it is false from the start and the full list is drawn.
  const isGrowing = inSlices && shown < rows.length;

  useEffect(() => {
    if (!isGrowing) return;
    const timer = setTimeout(() => setShown(shown + ROWS_A_SLICE), SLICE_PAUSE_MS);
    // Drops a pending step when the component unmounts or the growth ends, so no late update
    // follows.
    return () => clearTimeout(timer);
  }, [isGrowing, shown]);

  return (
    <>
      <div className={styles.caption}>
        <h3>{view.title}</h3>
        <span className="num">
          {view.base}: {formatCOP(summary[view.total])}
        </span>
      </div>
      {rows.length === 0 && <p className={styles.none}>{view.none}</p>}
      <ol className={styles.rows}>
        {(isGrowing ? rows.slice(0, shown) : rows).map((row, place) => (
          <RankingRow key={'sku' in row ? row.sku : row.codigoCliente} row={row} rank={place + 1} />
        ))}
      </ol>
    </>
  );
}

/**
 * The presence of sku tells a product from a client, here as well as for the list key, so client
 * rows must not carry that field.
 */
const describe = (row: RankedRow) =>
  'sku' in row
    ? {
        name: row.nombre,
        detail: row.presentacion,
        count: `${formatCount(row.unidadesVendidas)} Uds.`,
      }
    : {
        name: row.nombreCliente,
        detail: `Codigo: ${row.codigoCliente}`,
        count: `${row.totalPedidos} pedidos`,
      };

/**
 * Memoised because each slice renders the list again: rows already drawn get the same object and
 * rank and are skipped.
 */
const RankingRow = memo(function RankingRow({ row, rank }: { row: RankedRow; rank: number }) {
  const { name, detail, count } = describe(row);
  // Limits the bar to its track, so a share of -5 draws 0% and one of 130 draws 100%. The printed
  // percentage stays unlimited.
  const barWidth = Math.min(Math.max(row.participacionPct, 0), 100);
  return (
    <li className={styles.row}>
      <span className={styles.rank}>{rank}</span>
      <b>{name}</b>
      <b className="num">{formatCOP(row.totalVentaHistorica)}</b>
      <small>{detail ? `${detail} · ${count}` : count}</small>
      <small className="num">{row.participacionPct.toFixed(1)}% del total</small>
      <div className="pareto-bar-track">
        <div className={`pareto-bar-fill ${styles.bar}`} style={{ width: `${barWidth}%` }} />
      </div>
      <small className="num">Acum: {row.acumuladoPct.toFixed(1)}%</small>
    </li>
  );
});
