/*
 * Shares the session and its setter through a React context. The context starts as null, which
 * tells a missing provider from a signed-out user, for whom the object exists and only its
 * `sesion` is null.
 */
import { createContext, type Dispatch, type SetStateAction, use } from 'react';
import type { Sesion } from '@/core/users/sessionRecord';

export interface SesionAplicacion {
  sesion: Sesion | null;
  establecerSesion: Dispatch<SetStateAction<Sesion | null>>;
}

/** Filled by `ProveedorSesion` alone. */
export const ContextoSesion = createContext<SesionAplicacion | null>(null);

/** Raises an error outside `ProveedorSesion`. */
export function useSesionAplicacion(): SesionAplicacion {
  const context = use(ContextoSesion);
  if (!context) throw new Error('useSesionAplicacion debe usarse dentro de ProveedorSesion.');
  return context;
}
