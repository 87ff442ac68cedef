/*
 * Draws the two summaries of a selected product: a card with its name, chips and stock, and a row
 * of six figures. The card needs no more than the product record, its stock and the scope's label,
 * so it can stand while the sales history still loads. The figures rest on the movements and the
 * forecast that ProductAnalysis works out, and only choose how to show them.
 */
import { TrendingDown, TrendingUp } from 'lucide-react';
import look from '@/clients/intelligence/InteligenciaClientes.module.css';
import { formatCount, formatDeviceCount } from '@/core/formatting/numberFormats';
import type { Producto } from '@/core/records/producto';
import { type Figure, FigureCards } from '@/intelligence/shared/FigureCards';
import { Chips } from './Chips';
import { ENDLESS_DAYS, type ProductForecast } from './forecast/productForecast';
import styles from './HistorialProductos.module.css';
import { type KardexMovement, unitsMoved } from './kardex/productMovements';

export interface ProductCardProps {
  product: Producto;
  stock: number;
  scopeLabel: string;
}

/** Which product it is, and its stock. */
export function ProductCard({ product, stock, scopeLabel }: ProductCardProps) {
  const { nombre, sku, categoria, presentacion } = product;
  // Chips skips an empty text, so a missing presentation or scope label leaves no gap, while a
  // missing category is spelled out.
  return (
    <section className={`card ${look.client} ${styles.product}`}>
      <div className="layout-stack-md">
        <h2>{nombre}</h2>
        <Chips
          texts={{
            sku: `SKU: ${sku}`,
            categoria: categoria || 'Sin categoria',
            presentacion,
            scopeLabel,
          }}
        />
      </div>
      <div className={look.total}>
        <strong>{formatCount(stock)}</strong>
        <small>en stock</small>
      </div>
    </section>
  );
}

export interface ProductFiguresProps {
  movements: readonly KardexMovement[];
  forecast: ProductForecast;
  buyerCount: number;
  /**
   * Changes only the note under the days of inventory, which under a scope set the whole stock
   * against filtered sales.
   */
  hasScope: boolean;
}

export function ProductFigures({ movements, forecast, buyerCount, hasScope }: ProductFiguresProps) {
  const { vSem, dias, tend } = forecast;
  // A trend of 0 counts as rising and reads "+0%" with the upward arrow. For -5 the number brings
  // its own minus, so no sign is put before it.
  const isRising = tend >= 0;
  const Arrow = isRising ? TrendingUp : TrendingDown;
  // Builds a figure from the units of one kind of movement: SALIDA for what was sold, ENTRADA for
  // what was bought.
  const moved = (label: string, tipo: KardexMovement['tipo']): Figure => ({
    label,
    value: formatDeviceCount(unitsMoved(movements, tipo)),
    note: 'uds historicas',
  });
  // The days have three cases: ENDLESS_DAYS shows as ∞, 0 as a dash, and 12 as 12. The endless
  // case is asked first, since that marker would otherwise be printed like an ordinary number.
  const figures: Figure[] = [
    moved('Vendido', 'SALIDA'),
    moved('Comprado', 'ENTRADA'),
    { label: 'Velocidad', value: vSem, note: 'uds/semana (hist)' },
    {
      label: 'Dias Inv.',
      value: dias === ENDLESS_DAYS ? '∞' : dias || '-',
      note: hasScope ? 'stock global / filtro' : 'cobertura',
    },
    { label: 'Clientes', value: buyerCount, note: 'han comprado' },
    {
      label: 'Tendencia',
      value: (
        <>
          {`${isRising ? '+' : ''}${tend}%`}
          <Arrow aria-hidden="true" />
        </>
      ),
      note: 'vs histórico',
      tone: isRising ? 'rising' : 'falling',
    },
  ];
  return <FigureCards figures={figures} />;
}
