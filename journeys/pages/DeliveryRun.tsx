import { use } from 'react';
import { auth, waitForAuthReady } from '@/core/cloud/cloudClient';
import type { RegistroEntrega } from '@/deliverer/checkout/deliveryRecord';
import { finalizarManifiesto } from '@/dispatch/manifests/manifestClose';
import { iniciarManifiesto, registrarEntrega } from '@/dispatch/manifests/manifestServices';

/** What one order comes to on the road; the rest of its record says nothing here. */
type Delivery = Pick<RegistroEntrega, 'pedidoId' | 'estadoFinal' | 'items' | 'recaudo'>;

/** Whoever is signed in runs the manifest from its start to its end; without deliveries it is only closed. */
async function run(): Promise<void> {
  const given = new URLSearchParams(location.search);
  const manifestId = given.get('manifest') ?? '';
  const deliveries: Delivery[] = JSON.parse(given.get('deliveries') ?? '[]');
  await waitForAuthReady();
  if (deliveries.length) await iniciarManifiesto(manifestId);
  for (const delivery of deliveries) {
    await registrarEntrega({
      clienteNombre: '',
      entregadorId: auth.currentUser?.uid ?? '',
      entregadorNombre: '',
      fecha: new Date().toISOString(),
      npsScore: 5,
      observaciones: '',
      createdAt: null,
      ...delivery,
    });
  }
  await finalizarManifiesto(manifestId);
}

const ended = run();

export default function DeliveryRun() {
  use(ended);
  return <p>Run closed</p>;
}
