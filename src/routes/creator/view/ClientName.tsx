import type { Cliente } from '@/core/records/cliente';

/** For a cell of the class `cell-name`. */
export function ClientName({ client: { nombre, nombre_negocio } }: { client: Cliente }) {
  return (
    <>
      <strong>{nombre || 'Cliente sin nombre'}</strong>
      {nombre_negocio && nombre_negocio !== nombre ? <small>{nombre_negocio}</small> : null}
    </>
  );
}
