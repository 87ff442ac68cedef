/*
 * Keeps what the catalogue screen shows besides its list: at most one dialog, the import and a
 * notice. The handlers it returns change that state, and those tied to a permission answer a
 * missing one with an error notice instead of acting. Saving and deleting go through one action
 * runner, whose busy flag also keeps the dialog from being closed by the way home. SKUs left in
 * scoped storage carry the user's place over to the inventory and back from an invoice.
 */
import { use, useEffect, useEffectEvent, useState } from 'react';
import { AwaitedListsContext, awaitedText } from '@/controls/app/awaitedLists';
import { useModuleHome } from '@/controls/navigation/useModuleHome';
import { useAction } from '@/controls/useAction';
import { deleteProduct } from '@/core/documents/documentServices';
import { readByCode } from '@/core/history/serverReads';
import { confirmAction } from '@/core/messages/alertService';
import type { Producto } from '@/core/records/producto';
import type { FacturaCompra } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readScopedItem, removeScopedItem, writeScopedItem } from '@/core/storage/scopedStorage';
import { type CatalogProduct, saveCatalogProduct } from '@/products/catalogue/catalogSave';
import { downloadCatalog } from '@/products/catalogue/catalogWorkbook';
import type { ProductCatalogViewProps } from '@/products/catalogue/ProductCatalogView';
import { SKU_TAKEN } from '@/products/catalogue/productForm';
import { useCatalogNotice } from '@/products/catalogue/useCatalogNotice';
import {
  INVENTORY_AUTO_EDIT_SKU_KEY,
  INVENTORY_PREFILL_SKU_KEY,
  PURCHASE_HISTORY_RETURN_SKU_KEY,
} from '@/products/record/productHandover';

/** What lies over the list; a form without a product is for a new one. */
export type CatalogDialog =
  { kind: 'form'; product: Producto | null } | { kind: 'details' | 'purchases'; product: Producto };

/**
 * The return SKU must be written, read and removed with the same option, or the mark isn't found
 * again.
 */
const FOR_THIS_TAB = { storage: 'session' } as const;

/** State of the catalogue screen and what its buttons do; each checks its right again. */
export function useProductCatalog(props: ProductCatalogViewProps) {
  const { catalogo, setAdminView } = props;
  const { notice, notify, dismiss } = useCatalogNotice();
  const { isBusy, run } = useAction();
  const awaited = use(AwaitedListsContext);
  const [isImporting, setIsImporting] = useState(false);
  const [dialog, setDialog] = useState<CatalogDialog | null>(null);
  const closeDialog = () => setDialog(null);

  // While a save or a deletion runs, the dialog and the import stay as they are.
  useModuleHome('PRODUCTOS', () => {
    if (isBusy) return;
    setIsImporting(false);
    closeDialog();
  });

  const refuse = (deed: string) => notify(`No tienes permiso para ${deed}.`, 'error');

  const openPurchases = (product: Producto) => {
    if (!props.canViewPurchaseInvoices) refuse('consultar facturas de compra');
    else setDialog({ kind: 'purchases', product });
  };

  // An effect event sees the current catalogue and permissions without being a dependency, so the
  // effect below runs again just for a new catalogue.
  const returnToPurchases = useEffectEvent(() => {
    const sku = normalizeSkuKey(readScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, FOR_THIS_TAB));
    // An empty key ends the search here, so it can't match a product whose own SKU normalizes to
    // nothing.
    const product = sku && catalogo.find((other) => normalizeSkuKey(other.sku) === sku);
    // The catalogue may still be on its way.
    if (!product) return;
    // Removed once the product is found. Earlier, the return would be lost while the list is still
    // empty; if it stayed, each later change of the catalogue would open the purchases again.
    removeScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, FOR_THIS_TAB);
    openPurchases(product);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the product may come with any change of the catalogue
  useEffect(() => returnToPurchases(), [catalogo]);

  // Takes the text now and the error later: the user reads the fixed text, the console gets the
  // cause.
  const failWith = (text: string) => (error: unknown) => {
    console.error('[productos]', error);
    notify(text, 'error');
  };

  const deleteConfirmed = ({ id, nombre }: Producto) =>
    void run(async () => {
      // A rejected deletion skips the success notice and leaves the answer to failWith.
      await deleteProduct(id);
      notify(`Producto "${nombre}" eliminado correctamente`);
    }, failWith('Error: No se pudo eliminar el producto'));

  return {
    catalogo,
    notice,
    dismissNotice: dismiss,
    notify,
    isBusy,
    isImporting,
    dialog,
    closeDialog,
    openPurchases,

    openDetails: (product: Producto) => setDialog({ kind: 'details', product }),

    openForm(product: Producto | null) {
      if (product && !props.canEditProducts) refuse('editar productos');
      else if (!product && !props.canCreateProducts) refuse('crear productos');
      else setDialog({ kind: 'form', product });
    },

    async save(product: CatalogProduct, isEdit: boolean) {
      // What was refused before has been put right.
      dismiss();
      // An edit skips the lookup, which would find the very product being edited. A taken SKU
      // returns before closeDialog, and a failed save throws past it, so in both cases the form
      // stays open for another try.
      await run(async () => {
        // Written over, an existing product would lose its stock, cost and prices.
        if (!isEdit && (await readByCode('productos', 'sku', [product.sku])).size) {
          notify(SKU_TAKEN, 'error');
          return;
        }
        await saveCatalogProduct(product, isEdit, { ...props, catalogo });
        closeDialog();
      }, failWith('Error al guardar el producto'));
    },

    remove(product: Producto) {
      if (!props.canDeleteProducts) {
        refuse('eliminar productos');
        return;
      }
      confirmAction(
        `¿Estás seguro de eliminar ${product.nombre}? Esta acción es irreversible.`,
        () => deleteConfirmed(product),
      );
    },

    openInventory({ sku }: Producto) {
      if (!props.canOpenInventory) {
        refuse('abrir inventario');
        return;
      }
      // Both keys are stored before the view changes, so they are there when the inventory screen
      // starts.
      writeScopedItem(INVENTORY_PREFILL_SKU_KEY, sku);
      writeScopedItem(INVENTORY_AUTO_EDIT_SKU_KEY, sku);
      setAdminView('INVENTARIO_LIST');
    },

    /** Leaves for the invoice; this product's purchases open again when the user comes back. */
    leaveForInvoice(
      { sku }: Producto,
      invoice: FacturaCompra,
      open: ((invoice: FacturaCompra) => void) | undefined,
    ) {
      // This is the mark that returnToPurchases looks for when the catalogue is mounted again.
      writeScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, sku, FOR_THIS_TAB);
      closeDialog();
      open?.(invoice);
    },

    openImport() {
      if (!props.canImportProducts) refuse('carga masiva de productos');
      else setIsImporting(true);
    },

    closeImport() {
      setIsImporting(false);
      notify('Proceso de importacion finalizado. Verifique su inventario.');
    },

    async exportCatalog() {
      if (!catalogo.length) {
        // An empty list may still be loading; the text about awaited products then goes before the
        // one that there are none.
        notify(awaitedText(awaited, 'products') ?? 'No hay productos para exportar.', 'error');
        return;
      }
      try {
        // Costs and price lists depend on separate rights. Without them the workbook is asked for
        // with false and an empty list, not with the data.
        await downloadCatalog(catalogo, {
          withCosts: props.canViewCosts ?? false,
          priceLists: (props.canViewPrices && props.listasDePrecios) || [],
        });
        notify('Exportación a Excel (.xlsx) completada con éxito.');
      } catch (error) {
        console.error('[productos]', error);
        notify('Error al generar el archivo Excel.', 'error');
      }
    },
  };
}

export type ProductCatalog = ReturnType<typeof useProductCatalog>;
