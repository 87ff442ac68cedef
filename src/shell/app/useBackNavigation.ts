/*
 * Composes back navigation from three hooks: one for the administrative views, one for the field
 * screens, and one that joins both with the map and the page's container. They get their values
 * and setters from the application object, so a step back changes the same state that the homes
 * show.
 */
import type { RefObject } from 'react';
import type { Application } from '@/shell/app/useApplication';
import { useAdminBackNavigation } from '@/shell/navigation/useAdminBackNavigation';
import {
  type AppBackNavigation,
  useAppBackNavigation,
} from '@/shell/navigation/useAppBackNavigation';
import { useFieldBackNavigation } from '@/shell/navigation/useFieldBackNavigation';

/** Going back, on every way that a phone or a browser has for it. */
export function useBackNavigation(
  app: Application,
  contenedor: RefObject<HTMLElement | null>,
  esMovil: boolean,
): AppBackNavigation {
  const { vistas, mapa, facturasCompra } = app;
  // Spread into all three hooks, so that they agree on whether somebody is signed in and with
  // which role.
  const session = { sesionActiva: app.sesion !== null, categoriaRol: app.categoria };
  // The selected invoice comes from the purchase invoice handlers, but the list of invoices from
  // the shared data.
  const admin = useAdminBackNavigation({
    ...session,
    vista: vistas.vistaAdministrativa,
    establecerVista: vistas.establecerVistaAdministrativa,
    clienteSeleccionadoId: vistas.clienteSeleccionadoId,
    establecerClienteSeleccionadoId: vistas.establecerClienteSeleccionadoId,
    facturaSeleccionada: facturasCompra.selectedFacturaCompra,
    establecerFacturaSeleccionada: facturasCompra.establecerFacturaSeleccionada,
    facturas: app.datos.facturasCompra.facturasCompra,
  });
  const field = useFieldBackNavigation({
    ...session,
    pantallaVendedor: vistas.pantallaVendedor,
    establecerPantallaVendedor: vistas.establecerPantallaVendedor,
    pantallaMercaderista: vistas.pantallaMercaderista,
    establecerPantallaMercaderista: vistas.establecerPantallaMercaderista,
  });
  // Comes last because it takes the results of the other two. The map counts as open while it
  // holds a client.
  return useAppBackNavigation({
    ...session,
    contenedor,
    esMovil,
    admin,
    field,
    mapaAbierto: mapa.client !== null,
    cerrarMapa: mapa.onClose,
  });
}
