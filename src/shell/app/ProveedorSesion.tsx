import { type ReactNode, useState } from 'react';
import { readStoredSession } from '@/core/users/sessionRecord';
import { ContextoSesion } from '@/shell/app/useSesionAplicacion';

/** Holds the session; it starts with the stored one. */
export function ProveedorSesion({ children }: { children: ReactNode }) {
  const [sesion, establecerSesion] = useState(readStoredSession);
  return <ContextoSesion value={{ sesion, establecerSesion }}>{children}</ContextoSesion>;
}
