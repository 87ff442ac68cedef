import { useState } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import {
  MAX_RANKED,
  type ProductRankings,
  type RankedProduct,
  rankProducts,
} from '@/products/margins/productRankings';
import { useSalesBySku } from '@/products/margins/useSalesBySku';
import styles from './ProfitabilityView.module.css';

interface ImpactAnalysisProps {
  products: Producto[];
  priceLists: ListaPrecios[];
  orders: Pedido[];
  costOf(product: Producto): number;
}

interface RankingKind {
  ranking: keyof ProductRankings;
  title: string;
  color: string;
  format(value: number): string;
  /** Value at which the bar is full; without it the highest value. */
  full?: number;
}

const RANKINGS: RankingKind[] = [
  {
    ranking: 'profit',
    title: 'Rentabilidad Potencial',
    color: 'var(--primary)',
    format: formatCOP,
  },
  {
    ranking: 'margin',
    title: 'Mejor Margen %',
    color: 'var(--success)',
    format: (percent) => `${formatDecimal(percent)}%`,
    full: 100,
  },
  { ranking: 'stock', title: 'Stock Más Alto', color: '#f59e0b', format: formatDecimal },
];

const SIZES = Array.from({ length: MAX_RANKED }, (_, place) => place + 1);

/** The products that could earn most, those with the best margin, and the fullest shelves. */
export function ImpactAnalysis({ products, priceLists, orders, costOf }: ImpactAnalysisProps) {
  const sales = useSalesBySku(orders);
  const rankings = sales && rankProducts({ products, priceLists, sales, costOf });
  return (
    <section className="layout-section" aria-label="Análisis de Impacto">
      <h2 className="card-title on-ground">Análisis de Impacto</h2>
      <div className={styles.rankings}>
        {RANKINGS.map((kind) => (
          <ImpactRankingCard
            key={kind.ranking}
            kind={kind}
            ranked={rankings?.[kind.ranking] ?? null}
          />
        ))}
      </div>
    </section>
  );
}

interface ImpactRankingCardProps {
  kind: RankingKind;
  /** Null while the sales are added up. */
  ranked: RankedProduct[] | null;
}

function ImpactRankingCard({ kind, ranked }: ImpactRankingCardProps) {
  const { title, color, format } = kind;
  const [size, setSize] = useState(3);
  const best = ranked?.[0]?.value ?? 0;
  const share = Math.min(1, Math.max(0, best / (kind.full ?? Math.max(1, best))));
  return (
    <article className={`card ${styles.ranking}`} style={{ '--ranking': color }} aria-label={title}>
      <header className="card-header">
        <h3 className="card-title">{title}</h3>
        <label className={styles.size}>
          Mostrar:
          <select value={size} onChange={(event) => setSize(Number(event.target.value))}>
            {SIZES.map((count) => (
              <option key={count} value={count}>
                {`Top ${count}`}
              </option>
            ))}
          </select>
        </label>
      </header>
      {ranked ? (
        <div className="card-content layout-stack-md">
          <p className={styles.best}>{format(best)}</p>
          <div className="kpi-progress-row">
            <div className="kpi-progress-track">
              <div className={styles.bar} style={{ width: `${share * 100}%` }} />
            </div>
          </div>
          <ol className={styles.ranked}>
            {ranked.slice(0, size).map(({ product, value }, place) => (
              <li key={product.id}>
                <b className="cut">{`#${place + 1} ${product.nombre || 'N/A'}`}</b>
                <span className="num">{format(value)}</span>
                <small className="cut">
                  {`SKU: ${product.sku || 'N/A'} • ${product.presentacion || 'N/A'}`}
                </small>
              </li>
            ))}
          </ol>
        </div>
      ) : (
        <LoadingRows rows={3} />
      )}
    </article>
  );
}
