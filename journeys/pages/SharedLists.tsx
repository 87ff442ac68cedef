import type { Rol } from '@/core/records/rol';
import { readStoredSession } from '@/core/users/sessionRecord';
import { useSharedData } from '@/shell/data/useSharedData';
import { useMainViews } from '@/shell/navigation/useMainViews';

const sesion = readStoredSession();
const idRol = sesion?.roleId ?? '';
const rolAsignado: Rol = { id: idRol, nombre: idRol, permissions: ['admin:full_access'] };

/** The order whose note is shown: ?order=ID. */
const orderId = new URLSearchParams(location.search).get('order');

/** What the App holds for an administrator, in one line. */
export default function SharedLists() {
  const vistas = useMainViews({ usuarioSesion: sesion?.user ?? null, categoriaRol: 'admin' });
  const { pedidos, visitas, clientes } = useSharedData({
    sesion,
    categoriaRol: 'admin',
    idRolEfectivo: idRol,
    rolAsignado,
    rolResuelto: true,
    vistas,
  });
  const order = pedidos.pedidos.find(({ id }) => id === orderId);
  return (
    <p>
      {pedidos.pedidos.length} pedidos, {visitas.visitas.length} visitas, {clientes.length}{' '}
      clientes. {order?.notas}
    </p>
  );
}
