import { type ReactNode, useState } from 'react';
import { takeUpSession } from '@/core/users/sessionRecord';
import { ContextoSesion } from '@/shell/app/useSesionAplicacion';

/** Holds the session; it starts with the stored one. */
export function ProveedorSesion({ children }: { children: ReactNode }) {
  const [sesion, establecerSesion] = useState(takeUpSession);
  return <ContextoSesion value={{ sesion, establecerSesion }}>{children}</ContextoSesion>;
}
