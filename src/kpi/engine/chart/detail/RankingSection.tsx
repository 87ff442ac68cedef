import { MapPin } from 'lucide-react';
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { periodLabels, sumAmounts } from '@/kpi/engine/chart/chartPeriod';
import { formatShare, NONE } from '@/kpi/engine/chart/chartValueTexts';
import type { PointFacts } from '@/kpi/engine/chart/detail/pointFacts';
import type { SegmentRankingRow } from '@/kpi/engine/chart/segmentRanking';
import type { RankingList } from '@/kpi/engine/chart/useChartSelection';
import { WindowedRows } from '@/kpi/engine/chart/WindowedRows';
import styles from './ChartDetailPanel.module.css';

interface Ranking {
  heading: string;
  /** Stands before the sum of the amounts. */
  totalLead?: string;
  rows: { name: string; amount: number; note: string; presentation?: string; place?: string }[];
}

const unitsNote = (units: number) => `${formatDecimal(units)} Unidades`;

const segmentNote = ({ percentage, clients, orders, topZona }: SegmentRankingRow) =>
  [
    formatShare(percentage),
    clients > 0 && `${formatDecimal(clients)} clientes`,
    orders > 0 && `${formatDecimal(orders)} facturas`,
    topZona !== NONE && `Zona: ${topZona}`,
  ]
    .filter(Boolean)
    .join(' • ');

const RANKINGS: Record<RankingList, (lists: PointFacts['lists'], period: string) => Ranking> = {
  clients: ({ clients }, period) => ({
    heading: `Ranking Clientes (${period})`,
    rows: clients.map((row) => ({
      ...row,
      note: unitsNote(row.units),
      place: [row.city, row.hood].filter(Boolean).join(' - '),
    })),
  }),
  salespeople: ({ salespeople }) => ({
    heading: 'Ranking de Vendedores para este Producto',
    rows: salespeople.map((row) => ({ ...row, note: unitsNote(row.units) })),
  }),
  products: ({ products }, period) => ({
    heading: `Productos Vendidos (${period})`,
    totalLead: `Total: ${formatDecimal(products.reduce((sum, row) => sum + row.units, 0))} Unds • `,
    rows: products.map((row) => ({
      ...row,
      note: unitsNote(row.units),
      presentation: row.presentacion,
    })),
  }),
  segments: ({ segments }, period) => ({
    heading: `Ranking Segmentos (${period})`,
    totalLead: 'Total filtro: ',
    rows: segments.map((row) => ({ ...row, note: segmentNote(row) })),
  }),
};

/** On a phone the list opens far below its button. */
const bringIntoSight = (section: HTMLElement | null) => {
  section?.scrollIntoView?.({ block: 'nearest' });
};

interface RankingSectionProps {
  list: RankingList;
  facts: PointFacts;
  onHide(): void;
}

export function RankingSection({ list, facts, onHide }: RankingSectionProps) {
  const { heading, totalLead, rows } = RANKINGS[list](
    facts.lists,
    periodLabels[facts.period.filter],
  );
  return (
    <section ref={bringIntoSight} className={styles.rankingSection} aria-label={heading}>
      <header>
        <div>
          <h4>{heading}</h4>
          {totalLead ? (
            <p>
              {totalLead}
              <strong>{formatCOP(sumAmounts(rows))}</strong>
            </p>
          ) : null}
        </div>
        <button className="btn small" type="button" onClick={onHide}>
          Ocultar Lista
        </button>
      </header>
      <WindowedRows
        className={list === 'products' ? styles.shortRanking : styles.ranking}
        items={rows}
        rowHeight={56}
      >
        {({ name, amount, note, presentation, place }, index) => (
          <div key={index} className={styles.row}>
            <b className={styles.position} data-podium={index < 3}>
              {index + 1}
            </b>
            <div className={styles.words}>
              <b>{name}</b>
              {presentation ? <span>{presentation}</span> : null}
              <span>{note}</span>
              {place ? (
                <span>
                  <MapPin size={11} aria-hidden="true" /> {place}
                </span>
              ) : null}
            </div>
            <strong className="num">{formatCOP(amount)}</strong>
          </div>
        )}
      </WindowedRows>
    </section>
  );
}
