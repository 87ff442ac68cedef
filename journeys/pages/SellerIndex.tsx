import { useEffect, useState } from 'react';
import { readStoredSession } from '@/core/users/sessionRecord';
import { buildVendorCommercialIndex } from '@/seller/index/buildVendorCommercialIndex';
import { SOURCE_PROJECTIONS } from '@/seller/index/sourceProjection';
import { useVendorDataIndex } from '@/seller/index/useVendorDataIndex';
import { useSharedData } from '@/shell/data/useSharedData';
import { useMainViews } from '@/shell/navigation/useMainViews';

const sesion = readStoredSession();
const userId = sesion?.user ?? '';
const idRol = sesion?.roleId ?? '';
const rolAsignado = { id: idRol, nombre: idRol, permissions: [] };

function timeOf(work: () => unknown): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** Calls back with every wait between two timers; gives the function that ends it. */
function watchPauses(onPause: (millis: number) => void): () => void {
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    onPause(now - last);
    last = now;
  });
  return () => clearInterval(timer);
}

/** The seller's index over the App's lists, for the table of measurements. */
export default function SellerIndex() {
  const vistas = useMainViews({ usuarioSesion: userId, categoriaRol: 'vendedor' });
  const { pedidos, visitas, clientes, catalogo, awaitedLists } = useSharedData({
    sesion,
    categoriaRol: 'vendedor',
    idRolEfectivo: idRol,
    rolAsignado,
    rolResuelto: true,
    vistas,
  });
  const [orders, setOrders] = useState<typeof pedidos.pedidos | null>(null);
  const [result, setResult] = useState('');
  const { indice, actualizando } = useVendorDataIndex({
    habilitado: true,
    datosFuenteListos: !awaitedLists.orders,
    usuarioId: userId,
    usuarioActual: undefined,
    usuarios: [],
    pedidos: orders ?? pedidos.pedidos,
    visitas: visitas.visitas,
    clientes,
    productos: catalogo,
  });

  useEffect(() => {
    if (!actualizando || !orders) return;
    let longest = 0;
    const stop = watchPauses((pause) => {
      longest = Math.max(longest, pause);
    });
    return () => {
      stop();
      setResult(`${longest} ms in the worker`);
    };
  }, [actualizando, orders]);

  const buildHere = () =>
    buildVendorCommercialIndex({
      userId,
      currentUser: {},
      userIds: [],
      orders: pedidos.pedidos.map(SOURCE_PROJECTIONS.orders),
      visits: visitas.visitas.map(SOURCE_PROJECTIONS.visits),
      clients: clientes.map(SOURCE_PROJECTIONS.clients),
      products: catalogo.map(SOURCE_PROJECTIONS.products),
    });

  return (
    <p>
      {indice && `${indice.allOrders.length} pedidos indexados`}
      <button type="button" onClick={() => setOrders([...pedidos.pedidos])}>
        rebuild
      </button>
      <button type="button" onClick={() => setResult(`${timeOf(buildHere)} ms on the page`)}>
        buildHere
      </button>
      <output>{result}</output>
    </p>
  );
}
