import type { Producto } from '@/core/records/producto';
import { GOODS, type Notebook, PRODUCTS } from './notebook';

/** The notebook about a company, and the ids of those who work in it. */
export interface Company {
  notebook: Notebook;
  office: string;
  seller: string;
  deliverer: string;
}

/** How runs are paid: pesos, percent of what was collected, pesos a client. */
export const PAY = { base: 20_000, percent: 2.5, stop: 1500 };

export const CATALOGUE = PRODUCTS.map((sku) => ({
  sku,
  nombre: sku,
  costo: GOODS[sku].cost,
})) as Producto[];
