/*
 * Runs the product keys through `kpiEngine.calculate` for October and compares exact results,
 * first over four orders and then over a sale from which no sold product is expected. The rows
 * share `catalogo` and `orders`, so changing one line there shifts several expected values.
 */
import { expect, test } from 'vitest';
import { formatCOP } from '@/core/formatting/money';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { aSale, october } from '@/testing/sampleIndicators';
import { aClient, anOrderLine, aProduct } from '@/testing/sampleRecords';

const line = (sku: string, qty: number) => anOrderLine({ sku, qty, precio: 10 });

const catalogo = [
  aProduct({ nombre: 'Arroz blanco premium', activo: true }),
  aProduct({ sku: 'QUIETO', activo: true }),
  aProduct({ sku: 'RETIRADO', activo: false }),
];
/**
 * A sells 500 in all, but 450 when one line of each order counts (100 + 200 + 150); B sells 300, C
 * and D 100 each. The rejected order counts and the annulled one doesn't, which leaves QUIETO
 * unsold.
 */
const orders = [
  aSale('10-01', 0, { items: [line('A', 10), line('A', 5), line('B', 30)] }),
  aSale('10-02', 0, { clienteNombre: 'La Esquina', estado: 'RECHAZADO', items: [line('A', 20)] }),
  aSale('10-03', 0, {
    clienteId: 'C-2',
    ruta: 'Sur',
    items: [line('A', 15), line('C', 10), line('D', 10)],
  }),
  aSale('10-04', 0, { estado: 'ANULADO', items: [line('QUIETO', 900)] }),
];

// A has two buyers and B, C and D one each, so coverage is 5 / 4 = 1.25.
test.each([
  // The amount and units beside the best seller take one line of each order.
  ['prod_best_seller', `Arroz blanco premium\n${formatCOP(450)}`, 0],
  ['prod_best_seller_qty', 45, 0],
  ['prod_best_seller_inv_count', 3, 0],
  ['prod_best_seller_cli_count', 2, 0],
  ['prod_best_seller_top_route', 'Norte', 0],
  ['prod_best_seller_top_client', 'La Esquina', 0],
  ['prod_worst_seller', `C\n${formatCOP(100)}`, 0],
  ['prod_pareto_count', 2, 0],
  ['prod_cobertura', 1.25, 0],
  ['prod_sin_rotacion', 1, 2],
  ['prod_historico_unidades', 'Arroz blanco pr...::500\nB::300\nC::100\nD::100', 'Sin movimiento'],
])('%s', (key, expected, withoutLines) => {
  const clientes = [aClient({ ruta: 'Norte' })];
  expect(kpiEngine.calculate(key, october(orders, { catalogo, clientes }))).toBe(expected);
  expect(kpiEngine.calculate(key, october([aSale('10-01', 5)], { catalogo }))).toBe(withoutLines);
});
