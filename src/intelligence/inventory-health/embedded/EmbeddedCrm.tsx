/*
 * Shows the CRM screen inside inventory health with the lists the host keeps in shared state; its
 * code loads on first render, apart from this component.
 */
import { lazy } from 'react';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';

const CrmView = lazy(async () => ({
  default: (await import('@/supervision/crm/CrmView')).CrmView,
}));

export function EmbeddedCrm() {
  const { clientes, allPedidos, catalogo, ofertas } = useInventoryHealthState().host;
  return (
    <CrmView
      embedded
      clientes={clientes}
      pedidos={allPedidos}
      catalogo={catalogo}
      ofertas={ofertas}
    />
  );
}
