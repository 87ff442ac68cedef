/*
 * Ranks the products sold within a scope by their share of sales and opens one when it is clicked.
 * The valid orders of the scope and the catalogue go into a calculation that delivers its result
 * later, and until then a loading view stands in. The result has two parts: the summary feeds the
 * header and the cards, the rows feed the folded table. Folding therefore changes neither the
 * total nor the cards.
 */
import { ChartBarDecreasing } from 'lucide-react';
import { formatShortDate } from '@/clients/intelligence/intelligenceFormats';
import { EmptyState } from '@/controls/EmptyState';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { formatCOP } from '@/core/formatting/money';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import type { Producto } from '@/core/records/producto';
import { type Figure, FigureCards } from '@/intelligence/shared/FigureCards';
import { SalesHistoryLoading } from '@/intelligence/shared/SalesHistoryLoading';
import { Section } from '@/intelligence/shared/Section';
import { Chips } from '../Chips';
import { FoldedList, type Folding } from '../FoldedList';
import styles from '../HistorialProductos.module.css';
import type { SalesScope } from '../scope/salesScope';
import { FigureCell, Rank, WideTable } from '../WideTable';
import {
  buildProductPareto,
  type ProductParetoRow,
  type ProductParetoSummary,
} from './productPareto';

export interface ParetoTabProps extends Folding {
  scope: SalesScope;
  catalogo: readonly Producto[];
  /**
   * Gets the SKU of the clicked row; this tab keeps no selection of its own.
   */
  onSelect(sku: string): void;
}

/**
 * The banner's title is added in brackets only if the scope has a banner; otherwise the sentence
 * names the kind of scope alone.
 */
const noteOf = ({ word, banner }: SalesScope) =>
  `Este bloque usa todos los pedidos validos de la ${word}${banner ? ` (${banner.title})` : ''} y te muestra que productos son los que realmente se mueven ahi. Haz clic sobre un producto para abrir su kardex detallado.`;

const figuresOf = (summary: ProductParetoSummary): Figure[] => [
  { label: 'Productos', value: summary.productosConVenta, note: 'con venta registrada' },
  { label: 'Clientes', value: summary.clientesConVenta, note: 'compraron en el alcance' },
  { label: 'Pedidos', value: summary.pedidosConsiderados, note: 'validos considerados' },
  { label: 'Unidades', value: formatDeviceCount(summary.totalUnidades), note: 'movidas en total' },
];

export function ParetoTab({ scope, catalogo, onSelect, ...folding }: ParetoTabProps) {
  const { validOrders } = scope;
  // Hands the signal on to the calculation so that it can be told to stop.
  const pareto = useSlicedResult((signal) => buildProductPareto(validOrders, catalogo, signal));
  // Covers only the wait. A finished calculation without sales still has a summary and gets to the
  // empty state below.
  if (!pareto) return <SalesHistoryLoading />;
  const { rows, summary } = pareto;
  // An empty result keeps the section and its base amount but replaces explanation, cards and
  // table with the empty state. In the table `folding` is spread last, so the caller's properties
  // win over the ones set here.
  return (
    <Section
      title="Pareto de Productos"
      icon={<ChartBarDecreasing aria-hidden="true" />}
      tools={
        <p className={styles.base}>
          Base: <b>{formatCOP(summary.totalVenta)}</b>
        </p>
      }
    >
      {rows.length ? (
        <>
          <div className="card-content layout-stack-lg">
            <p className="muted">{noteOf(scope)}</p>
            <FigureCards figures={figuresOf(summary)} isBare />
          </div>
          <FoldedList list={rows} few={8} unfoldLabel="Ver todo el pareto" {...folding}>
            {(shown, first) => (
              <WideTable
                words={['Producto']}
                figures={['Uds', 'Venta', 'Partic.', 'Cltes', 'Peds', 'Ult.']}
              >
                {shown.map((row, place) => (
                  <ParetoRow key={row.sku} row={row} place={first + place} onSelect={onSelect} />
                ))}
              </WideTable>
            )}
          </FoldedList>
        </>
      ) : (
        <EmptyState list="orders" message="No hay productos con venta para este filtro." />
      )}
    </Section>
  );
}

interface ParetoRowProps {
  row: ProductParetoRow;
  /**
   * Counted from 0 over the whole list, not within the part shown, so the medals stay with the
   * first three products.
   */
  place: number;
  onSelect(sku: string): void;
}

function ParetoRow({ row, place, onSelect }: ParetoRowProps) {
  // The share is in percent, not a fraction. A product with 18,000 of 20,000 pesos has 90: its bar
  // gets a `--share` of 90% and its cell reads "90%". The bar is capped at 100 while the text
  // isn't, and only the text is rounded. The smaller figure below it is the running share up to
  // and including this row.
  const { sku, presentacion, participacionPct: share } = row;
  return (
    <tr>
      <td>
        <div className={styles.ranked}>
          <Rank place={place} />
          <button type="button" onClick={() => onSelect(sku)}>
            <strong>{row.nombre}</strong>
            <Chips texts={{ sku, presentacion }} />
            <span className={styles.share} style={{ '--share': `${Math.min(100, share)}%` }} />
          </button>
        </div>
      </td>
      <FigureCell value={formatDeviceCount(row.totalUnidades)} note="uds" />
      <FigureCell value={formatCOP(row.totalVenta)} note="valor" />
      <FigureCell value={`${Math.round(share)}%`} note={`acum ${Math.round(row.acumuladoPct)}%`} />
      <FigureCell value={row.clientesCount} note="clientes" />
      <FigureCell value={row.pedidosCount} note="pedidos" />
      <FigureCell value={formatShortDate(row.ultimaVenta) || '-'} note="ultima" />
    </tr>
  );
}
