/*
 * Shows the product catalogue with its search, export, import and creation buttons, and opens the
 * dialogs for a single product. `useProductCatalog` holds the catalogue, the open dialog, the busy
 * flag and the notice, and this view draws what it reports and wires the buttons to its actions;
 * the view's own state is just the search text. Rights arrive as optional flags that disable
 * buttons or narrow what the dialogs receive. Bulk import takes over the whole screen while it is
 * open.
 */
import { Download, LoaderCircle, PackagePlus, Upload } from 'lucide-react';
import { lazy, Suspense, useDeferredValue, useState } from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import type { ListaPrecios, MaestroItem } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import type { Usuario } from '@/core/users/userRecords';
import { ProductDetails } from '@/products/catalogue/ProductDetails';
import { ProductForm } from '@/products/catalogue/ProductForm';
import { ProductPurchases } from '@/products/catalogue/ProductPurchases';
import { ProductTable } from '@/products/catalogue/ProductTable';
import type { CatalogNotice } from '@/products/catalogue/useCatalogNotice';
import { useProductCatalog } from '@/products/catalogue/useProductCatalog';
import { readChangeActor } from '@/products/costing/changeActor';
import type { LogInventoryChange } from '@/products/costing/inventoryLog';
import type { SetCatalogo } from '@/products/persistence/catalogPersistence';
import { createProductSearch } from '@/products/record/productSearch';
import styles from './ProductCatalogView.module.css';

export interface ProductCatalogViewProps {
  /**
   * Handed to the hook with the other props; the table, form and import below read
   * `catalog.catalogo` instead.
   */
  catalogo: Producto[];
  setCatalogo: SetCatalogo;
  /** Opens another screen of the dashboard. */
  setAdminView(screen: ScreenId): void;
  categorias: MaestroItem[];
  presentaciones: MaestroItem[];
  listasDePrecios: ListaPrecios[];
  empaques: MaestroItem[];
  onLogChange?: LogInventoryChange;
  currentUser?: Usuario | null;
  /** Purchase invoices with their lines. */
  allFacturasCompra: FacturaCompra[];
  /**
   * Both invoice callbacks are optional and go through `leaveForInvoice` together with the
   * product, so the hook decides how the purchases dialog is left.
   */
  onViewFacturaCompra?(invoice: FacturaCompra): void;
  onEditFacturaCompra?(invoice: FacturaCompra): void;

  // Rights; false when not given.
  canCreateProducts?: boolean;
  canEditProducts?: boolean;
  canDeleteProducts?: boolean;
  canImportProducts?: boolean;
  /**
   * Decides whether the details dialog has a cost row; left out, it counts as false.
   */
  canViewCosts?: boolean;
  /**
   * Without it the details dialog gets an empty array of price lists and so leaves out its whole
   * price section.
   */
  canViewPrices?: boolean;
  canOpenInventory?: boolean;
  canViewPurchaseInvoices?: boolean;
  canEditPurchaseInvoices?: boolean;
}

/**
 * `lazy` needs a default export, so the named one is wrapped. The import code is fetched when the
 * import first opens and kept for later openings. This has to stay at module level: created inside
 * the component, it would be a new type on each render and the import screen would lose its state.
 */
const ProductBulkImport = lazy(async () => {
  const module = await import('@/products/import/ProductBulkImport');
  return { default: module.ProductBulkImport };
});

const searchProducts = createProductSearch('nombre', 'sku', 'categoria', 'presentacion');

export function ProductCatalogView(props: ProductCatalogViewProps) {
  // Hooks have to run in the same order on each render, so all of them stand above the early
  // return for the import.
  const catalog = useProductCatalog(props);
  const [search, setSearch] = useState('');
  // The field shows `search` at once, while filtering uses this later copy, which keeps typing
  // fluid in a long catalogue. The table is given the same copy, so the text it receives belongs
  // to the rows it receives.
  const applied = useDeferredValue(search);
  const products = searchProducts(catalog.catalogo, applied);
  const { dialog, isBusy } = catalog;

  // This component stays mounted during the import, so the search text is still there on return.
  // Dialogs and notices belong to the other branch and are not drawn meanwhile.
  if (catalog.isImporting) {
    return (
      <Suspense fallback={<ImportOnItsWay />}>
        <ProductBulkImport
          catalogo={catalog.catalogo}
          listasDePrecios={props.listasDePrecios}
          actor={readChangeActor(props.currentUser)}
          onBack={catalog.closeImport}
        />
      </Suspense>
    );
  }
  // At most one dialog is open, since `dialog` is a single value told apart by its `kind`; that
  // check also tells TypeScript that `dialog.product` is there. For the form the product may be
  // null, which means a new one. While `isBusy` is true, the search field and the buttons of the
  // bar are disabled and the form counts as saving.
  return (
    <div className="global-view-container layout-page">
      <ScreenHeader
        icon={<ViewIcon name="PRODUCTOS" />}
        color="#ca8a04"
        title="Gestión de Productos"
        subtitle="Administra el catálogo, precios y stock"
      />

      <div className="search-bar">
        <input
          placeholder="Buscar"
          aria-label="Buscar"
          value={search}
          disabled={isBusy}
          onChange={(event) => setSearch(event.target.value)}
        />
        <button
          className={`btn small ${styles.deskOnly}`}
          type="button"
          title="Exportar inventario"
          disabled={isBusy}
          onClick={catalog.exportCatalog}
        >
          <Download aria-hidden="true" />
          <span>Exportar</span>
        </button>
        <button
          className={`btn small ${styles.deskOnly}`}
          type="button"
          title={props.canImportProducts ? 'Carga masiva' : 'Sin permiso para carga masiva'}
          disabled={isBusy || !props.canImportProducts}
          onClick={catalog.openImport}
        >
          <Upload aria-hidden="true" />
          <span>Carga masiva</span>
        </button>
        <button
          className="btn small primary"
          type="button"
          title={props.canCreateProducts ? 'Crear producto' : 'Sin permiso para crear'}
          disabled={isBusy || !props.canCreateProducts}
          onClick={() => catalog.openForm(null)}
        >
          <PackagePlus aria-hidden="true" />
          <span>Crear producto</span>
        </button>
      </div>

      <ProductTable products={products} search={applied} catalog={catalog} rights={props} />

      {dialog?.kind === 'form' && (
        <ProductForm
          edited={dialog.product}
          lists={{
            catalogo: catalog.catalogo,
            categorias: props.categorias,
            presentaciones: props.presentaciones,
            empaques: props.empaques,
          }}
          isSaving={isBusy}
          onSave={catalog.save}
          onRefused={(refusal) => catalog.notify(refusal, 'error')}
          onClose={catalog.closeDialog}
        />
      )}
      {dialog?.kind === 'details' && (
        <ProductDetails
          product={dialog.product}
          priceLists={(props.canViewPrices && props.listasDePrecios) || []}
          withCost={props.canViewCosts ?? false}
          onClose={catalog.closeDialog}
        />
      )}
      {dialog?.kind === 'purchases' && (
        <ProductPurchases
          product={dialog.product}
          invoices={props.allFacturasCompra}
          canEdit={props.canEditPurchaseInvoices ?? false}
          onView={(invoice) =>
            catalog.leaveForInvoice(dialog.product, invoice, props.onViewFacturaCompra)
          }
          onEdit={(invoice) =>
            catalog.leaveForInvoice(dialog.product, invoice, props.onEditFacturaCompra)
          }
          onClose={catalog.closeDialog}
        />
      )}
      {catalog.notice && <Notice notice={catalog.notice} onDismiss={catalog.dismissNotice} />}
    </div>
  );
}

/**
 * Stands in until the import code has loaded; the status role lets screen readers announce the
 * wait.
 */
function ImportOnItsWay() {
  return (
    <div className="empty" role="status">
      <LoaderCircle className="spin" aria-hidden="true" />
      <p>Cargando Modulo de Carga Masiva...</p>
    </div>
  );
}

function Notice({ notice, onDismiss }: { notice: CatalogNotice; onDismiss(): void }) {
  // An alert interrupts a screen reader at once, whereas a status waits for a pause, so the role
  // follows the kind of notice.
  const isError = notice.kind === 'error';
  return (
    <div
      className={`notice ${isError ? 'error' : 'ok'} ${styles.notice}`}
      role={isError ? 'alert' : 'status'}
    >
      <span>{notice.message}</span>
      <button className="icon-btn" type="button" aria-label="Cerrar aviso" onClick={onDismiss}>
        X
      </button>
    </div>
  );
}
