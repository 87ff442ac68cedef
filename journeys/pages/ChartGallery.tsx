import type { KpiChartProps } from '@/kpi/engine/chart/chartModel';
import type { ChartPoint, ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import { KpiChart } from '@/kpi/engine/chart/KpiChart';
import { registerDrilldown } from '@/kpi/engine/metrics/series/chartDrilldown';
import { GlobalStyles } from '@/shell/styles/GlobalStyles';

const point = (label: string, numericValue: number, detail?: ChartPointDetail): ChartPoint => ({
  label,
  numericValue,
  valueStr: String(numericValue),
  details: detail && [detail],
});

const SALES = [
  ['2025-10-02', 'Tienda Sol', 'Café molido', 40, 800_000],
  ['2025-10-02', 'Tienda Sol', 'Margarina 500g', 43, 860_000],
  ['2025-10-07', 'Tienda Luna', 'Café molido', 22, 440_000],
  ['2025-10-07', 'Tienda Luna', 'Arroz', 100, 500_000],
  ['2025-10-14', 'Tienda Sol', 'Aceite', 20, 300_000],
  ['2025-10-14', 'Tienda Sol', 'Panela', 25, 100_000],
] as const;

/** As the engine writes a product: its days, and a key for its sale lines. */
function soldProduct(name: string): ChartPoint {
  const lines = SALES.filter((sale) => sale[2] === name).map(
    ([date, clientName, productName, units, amount]) => ({
      ...{ date, clientName, productName, units, amount },
      ...{ clientId: clientName, orderId: date, zone: 'Norte', city: 'Neiva', hood: 'Centro' },
    }),
  );
  return point(
    name,
    lines.reduce((sum, { amount }) => sum + amount, 0),
    {
      presentacion: 'BOLSA',
      unidades: lines.reduce((sum, { units }) => sum + units, 0),
      seriesByDate: lines.map(({ date, amount, units }) => ({ date, amount, units })),
      lazyDetailRef: registerDrilldown(name, () => lines),
    },
  );
}

/** 84 days of sales for each product, spread over the last two years. */
function catalogue(products: number): ChartPoint[] {
  const days = Array.from({ length: 84 }, (_, day) =>
    new Date(Date.now() - (83 - day) * 8 * 86_400_000).toISOString().slice(0, 10),
  );
  return Array.from({ length: products }, (_, index) => {
    const amount = Math.round(900_000 / (index + 1));
    const seriesByDate = days.map((date) => ({ date, amount, units: 1 }));
    return point(`Producto ${index + 1}`, amount * days.length, { seriesByDate });
  });
}

const settings = new URLSearchParams(location.search);
const products = Number(settings.get('products'));

const chart: KpiChartProps = {
  kpiField: 'chart_productos_top',
  baseColor: '#3b82f6',
  dataPoints: products
    ? catalogue(products)
    : ['Café molido', 'Margarina 500g', 'Arroz', 'Aceite', 'Panela'].map(soldProduct),
};

/** A chart of five products sold in October 2025; ?products=3000 shows a catalogue of that size. */
export default function ChartGallery() {
  return (
    <main className="card">
      <GlobalStyles />
      <div className="card-content">
        <KpiChart {...chart} />
      </div>
    </main>
  );
}
