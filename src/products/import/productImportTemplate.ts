import { downloadWorkbook } from '@/core/files/spreadsheet';

const EXAMPLE = {
  sku: 'PROD-EJEMPLO-001',
  nombre: 'Producto de Ejemplo (Gaseosa)',
  categoria: 'Bebidas',
  presentacion: 'Botella',
  empaque: 'Unidad',
  costo: 10_000,
  stock_disponible: 100,
  min_pedido: 5,
  precio_general: 15_000,
  precio_mayorista: 12_500,
  precio_especial: 13_000,
};

export function downloadProductImportTemplate(): Promise<void> {
  return downloadWorkbook('Plantilla_Productos.xlsx', [
    { name: 'Plantilla Importacion', rows: [EXAMPLE] },
  ]);
}
