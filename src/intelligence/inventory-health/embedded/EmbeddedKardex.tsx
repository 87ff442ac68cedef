/*
 * Shows the product-intelligence screen without its header, on the host's catalogue, purchases,
 * orders and clients.
 */
import { lazy } from 'react';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';

/**
 * React's lazy needs a module with a default export, so the named one is wrapped.
 */
const ProductIntelligence = lazy(async () => ({
  default: (await import('@/intelligence/product-intelligence/ProductIntelligence'))
    .ProductIntelligence,
}));

export function EmbeddedKardex() {
  const { catalogo, allFacturasCompra, allPedidos, clientes } = useInventoryHealthState().host;
  return (
    <ProductIntelligence
      hideHeader
      catalogo={catalogo}
      allFacturasCompra={allFacturasCompra}
      allPedidos={allPedidos}
      clientes={clientes}
    />
  );
}
