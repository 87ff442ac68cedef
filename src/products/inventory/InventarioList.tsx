import { PackageCheck } from 'lucide-react';
import { type ReactNode, useDeferredValue, useState } from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { showErrorAlert } from '@/core/messages/alertService';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { Usuario } from '@/core/users/userRecords';
import { useProductCosts } from '@/products/costing/useProductCosts';
import { InventoryTable } from '@/products/inventory/InventoryTable';
import { useInventoryAdjustment } from '@/products/inventory/useInventoryAdjustment';
import { createProductSearch } from '@/products/record/productSearch';

export interface InventarioListProps {
  catalogo: Producto[];
  listasDePrecios: ListaPrecios[];
  allFacturasCompra: FacturaCompra[];
  /** Opens another screen of the dashboard. */
  setAdminView(screen: ScreenId): void;
  currentUser?: Usuario | null;

  // Rights; false when not given.
  canViewCosts?: boolean;
  canViewPrices?: boolean;
  canAdjustStock?: boolean;
  canEditCosts?: boolean;
  canEditPrices?: boolean;
  /** Whether goods may be received. */
  canOpenMercancia?: boolean;
}

const searchProducts = createProductSearch('nombre', 'sku');

/** Stock, costs and prices of every product, adjusted in place. */
export function InventarioList(props: InventarioListProps): ReactNode {
  const { catalogo, allFacturasCompra, canOpenMercancia = false } = props;
  const [search, setSearch] = useState('');
  const costs = useProductCosts(catalogo, allFacturasCompra, 'inventario');
  const adjustment = useInventoryAdjustment(props, costs, setSearch);
  const applied = useDeferredValue(search);
  const products = searchProducts(catalogo, applied);

  const openGoodsReceipt = () => {
    if (canOpenMercancia) props.setAdminView('MERCANCIA_CARGA');
    else showErrorAlert('No tienes permiso para registrar mercancía.');
  };

  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="INVENTARIO_LIST" />}
        color="#f43f5e"
        title="Inventario y Ajuste"
        subtitle="Gestión de stock y precios en tiempo real"
      />

      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={search}
          disabled={adjustment.product !== null}
          onChange={(event) => {
            setSearch(event.target.value);
            adjustment.close();
          }}
        />
        <button
          className="btn small"
          type="button"
          title={canOpenMercancia ? 'Mercancía' : 'Sin permiso para mercancía'}
          disabled={!canOpenMercancia}
          onClick={openGoodsReceipt}
        >
          <PackageCheck aria-hidden="true" />
          <span>Mercancía</span>
        </button>
      </div>

      <InventoryTable
        products={products}
        search={applied}
        costs={costs}
        adjustment={adjustment}
        priceLists={props.listasDePrecios}
        rights={props}
      />
    </div>
  );
}
