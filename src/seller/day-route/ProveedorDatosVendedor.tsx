/*
 * Hands the seller's route data down the tree through a React context, so that components below
 * the provider can read it without props.
 */
import { createContext, type ReactNode, use } from 'react';
import type { DatosRutaVendedor } from '@/seller/day-route/sellerRouteData';

/**
 * The null default is what lets the hook notice that no provider stands above it.
 */
const SellerRouteContext = createContext<DatosRutaVendedor | null>(null);

export interface ProveedorDatosVendedorProps {
  datos: DatosRutaVendedor;
  children: ReactNode;
}

export function ProveedorDatosVendedor({ datos, children }: ProveedorDatosVendedorProps) {
  return <SellerRouteContext value={datos}>{children}</SellerRouteContext>;
}

/** Throws outside the provider. */
export function useDatosVendedor(): DatosRutaVendedor {
  const datos = use(SellerRouteContext);
  if (!datos) throw new Error('useDatosVendedor debe usarse dentro de ProveedorDatosVendedor.');
  return datos;
}
