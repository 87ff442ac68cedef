import { Banknote } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { CostDeviationRow } from '@/intelligence/inventory-health/costing/CostDeviationRow';
import { computeCostAudit } from '@/intelligence/inventory-health/costing/purchaseCostAudit';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { ListTitle } from '@/intelligence/inventory-health/shared/ListTitle';

const TITLE = 'Auditoría de Costos';
const COLUMNS = [
  'Producto',
  'Costo Actual',
  'Costo Compras',
  'Diferencia',
  'Facturas',
  'Última',
  'Acción',
];
const ROWS_SHOWN = 80;

export function CostAuditTab() {
  const { allFacturasCompra, catalogo } = useInventoryHealthState().host;
  const costAuditRows = computeCostAudit(allFacturasCompra, catalogo);
  if (!costAuditRows.length) {
    return (
      <EmptyState
        list={['purchases', 'products']}
        icon={<Banknote aria-hidden="true" />}
        message="No hay desvíos relevantes entre costo actual y compras cargadas."
      />
    );
  }
  return (
    <section className="layout-stack-md">
      <ListTitle icon={Banknote} title={TITLE} accent="Desvíos contra compras cargadas" />
      <p className="muted">Referencia: últimas facturas de compra disponibles en esta vista.</p>
      <InventoryTable label={TITLE} columns={COLUMNS} minWidth={860}>
        {costAuditRows.slice(0, ROWS_SHOWN).map((row) => (
          <CostDeviationRow key={row.sku} row={row} />
        ))}
      </InventoryTable>
    </section>
  );
}
