import type { ScreenPropsBuilders } from '@/admin/dashboard/dashboardContext';
import { readScopedItem, removeScopedItem } from '@/core/storage/scopedStorage';
import { PURCHASE_HISTORY_RETURN_SKU_KEY } from '@/products/record/productHandover';

/** Per session: the product whose purchase history opened the invoice. */
const SESSION = { storage: 'session' } as const;

export const purchasingProps: ScreenPropsBuilders<
  'MERCANCIA_CARGA' | 'FACTURA_COMPRA_VIEW' | 'COMPRAS_REPORTES_LIST'
> = {
  MERCANCIA_CARGA({ props, navigation, allFacturasCompra }) {
    const { editingFacturaCompra: edited } = props;
    return {
      facturaAEditar: edited,
      catalogo: props.catalogo,
      facturasCompra: allFacturasCompra,
      contactsSource: props.clientes,
      saveFacturaCompra: props.saveFacturaCompra,
      onBack: navigation.goBackAdminView,
      onCancelEdit: edited
        ? () => props.onViewFacturaCompra(edited)
        : props.onCancelEditFacturaCompra,
    };
  },

  FACTURA_COMPRA_VIEW({ props, navigation, allFacturasCompra }) {
    const { selectedFacturaCompra: shown } = props;
    if (!shown) return null;
    return {
      facturaAEditar: shown,
      isReadOnly: true,
      catalogo: props.catalogo,
      facturasCompra: allFacturasCompra,
      contactsSource: props.clientes,
      saveFacturaCompra: props.saveFacturaCompra,
      onBack() {
        const isFromProduct = Boolean(readScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, SESSION));
        void navigation.navigateAdminView(isFromProduct ? 'PRODUCTOS' : 'COMPRAS_REPORTES_LIST');
      },
      onStartEdit: () => props.onEditFacturaCompra(shown),
    };
  },

  COMPRAS_REPORTES_LIST: ({ props, allFacturasCompra }) => ({
    allFacturasCompra,
    onViewFactura(invoice) {
      removeScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, SESSION);
      props.onViewFacturaCompra(invoice);
    },
    onEditFactura(invoice) {
      removeScopedItem(PURCHASE_HISTORY_RETURN_SKU_KEY, SESSION);
      props.onEditFacturaCompra(invoice);
    },
    onDeleteFactura: props.onDeleteFacturaCompra,
    adminUsers: props.adminUsers,
  }),
};
