import { Coins, FileText } from 'lucide-react';
import { formatDeviceCount } from '@/core/formatting/numberFormats';
import type { CosteoAjusteCompra, CosteoSalidaNegativa } from '@/core/records/purchaseRecords';
import { CostingList } from '@/intelligence/inventory-health/costing/CostingList';
import {
  readNegativeOutflow,
  readPurchaseAdjustment,
} from '@/intelligence/inventory-health/costing/costingRecords';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import { totalOf } from '@/intelligence/shared/figures';
import { useCostingQueues } from '@/products/cost-audit/useCostRecords';
import cells from '../shared/cells.module.css';

const ALL_TIME = { start: '', end: '' };
const OUTFLOWS_SHOWN = 80;
const ADJUSTMENTS_SHOWN = 120;

/** Outflows that took the stock below zero, and the purchases that settled their cost. */
export function CostingTab() {
  const { outflows, adjustments } = useCostingQueues(ALL_TIME);
  const pendingNegatives = outflows.rows.map(readNegativeOutflow);
  const purchaseAdjustments = adjustments.rows.map(readPurchaseAdjustment);
  const qtyPendiente = totalOf(pendingNegatives, (row) => row.cantidadPendiente);
  const qtyResuelta = totalOf(pendingNegatives, (row) => row.cantidadResuelta);
  const totalAjustes = totalOf(purchaseAdjustments, (row) => row.ajusteTotal);
  return (
    <>
      <div className="layout-toolbar">
        <span className="pill scheduled">
          Filas pendientes {formatDeviceCount(pendingNegatives.length)}
        </span>
        <span className="pill waiting">Cantidad pendiente {formatDeviceCount(qtyPendiente)}</span>
        <span className="pill ok">Cantidad resuelta {formatDeviceCount(qtyResuelta)}</span>
        <span className={totalAjustes < 0 ? 'pill urgent' : 'pill ok'}>
          Ajuste total {formatPesos(totalAjustes)}
        </span>
      </div>
      <CostingList
        icon={Coins}
        title="Salidas Negativas Pendientes"
        accent="Venta en negativo por costear"
        columns={['Factura', 'Producto', 'Pendiente', 'Costo Prov.', 'Estado', 'Origen']}
        wordColumns={2}
        emptyText="No hay salidas negativas pendientes."
        records={outflows}
      >
        {pendingNegatives.slice(0, OUTFLOWS_SHOWN).map((row) => (
          <OutflowRow key={row.id} row={row} />
        ))}
      </CostingList>
      <CostingList
        icon={FileText}
        title="Ajustes Aplicados por Compra"
        accent="Resolución automática del costo real"
        columns={['Compra', 'Pedido', 'SKU', 'Cant.', 'Prov.', 'Real', 'Ajuste']}
        wordColumns={3}
        emptyText="No hay ajustes de costeo registrados."
        records={adjustments}
      >
        {purchaseAdjustments.slice(0, ADJUSTMENTS_SHOWN).map((row) => (
          <AdjustmentRow key={row.id} row={row} />
        ))}
      </CostingList>
    </>
  );
}

function OutflowRow({ row }: { row: CosteoSalidaNegativa }) {
  const { producto, sku, presentacion } = row;
  return (
    <tr>
      <td>
        <b>{row.facturaNum || '-'}</b>
        <small className="cut">{row.pedidoId || '-'}</small>
      </td>
      <ProductCell product={{ nombre: producto || sku, sku, presentacion }} />
      <td className="num">{formatDeviceCount(row.cantidadPendiente)}</td>
      <td className="num">{formatPesos(row.costoProvisionalUnitario)}</td>
      <td className="num">{(row.estado || '-').toUpperCase()}</td>
      <td className="num">{row.origen || '-'}</td>
    </tr>
  );
}

function AdjustmentRow({ row }: { row: CosteoAjusteCompra }) {
  return (
    <tr>
      <td>
        <b>{row.numeroFactura || row.facturaCompraId || '-'}</b>
        <small>{row.proveedor || '-'}</small>
      </td>
      <td>
        {row.pedidoId || '-'}
        <small>{row.manifiestoId || '-'}</small>
      </td>
      <td>{row.sku}</td>
      <td className="num">{formatDeviceCount(row.cantidad)}</td>
      <td className="num">{formatPesos(row.costoProvisionalUnitario)}</td>
      <td className="num">{formatPesos(row.costoRealUnitario)}</td>
      <td className={`num ${row.ajusteTotal < 0 ? cells.bad : cells.good}`}>
        {formatPesos(row.ajusteTotal)}
      </td>
    </tr>
  );
}
