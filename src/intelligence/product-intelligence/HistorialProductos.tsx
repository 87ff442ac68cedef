/*
 * Joins the product screen and the inventory health screen: ProductIntelligence runs the page, and
 * SaludInventario fills the place it leaves for when no product is selected. Choosing a product
 * there calls the select function that ProductIntelligence passes in, which leads back to that
 * product.
 */
import { lazy, Suspense } from 'react';
import { LoadingRows } from '@/controls/LoadingRows';
import { ProductIntelligence, type ProductIntelligenceProps } from './ProductIntelligence';

/**
 * withoutProduct is left out because this component fills it itself.
 */
export type HistorialProductosProps = Omit<ProductIntelligenceProps, 'withoutProduct'>;

/**
 * lazy expects a module with a default export, so the named one is wrapped. The import runs when
 * the screen is first drawn, and the Suspense below covers the wait.
 */
const SaludInventario = lazy(async () => ({
  default: (await import('@/intelligence/inventory-health/SaludInventario')).SaludInventario,
}));

/** With inventory health in place of a product; that screen itself embeds `ProductIntelligence` alone. */
export function HistorialProductos(props: HistorialProductosProps) {
  return (
    <ProductIntelligence
      {...props}
      withoutProduct={(select) => (
        <Suspense fallback={<LoadingRows />}>
          <SaludInventario
            catalogo={props.catalogo}
            allPedidos={props.allPedidos}
            allFacturasCompra={props.allFacturasCompra}
            clientes={props.clientes}
            onSelectProduct={select}
          />
        </Suspense>
      )}
    />
  );
}
